namespace vorel.Utils.LayerSystem;

/// <summary>What a screen takes from the game while it is open.</summary>
[Flags]
public enum Holds { Nothing = 0, Pause = 1, Hud = 2, Light = 4, All = Pause | Hud | Light }

/// <summary>Remembers what its screen has taken, and gives back exactly that, once.</summary>
internal sealed class GameHold
{
    private Holds mTaken;

    public void Take(Holds what, SceneObject screen)
    {
        LetGo(Holds.All);
        mTaken = what;
        if (what.HasFlag(Holds.Hud)) OnScreenController.HideStacked();
        if (what.HasFlag(Holds.Light)) FadeSimple.Instance.OnStacked();
        if (what.HasFlag(Holds.Pause)) PhysicsPauseManager.Instance.Pause(screen);
    }

    public void LetGo(Holds what)
    {
        what &= mTaken;
        mTaken &= ~what;
        if (what.HasFlag(Holds.Pause)) PhysicsPauseManager.Instance.Resume();
        if (what.HasFlag(Holds.Light)) FadeSimple.Instance.OffStacked();
        if (what.HasFlag(Holds.Hud)) OnScreenController.ShowStacked();
    }
}
