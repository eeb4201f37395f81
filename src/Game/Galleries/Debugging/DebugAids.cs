// Small tools that a developer puts into a scene. Nothing in the game uses them.

/// <summary>Swaps an idle or a blurred weapon picture for another weapon's, after the animators of its first two frames.</summary>
public sealed class TesteAnimation : Behaviour
{
    [Content] private SpriteRenderer _spriteRenderer = null!;
    [Content] private Sprite _idleWeapon = null!;
    [Content] private Sprite _blurWeapon = null!;

    private int mCount;

    protected override void OnLateFrame()
    {
        string? kind = Path.GetFileName(_spriteRenderer.Sprite?.Name)?.Split('_')[0];
        if (kind is "Idle" or "Blur") _spriteRenderer.Sprite = kind == "Idle" ? _idleWeapon : _blurWeapon;
        Enabled = ++mCount <= 1;
    }
}

/// <summary>Logs how long a test of a flag takes, and how long the call of an action. The game stands still meanwhile.</summary>
public sealed class TesteVelocity : Behaviour
{
    private const long NUMBER_REPETITIONS = 10_000_000_000;

    [Content] private bool _teste = true;

    private long mCount;

    protected override void OnFirstFrame()
    {
        Action action = () => mCount++;
        Note("If/Else Initial");
        for (long i = 0; i < NUMBER_REPETITIONS; i++)
            if (_teste) mCount++;
        Note("If/Else Finished");
        Note("Action Initial");
        for (long i = 0; i < NUMBER_REPETITIONS; i++) action();
        Note("Action Finished");
    }

    private static void Note(string moment) => Log.Info($"Time {moment}: {WallClock.UtcNow:HH:mm:ss.fff}");
}

public static class GizmoExtensions
{
    /// <summary>Lets a line show an upright rectangle at that depth.</summary>
    public static void Draw2DRectangle(this LineRenderer line, Vector2 min, Vector2 max, float z) =>
        line.SetPoints([new(min, z), new(max.X, min.Y, z), new(max, z), new(min.X, max.Y, z), new(min, z)]);
}

/// <summary>The colour for guide lines that show what a camera sees.</summary>
public sealed class OrtographicCameraBorder : Behaviour
{
    [Content] public Color BorderColor { get; private set; } = new(1, 0.92156863f, 0.015686275f);
}

/// <summary>Enchants and equips an item, for a button.</summary>
public sealed class TEST_BuffGiver : Behaviour
{
    [Content] private AbstractItem_Equipable _equipableToEnchant = null!;
    [Content] private EnchantmentType _enchantmentType;
    [Content] private int _level = 1;

    public void AddBuffToWeapon()
    {
        Log.Info("<color=green><b>AddBuffToWeapon</b></color>");
        if (GameStateManager.ActiveGameState?.LootedItems.Contains(_equipableToEnchant) == false) InventoryManager.ReceiveItem(_equipableToEnchant, 1);
        InventoryManager.EquipItem(_equipableToEnchant);
        EnchantmentManager.Instance.AddAndApplyEnchantment(_equipableToEnchant, _enchantmentType, _level);
    }
}

/// <summary>Writes the signs of the gamepad in hand into its labels, in the order of <see cref="GamepadControlType"/>.</summary>
public sealed class ControllerTestController : Behaviour
{
    private const float DELAY = 2;                               // seconds: the gamepad is known by then

    [Content] private UiText[] _labels = [];

    protected override void OnFirstFrame() => this.After(DELAY, () =>
    {
        bool isPS = LastInputOrigin.Instance.LastGamepadType == LastInputOrigin.GamepadTypes.PS;
        for (int i = 0; i < _labels.Length; i++)
            _labels[i].Text = CustomController.GetSymbolName(GamepadControlType.DpadLeft + i, isPS) is { Length: > 0 } sign ? $"<sprite name={sign}>" : "";
    });
}

/// <summary>Logs what a click meets.</summary>
public sealed class InputUITestController : Behaviour
{
    protected override void OnFrame()
    {
        if (!World.Input.IsPressed(MouseButton.Left)) return;
        for (var met = World.Ui.UnderPointer; met; met = met.Parent) Log.Info("-> " + met.Name);
    }
}
