using vorel.Corvane.Props;
using static ControllerHUD;
using static GameState;
using static vorel.Corvane.TinyFlyingFish;

// Lessons in which the companion points at something until the hero has dealt with it.

public sealed class FireSwitchTutorial_Trigger : AbstractLessonTrigger
{
    [Content] private Puzzle_Firewall_Switch _switch = null!;
    [Content("FireSwitch1 or FireSwitch2")] private TutorialIDs _tutorial = TutorialIDs.FireSwitch1;

    protected override TutorialIDs ID => _tutorial;

    protected override IEnumerator<Wait> Teach()
    {
        bool isTriggered = !_switch.IsHittable;
        _switch.EventTriggered += () => isTriggered = true;
        PointAt(_switch, ID == TutorialIDs.FireSwitch1 ? eBalloonIconTypes.Sword : eBalloonIconTypes.Hook);
        yield return Wait.Until(() => isTriggered);
    }
}

/// <summary>The first gap that only the hook crosses.</summary>
public sealed class FishTutorial : AbstractLessonTrigger
{
    [Content("it waits for this quest")] private QuestData _talkToCaptainQuest = null!;
    [Content] private Anchor _hatch = null!;

    protected override TutorialIDs ID => TutorialIDs.Hook;
    protected override bool IsDue => IsRunningQuest(_talkToCaptainQuest) || IsCompleted(_talkToCaptainQuest);

    // The hint brings the stick.
    protected override void OnCreated()
    {
        if (!HasSeen(ID) && !IsCompleted(_talkToCaptainQuest)) Hud.MobileHookStick.Active = false;
    }

    // The HUD outlives the scene.
    protected override void OnDestroyed()
    {
        if (Hud) Hud.MobileHookStick.Active = true;
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        ShowHint(HudTutorialIds.Hook, false);
    }

    protected override IEnumerator<Wait> Teach()
    {
        bool hasArrived = false;
        _hatch.EventFishedAnchor += () => hasArrived = true;
        PointAt(_hatch, eBalloonIconTypes.Hook);
        ShowHint(HudTutorialIds.Hook, true);
        yield return Wait.Until(() => hasArrived);
        ShowHint(HudTutorialIds.Hook, false);
    }
}

/// <summary>Shown only while the hero is inside its trigger.</summary>
public sealed class FishTutorialSlug : AbstractLesson
{
    [Content] private AbstractEnemy _slug = null!;

    private bool mIsTutorialHappening;

    protected override void OnCreated()
    {
        _slug.OnCharacterDidDie += _ => Disarm();
        _slug.EventCollidedWithHook += () =>
        {
            if (mIsTutorialHappening) MarkSeen(TutorialIDs.HookSlug);
            Disarm();
        };
    }

    protected override void OnDisabled() => Disarm();

    protected override void OnTriggerEntered(Touch touch)
    {
        if (mIsTutorialHappening || !touch.Other.HeroFeet() || HasSeen(TutorialIDs.HookSlug) || !_slug || _slug.IsDead) return;
        mIsTutorialHappening = true;
        PointAt(_slug, eBalloonIconTypes.Hook);
        Hud.HookTutorial.Active = true;                          // its stick has come with the lesson before
    }

    protected override void OnTriggerLeft(Touch touch)
    {
        if (touch.Other.HeroFeet()) Disarm();
    }

    private void Disarm()
    {
        if (!mIsTutorialHappening) return;
        mIsTutorialHappening = false;
        StopPointing();
        if (Hud) Hud.HookTutorial.Active = false;
    }
}

public sealed class SpikeTutorial_Trigger : AbstractLessonTrigger
{
    [Content("the companion points at the first")] private BaseGroundProp[] _groundSpikes = [];

    protected override TutorialIDs ID => TutorialIDs.GroundSpike;

    // Who breaks one before he is told needs no lesson.
    protected override void OnCreated()
    {
        foreach (var spike in _groundSpikes) spike.PropDestroyed += _ => MarkSeen(ID);
    }

    protected override IEnumerator<Wait> Teach()
    {
        PointAt(_groundSpikes[0], eBalloonIconTypes.Sword);
        yield return Wait.Until(() => HasSeen(ID));
    }
}

/// <summary>Needs no step into it: it begins as soon as the hero owns a tool of this kind.</summary>
public abstract class AbstractRockLesson<TTool> : AbstractLessonTrigger where TTool : AbstractItem
{
    [Content("the companion points at the first")] private BaseGroundProp[] _rocks = [];

