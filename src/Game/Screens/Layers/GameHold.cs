namespace vorel.Utils.LayerSystem;

/// <summary>What a screen takes from the game while it is open.</summary>
[Flags]
public enum Holds { Nothing = 0, Pause = 1, Hud = 2, Light = 4, All = Pause | Hud | Light }

/// <summary>Remembers what its screen has taken, and gives back exactly that, once. Nothing else keeps the game paused for a screen, its HUD hidden or its picture dark.</summary>
internal sealed class GameHold
{
    private Holds mTaken;
    private SceneObject mScreen = null!;                         // whoever looks for the culprit finds its name

    /// <summary>From now on exactly that; it may have taken something before.</summary>
    public void Take(Holds what, SceneObject screen)
    {
        LetGo(~what);
        what &= ~mTaken;
        mTaken |= what;
        mScreen = screen;
        if (what.HasFlag(Holds.Hud)) OnScreenController.HideStacked(screen);
        if (what.HasFlag(Holds.Light)) FadeSimple.Instance.OnStacked(screen);
        if (what.HasFlag(Holds.Pause)) PhysicsPauseManager.Instance.Pause(screen);
    }

    public void LetGo(Holds what)
    {
        what &= mTaken;
        mTaken &= ~what;
        if (what.HasFlag(Holds.Pause)) PhysicsPauseManager.Instance.Resume(mScreen);
        if (what.HasFlag(Holds.Light)) FadeSimple.Instance.OffStacked(mScreen);
        if (what.HasFlag(Holds.Hud)) OnScreenController.ShowStacked(mScreen);
    }
}
