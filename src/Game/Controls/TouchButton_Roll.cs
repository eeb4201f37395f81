using vorel.Corvane.Characters;

/// <summary>The roll button on the screen. Whoever rolls takes the press back.</summary>
public sealed class TouchButton_Roll : AbstractTouchButton
{
    private readonly List<HudVeil> mVeils = [];

    static TouchButton_Roll() => ProcessState.OnReset(() => Instance = null!);

    public static TouchButton_Roll Instance { get; private set; } = null!;

    protected override void OnCreated() => Instance = this;
    protected override void OnFirstFrame() => Object.FindAllBelow(mVeils);

    // It frees the hero from a trap, and he may be held right below it.
    protected override void OnFrame()
    {
        foreach (var veil in mVeils) veil.IsWanted = MainCharacter.Instance.Alive() is { IsImmobilized: true };
    }
}