    protected override bool IsDue => false;

    protected override void OnEnabled()
    {
        if (!HasSeen(ID)) Begin();
    }

    protected IEnumerator<Wait> BreakRock(eBalloonIconTypes icon)
    {
        yield return Wait.Until(static () => InventoryManager.PlayerInventory!.Exists(static entry => entry is { Item: TTool, Amount: > 0 }));
        PointAt(_rocks[0], icon);
        yield return UntilAnyBreaks(_rocks);
    }
}

public sealed class LureBombTutorial : AbstractRockLesson<Lure_Bomb>
{
    protected override TutorialIDs ID => TutorialIDs.LureBomb;

    protected override IEnumerator<Wait> Teach() => BreakRock(eBalloonIconTypes.LureBomb);
}

public sealed class HammerTutorial : AbstractRockLesson<Weapon_Hammer>
{
    [Content] private LeverRust _lever = null!;

    protected override TutorialIDs ID => TutorialIDs.Hammer;

    protected override IEnumerator<Wait> Teach()
    {
        yield return Wait.For(Run(BreakRock(eBalloonIconTypes.Hammer)));
        PointAt(_lever, eBalloonIconTypes.Hammer);
        yield return Wait.Until(() => _lever.IsLeverOn);
    }
}

/// <summary>While the quest of the polearm runs, walls keep the hero until he has broken a spike.</summary>
public sealed class PolearmTutorial : AbstractLesson
{
    [Content] private QuestData _polearmQuest = null!;
    [Content] private SceneObject[] _walls = [];
    [Content("the companion points at the first")] private Puzzle_UnbreakableSpikes[] _spikes = [];

    protected override void OnEnabled()
    {
        if (!IsCompleted(_polearmQuest)) Run(Teach());
    }

    private IEnumerator<Wait> Teach()
    {
        yield return Wait.Until(() => IsRunningQuest(_polearmQuest));
        bool isBroken = false;
        foreach (var spike in _spikes) spike.EvtSpikeBroken += () => isBroken = true;
        foreach (var wall in _walls) wall.Active = true;
        PointAt(_spikes[0], eBalloonIconTypes.Polearm);
        yield return Wait.Until(() => isBroken || !IsRunningQuest(_polearmQuest));
        foreach (var wall in _walls) wall.Active = false;
        StopPointing();
    }
}

/// <summary>The companion points at the spring, and while the hero carries sap, at where it is wanted.</summary>
public class SapTutorial_Trigger : AbstractLessonTrigger
{
    [Content] private Puzzle_MagicSap_Altar_Birth _birth = null!;
    [Content] private Puzzle_MagicSap_Altar_Target _target = null!;

    protected override TutorialIDs ID => TutorialIDs.Sap1;

    protected Component Birth => _birth;
    protected Component Target => _target;

    /// <summary>Where the hero should go now.</summary>
    protected virtual Component Next => Hero.MagicSap ? Target : Birth;

    protected override IEnumerator<Wait> Teach()
    {
        bool isDelivered = false;
        _target.EventReceivedSap += _ => isDelivered = true;
        for (Component? shown = null; !isDelivered;)
        {
            if (shown != Next) PointAt(shown = Next, eBalloonIconTypes.Hook);
            yield return Wait.Frame;
        }
    }
}

/// <summary>The sap waits on a relay while the hero crosses the water.</summary>
public sealed class Sap2Tutorial_Trigger : SapTutorial_Trigger
{
    [Content] private Puzzle_MagicSap_Altar_Intermediate _intermediate = null!;
    [Content("on the side of the target")] private Anchor _hatchA = null!;
    [Content("on the side of the spring")] private Anchor _hatchB = null!;

    private bool mIsOnRelay, mHasCrossed;

    protected override TutorialIDs ID => TutorialIDs.Sap2;

    protected override Component Next => mIsOnRelay ? (mHasCrossed ? _intermediate : _hatchA) : !Hero.MagicSap ? Birth : mHasCrossed ? Target : _intermediate;

    protected override void OnCreated()
    {
        _intermediate.EventReceivedSap += () => mIsOnRelay = true;
        _intermediate.EventLostSap += () => mIsOnRelay = false;
        _hatchA.EventFishedAnchor += () => mHasCrossed = true;
        _hatchB.EventFishedAnchor += () => mHasCrossed = false;
    }
}
