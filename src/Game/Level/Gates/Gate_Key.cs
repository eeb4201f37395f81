/// <summary>
/// Opens for a hero who has its keys, and takes them. It saves nothing: when all its keys were found and one is gone, it has been opened.
/// </summary>
public class Gate_Key : AbstractGate, IInteractable
{
    private const string ANIM_GATE_OPEN = "OpenGate", ANIM_GATE_OPENED = "GateOpened";
    private const int INTERACTABLE_PRIORITY = 2;
    private const float TIME_TO_PARTICLE_UNLOCK_PLAY = 20 / 60f, TIME_TO_PARTICLE_OPENING_PLAY = 55 / 60f;       // seconds
    private const float TIME_TO_ANTECIPATE_ANIMATION_OPENING_GATE = 0.5f;                                       // seconds before the clip ends

    [Content("it takes one of each; dialogs name the first")] private Item_Key[] _key = [];

    private Animator mAnimator = null!;

    protected virtual string LocalizationID_GateClosed => "GATE_KEY_CLOSED";
    protected virtual string LocalizationID_GateOpen => "GATE_KEY_OPEN";

    protected override GateOrientations? GetForceOrientation() => GateOrientations.Horizontal;
    protected override float GetGateOpeningTime() => mAnimator.ClipLength(ANIM_GATE_OPEN) - TIME_TO_ANTECIPATE_ANIMATION_OPENING_GATE;

    protected override void InternalAwake()
    {
        mAnimator = FindBelow<Animator>()!;
        if (_key is [var only]) FindBelow<Gate_Key_KeyIndicator>()?.Find<SpriteRenderer>()!.Sprite = only.OnGateSprite;
        Find<BaseObjectLifetimeController>()!.OnSubAreaAwake += OpenIfKeysAreSpent;
    }

    private void OpenIfKeysAreSpent()
    {
        if (_key.TrueForAll(InventoryManager.FoundItem) && !_key.TrueForAll(IsHeld)) SetOpenedState(true, instant: true);
    }

    private static bool IsHeld(Item_Key key) => InventoryManager.AmountOfItem(key) >= 1;

    public int GetPriority() => INTERACTABLE_PRIORITY;

    public bool TryPlayerInteracted()
    {
        bool hasKeys = _key.TrueForAll(IsHeld);
        if (hasKeys)
        {
            foreach (var key in _key) InventoryManager.LoseItem(key, 1);
            AudioManager.Play(AudioID.Puzzle_KeyGate_Openning, Object.Position);
            SetOpenedState(true, instant: false);
        }
        var line = new DialogProperties(hasKeys ? LocalizationID_GateOpen : LocalizationID_GateClosed, null, formatText: true, _key[0].ItemName);
        DialogManager.StartDialog([line], LocalizationSheets.UI, pauseGame: true);
        return true;
    }

    public override void SetOpenedState(bool opened, bool instant)
    {
        base.SetOpenedState(opened, instant);
        if (!opened) return;
        Find<InteractableGameObject>()!.RemoveInteraction();
        mAnimator.Play(instant ? ANIM_GATE_OPENED : ANIM_GATE_OPEN);
        if (instant) return;
        this.After(TIME_TO_PARTICLE_UNLOCK_PLAY, () =>
        {
            ParticleRetriever.Emit(ParticleAlias.GateKeyPadlockParticle, FindBelow<Gate_Key_CenterParticle>()!.Object.Position);
            ParticleRetriever.Emit(ParticleAlias.GateKeyTopParticle, FindBelow<Gate_Key_TopParticle>()!.Object.Position);
        });
        this.After(TIME_TO_PARTICLE_OPENING_PLAY, () => ParticleRetriever.Emit(ParticleAlias.GateKeyOpeningParticle, Object.Position));
    }

    protected override void OnAuthored(Action<string> complain)
    {
        base.OnAuthored(complain);
        if (FindBelow<Gate_Key_CenterParticle>() is null || FindBelow<Gate_Key_TopParticle>() is null) complain("a key gate needs a Gate_Key_CenterParticle and a Gate_Key_TopParticle below it");
        if (!(FindBelow<Animator>()?.FindClip(ANIM_GATE_OPEN)?.Seconds > TIME_TO_PARTICLE_OPENING_PLAY))
            complain($"a key gate needs a clip \"{ANIM_GATE_OPEN}\" of more than {TIME_TO_PARTICLE_OPENING_PLAY:0.00} seconds");
    }

    protected override void OnPlaced(Action<string> complain)
    {
        if (_key.Length == 0) complain("has no key, so nothing opens it");
    }
}

public sealed class Puzzle_Gate_Key_FinalDungeon : Gate_Key
{
    protected override string LocalizationID_GateClosed => "GATE_KEY_FINAL_DUNGEON_CLOSED";
    protected override string LocalizationID_GateOpen => "GATE_KEY_FINAL_DUNGEON_OPEN";
}

public sealed class Puzzle_Gate_Key_MagicRocks : Gate_Key
{
    private const string ANIM_SLEEPING = "Sleeping";

    [Content("the tree around it, which falls asleep when it opens")] private Animator _tree = null!;

    protected override string LocalizationID_GateClosed => "GATE_KEY_MAGIC_ROCK_CLOSED";
    protected override string LocalizationID_GateOpen => "GATE_KEY_MAGIC_ROCK_OPEN";

    public override void SetOpenedState(bool opened, bool instant)
    {
        base.SetOpenedState(opened, instant);
        if (opened) _tree.Play(ANIM_SLEEPING);
    }
}

/// <summary>Marks the picture that shows a gate's key, if it has only one.</summary>
public sealed class Gate_Key_KeyIndicator : Behaviour;

/// <summary>Marks where the padlock bursts.</summary>
public sealed class Gate_Key_CenterParticle : Behaviour;

/// <summary>Marks where dust falls from the lintel.</summary>
public sealed class Gate_Key_TopParticle : Behaviour;
