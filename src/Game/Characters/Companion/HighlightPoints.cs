using vorel.Corvane.Characters;
using vorel.Corvane.HookPullable;
using vorel.Corvane.Objects;
using vorel.Corvane.Props;
using vorel.Corvane.PushableObject;
using static vorel.Corvane.TinyFlyingFish;

namespace vorel.Corvane;

// The kinds of highlight points that a trigger shows. Each finds what it is about on its own object or below.

/// <summary>Only while its quest runs, and until that is done.</summary>
public sealed class TinyFishHighlightable_Bamboo : AbstractTinyFishHighlightable
{
    [Content] private QuestData _cutBambooQuest = null!;

    protected override Vector3 DefaultOffset => new(0, 200, 0);

    protected override void OnDidAwake()
    {
        if (_cutBambooQuest.GetQuestState() == QuestStates.Running) QuestSystemManager.EvtAnyQuestUpdated += OnQuestUpdated;
        else HighlightTriggerObject!.Active = Object.Active = false;
    }

    protected override void OnDestroyed() => QuestSystemManager.EvtAnyQuestUpdated -= OnQuestUpdated;

    private void OnQuestUpdated(QuestProgress progress)
    {
        if (progress.Data != _cutBambooQuest || !progress.IsQuestComplete()) return;
        QuestSystemManager.EvtAnyQuestUpdated -= OnQuestUpdated;
        OnHighlightableObjectiveCompleted();
    }
}

/// <summary>Until one of the spikes is broken.</summary>
public sealed class TinyFishHighlightable_GroundSpikes : AbstractTinyFishHighlightable
{
    [Content] private BaseGroundProp[] _spikes = [];

    protected override void OnFirstFrame()
    {
        foreach (var spike in _spikes) spike.PropDestroyed += _ => OnHighlightableObjectiveCompleted();
        if (Array.Exists(_spikes, spike => spike.GetIsDestroyed())) HighlightTriggerObject!.Active = false;
    }
}

/// <summary>Until the hero arrives at any anchor. The HUD shows how to cast meanwhile.</summary>
public sealed class TinyFishHighlightable_Hatch : AbstractTinyFishHighlightable
{
    protected override Vector3 DefaultOffset => new(0, 150, 0);

    public override eBalloonIconTypes GetBalloonIconType() => eBalloonIconTypes.Hook;
    public override void OnTinyFishActivatedHeyListen() => ShowHookTutorial(true);

    protected override void OnDidAwake() => Anchor.ArrivedAtAnchor += OnArrived;

    /// <summary>The HUD outlives the scene: a hint that stands then would never go.</summary>
    protected override void OnDestroyed()
    {
        Anchor.ArrivedAtAnchor -= OnArrived;
        ShowHookTutorial(false);
    }

    private void OnArrived(Anchor anchor, Character character)
    {
        Anchor.ArrivedAtAnchor -= OnArrived;
        OnHighlightableObjectiveCompleted();
        ShowHookTutorial(false);
    }

    private static void ShowHookTutorial(bool value) => ControllerHUD.Instance.Alive()?.ToggleTutorial(ControllerHUD.HudTutorialIds.Hook, value);
}

/// <summary>Until the hook has touched a big enemy, once in a game.</summary>
public sealed class TinyFishHighlightable_VovOzaBig : AbstractTinyFishHighlightable
{
    public override eBalloonIconTypes GetBalloonIconType() => eBalloonIconTypes.Hook;

    protected override void OnFirstFrame()
    {
        if (GameStateManager.ActiveGameState?.HasSeenTutorial(GameState.TutorialIDs.FishBigEnemies) == true) DestroyHighlightableTriggerObject();
    }

    protected override void OnDidAwake() => Find<AbstractEnemy>()!.EventCollidedWithHook += () =>
    {
        OnHighlightableObjectiveCompleted();
        GameStateManager.ActiveGameState?.MarkTutorialAsSeen(GameState.TutorialIDs.FishBigEnemies);
    };
}

/// <summary>Until the lever is on.</summary>
public sealed class TinyFishHighlightable_Lever : AbstractTinyFishHighlightable
{
    [Content("what the balloon shows")] private eBalloonIconTypes _icon = eBalloonIconTypes.Sword;

    public override eBalloonIconTypes GetBalloonIconType() => _icon;

    protected override void OnFirstFrame()
    {
        if (Find<LeverNormal>()!.IsLeverOn) HighlightTriggerObject!.Active = false;
        else Find<Warner>()!.ClearStateChanged += OnClearStateChanged;
    }

    private void OnClearStateChanged(Warner lever, bool isClear)
    {
        if (!isClear) return;
        lever.ClearStateChanged -= OnClearStateChanged;
        OnHighlightableObjectiveCompleted();
    }
}

/// <summary>Until the enemy is dead.</summary>
public class TinyFishHighlightable_Armorfish : AbstractTinyFishHighlightable
{
    protected override Vector3 DefaultOffset => new(0, 200, 0);

    protected override void OnDidAwake() => FindBelow<AbstractEnemy>()!.OnCharacterDidDie += _ => OnHighlightableObjectiveCompleted();
}

/// <summary>Until the enemy is pulled, or dead.</summary>
public sealed class TinyFishHighlightable_PullableArmorfish : TinyFishHighlightable_Armorfish
{
    public override eBalloonIconTypes GetBalloonIconType() => eBalloonIconTypes.Hook;

    protected override void OnDidAwake()
    {
        FindBelow<AbstractEnemy>()!.BeganPulling += (_, _) => OnHighlightableObjectiveCompleted();
        base.OnDidAwake();
    }
}

/// <summary>Until it has been pushed for a while, all pushes together.</summary>
public class TinyFishHighlightable_Statue : AbstractTinyFishHighlightable
{
    private const float TIME_NEEDED_TO_PUSH = 0.75f;             // seconds

    private float mElapsedPushing;
    private bool mIsPushing;

    protected override Vector3 DefaultOffset => new(0, 340, -10);

    public override eBalloonIconTypes GetBalloonIconType() => eBalloonIconTypes.BoxPush;

    protected override void OnDidAwake()
    {
        var pushable = FindBelow<AbstractPushableObject>()!;
        pushable.StartedPushing += (_, _) => mIsPushing = true;
        pushable.StoppedPushing += (_, _) => mIsPushing = false;
    }

    protected override void OnFrame()
    {
        if (mIsPushing && mElapsedPushing < TIME_NEEDED_TO_PUSH && (mElapsedPushing += Clock.Delta) >= TIME_NEEDED_TO_PUSH) OnHighlightableObjectiveCompleted();
    }
}

/// <summary>First it is to be pulled, then to be pushed.</summary>
public sealed class TinyFishHighlightable_Box : TinyFishHighlightable_Statue
{
    private bool mAlreadyPulled;

    protected override Vector3 DefaultOffset => new(0, 230, -10);

    public override eBalloonIconTypes GetBalloonIconType() => mAlreadyPulled ? eBalloonIconTypes.BoxPush : eBalloonIconTypes.Hook;

    protected override void OnDidAwake()
    {
        base.OnDidAwake();
        FindBelow<PushableBox>()!.BeganPulling += (_, _) =>
        {
            mAlreadyPulled = true;
            MainCharacter.Instance!.TinyFlyingFish.UpdateBalloon();
        };
    }
}

/// <summary>Until the box is pulled, once for all.</summary>
public sealed class TinyFishHighlightable_ScriptedBox : AbstractTinyFishHighlightable
{
    private const float BUTTON_HAS_ITS_BOX = 0.1f;               // seconds after a level has begun

    protected override Vector3 DefaultOffset => new(0, 230, -10);

    public override eBalloonIconTypes GetBalloonIconType() => eBalloonIconTypes.Hook;

    protected override void OnDidAwake()
    {
        var box = FindBelow<ScriptedBox>()!;
        box.BeganPulling += (_, _) => OnHighlightableObjectiveCompleted();
        this.After(BUTTON_HAS_ITS_BOX, () =>
        {
            if (box.GetCurrentHookInteractionState() != HookInteractionStates.Attach) DestroyHighlightableTriggerObject();
        });
    }
}

/// <summary>Beside a chest; it goes when that is open, and the secret areas that lead there go with it.</summary>
public sealed class TinyFishHighlightable_Chest : AbstractTinyFishHighlightable
{
    [Content("go with it")] private SceneObject[] _secretAreaTriggerObj = [];

    protected override Vector3 DefaultOffset => new(0, 230, -10);

    protected override void OnFirstFrame()
    {
        var chest = Find<Chest>()!;
        if (chest.IsOpen) OnChestIsAlreadyUnlocked();
        else chest.StartOpening += OnChestIsAlreadyUnlocked;
    }

    public void OnChestIsAlreadyUnlocked()
    {
        foreach (var secretArea in _secretAreaTriggerObj) secretArea.Destroy();
        Destroy();
        DestroyHighlightableTriggerObject();
    }
}

/// <summary>Until the item is pulled.</summary>
public sealed class TinyFishHighlightable_Heart : AbstractTinyFishHighlightable
{
    protected override Vector3 DefaultOffset => new(0, 185, 0);

    public override eBalloonIconTypes GetBalloonIconType() => eBalloonIconTypes.Hook;

    protected override void OnDidAwake() => FindBelow<ItemPullable>()!.ItemPulled += _ => OnHighlightableObjectiveCompleted();
}

public class TinyFishHighlightable_TimedLeverAttack : AbstractTinyFishHighlightable
{
    protected override Vector3 DefaultOffset => new(0, 150, 0);

    protected override void OnDidAwake() => FindBelow<LeverSwitch>()!.LeverPressed += _ => OnHighlightableObjectiveCompleted();
}

public sealed class TinyFishHighlightable_TimedLeverHook : TinyFishHighlightable_TimedLeverAttack
{
    public override eBalloonIconTypes GetBalloonIconType() => eBalloonIconTypes.Hook;
}
