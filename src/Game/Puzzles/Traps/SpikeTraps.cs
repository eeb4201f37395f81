using vorel.Corvane.Props;
using static AbstractAttackInfo;
using static PropStateMachine.eStateMachineMessage;

public interface INavMeshSensor : IEngineObject
{
    void EnteredSensor();
    void LeftSensor();
}

/// <summary>A box trigger that tells the trap above it when the hero's feet come and go.</summary>
public sealed class NavMeshSensor : Behaviour
{
    private readonly Collider[] mCollidersResult = new Collider[1];

    protected override void OnAuthored(Action<string> complain)
    {
        if (!Find<BoxCollider>()) complain("a NavMeshSensor needs a BoxCollider beside it");
    }

    /// <summary>Also while the collider is off.</summary>
    public bool IsPlayerInsideSensor() => Find<BoxCollider>() is { } box && box.OverlapBoxNonAlloc(mCollidersResult, 1 << NewConstants.LayerNumbers.PLAYER_SCENE) > 0;

    protected override void OnTriggerEntered(Touch touch)
    {
        if (touch.Other.HeroFeet()) FindAbove<INavMeshSensor>()?.EnteredSensor();
    }

    protected override void OnTriggerLeft(Touch touch)
    {
        if (touch.Other.HeroFeet()) FindAbove<INavMeshSensor>()?.LeftSensor();
    }
}

/// <summary>Spikes that hurt all feet on the box collider of their object. Their attack exists only while the room is awake.</summary>
public abstract class AbstractSpikeTrap : Trap, INavMeshSensor
{
    private static readonly Vector3 sParticleOffset = new(0, 5.6f, -7.8f);

    private Attack_BoxCollider? mAttack;

    protected BoxCollider Box => Find<BoxCollider>()!;
    protected NavMeshSensor Sensor => FindBelow<NavMeshSensor>()!;

    protected abstract AttackInfo_Trap AttackInfo { get; }
    /// <summary>How far beyond the box it hurts; units.</summary>
    protected virtual float Reach => 0;

    public abstract void EnteredSensor();
    public abstract void LeftSensor();

    protected override void OnAuthored(Action<string> complain)
    {
        base.OnAuthored(complain);
        if (!Find<BoxCollider>() || !FindBelow<NavMeshSensor>()) complain("spikes need a BoxCollider, and a child with a NavMeshSensor");
    }

    protected void CreateSpikeAttack()
    {
        if (mAttack) return;
        mAttack = AbstractAttack.Create<Attack_BoxCollider>(new AttackDataPack_BoxCollider(AttackInfo, Object.Position, default, Object,
            NewConstants.LayerNumbers.TRAP_ATTACK_SCENE, Box.Center, Box.Size + new Vector3(2 * Reach, 0, 2 * Reach), Object.LocalScale));
    }

    protected void RemoveSpikeAttack()
    {
        mAttack.Alive()?.RemoveIfOwnedBy(Object);
        mAttack = null;
    }

    protected void ShowThrust(ParticleAlias particle, AudioID sound)
    {
        ParticleRetriever.Emit(particle, Object.Position + sParticleOffset);
        PlaySound(sound);
    }

    protected override void OnSleep()
    {
        RemoveSpikeAttack();
        base.OnSleep();
    }
}

/// <summary>Rise a moment after the hero has stepped on them, and stay until they are cut. Enemies walk around them; the hero can run into them.</summary>
public sealed class Trap_SpikeGround : AbstractSpikeTrap
{
    private const int FRAME_TO_CREATE_ATTACK_AFTER_TOUCH = 38;

    [Content("they are out from the beginning")] private bool _startReleased;

    private readonly PropStateKey mHide = new("HIDE"), mRising = new("RISING"), mRisen = new("RISEN"), mBreaking = new("BREAKING"), mBroken = new("BROKEN");

    public bool IsSpikeActivated { get; private set; }
    public bool IsSpikeReleased { get; private set; }

    protected override AttackInfo_Trap AttackInfo { get; } = new(DazeTypes.Knockdown) { BaseDamage = 100 };
    protected override Interactors DamagedBy => IsSpikeReleased ? Interactors.PropInteractor : default;
    protected override PropEffectType? PropDestroyEffectToPlay => PropEffectType.SpikeGroundBroken;
    public override AudioID? GetAudioID_AttackReceiveHit => AudioID.Wood_Hit;
    protected override AudioID AudioID_Destroyed => AudioID.Puzzle_GroundSpike_Destroyed;

    protected override List<PropState> InitializePropStates(out PropStateKey initialState)
    {
        IsSpikeActivated = IsSpikeReleased = _startReleased;
        initialState = _startReleased ? mRisen : mHide;
        return
        [
            State(mHide, "SpikeGrounded")
                .On(ActivateSpike, mRising),
            State(mRising, "Release").OnEnter(Threaten).AtFrame(FRAME_TO_CREATE_ATTACK_AFTER_TOUCH, Thrust)
                .On(WaitTimeFinished, mRisen)
                .On(Destroyed, mBreaking),
            State(mRisen, "Risen").OnEnter(BlockUnlessHeroIsNear)
                .On(Destroyed, mBreaking),
            State(mBreaking, "Broken").OnEnter(Break)
                .On(WaitTimeFinished, mBroken),
            DestroyedState(mBroken),
        ];
    }

    protected override void OnActivate()
    {
        if (IsSpikeReleased) CreateSpikeAttack();
    }

    protected override void OnTriggerEntered(Touch touch)
    {
        if (!IsSpikeActivated && touch.Other.Hero()) StateMachine.InterpretMessage(ActivateSpike);
    }

    private void Threaten()
    {
        PlaySound(AudioID.Puzzle_GroundSpike_Threat);
        IsSpikeActivated = true;
    }

    private void Thrust()
    {
        IsSpikeReleased = true;
        CreateSpikeAttack();
        ShowThrust(ParticleAlias.SpikeGroundParticle, AudioID.Puzzle_GroundSpike_Thrust);
    }

    private void Break()
    {
        RemoveSpikeAttack();
        IsSpikeActivated = IsSpikeReleased = false;
    }

    private void BlockUnlessHeroIsNear()
    {
        if (!Sensor.IsPlayerInsideSensor()) LeftSensor();
    }

    // A solid collider blocks paths too.
    public override void EnteredSensor() => Box.IsTrigger = true;
    public override void LeftSensor() => Box.IsTrigger = !IsSpikeActivated;
}

/// <summary>Block a way and hurt whoever touches them. Only long blades cut them, and they grow back.</summary>
public class Puzzle_UnbreakableSpikes : AbstractSpikeTrap
{
    private const float DURATION_BROKEN = 5, DURATION_BALMUR = 0.5f;             // seconds
    private const int FRAME_TO_ACTIVATE_AFTER_RISE = 10;

    // Enemies keep this far away, but may follow a hero who is near; units on each side.
    private const float EXTERNAL_NAVMESH_MARGIN = 12.5f;

    private readonly PropStateKey mRisen = new("RISEN"), mBreaking = new("BREAKING"), mBroken = new("BROKEN"), mBalmur = new("BALMUR"), mRising = new("RISING");

    public event Action? EvtSpikeBroken;

    protected override AttackInfo_Trap AttackInfo { get; } = new(DazeTypes.Knockdown) { BaseDamage = 100, TierType = typeof(Tier2) };
    protected override float Reach => 4;                 // nobody gets into the solid box itself

    public override bool ShouldStopProjectiles => true;
    public override bool ShouldResetStatus() => true;
    protected override Interactors DamagedBy => Interactors.CutSpikeUnbreakable;
    protected override Interactors HitBy => Interactors.PropInteractor;
    protected override PropEffectType? PropHitEffectToPlay => PropEffectType.Stone;
    protected override PropEffectType? PropDestroyEffectToPlay => PropEffectType.UnbreakableSpikeBroken;
    public override AudioID? GetAudioID_AttackReceiveHit => AudioID.Metal_Hit;
    protected override AudioID AudioID_Destroyed => AudioID.Puzzle_UnbreakableSpike_Cut;

    protected override void OnAuthored(Action<string> complain)
    {
        base.OnAuthored(complain);
        if (!Find<NavObstacle>()) complain("spikes that grow back need a NavObstacle");
        if (FindBelow<PropCut>(inactiveToo: true) || FindBelow<PropUncut>(inactiveToo: true))
            complain("spikes that grow back can't have PropCut or PropUncut parts, which are never switched back: let their clips show it");
    }

    protected override List<PropState> InitializePropStates(out PropStateKey initialState)
    {
        initialState = mRisen;
        return
        [
            State(mRisen, "On").Looping()
                .On(Destroyed, mBreaking),
            State(mBreaking, "Break").OnEnter(Break)
                .On(WaitTimeFinished, mBroken),
            DestroyedState(mBroken, "Off").Lasting(DURATION_BROKEN)
                .On(WaitTimeFinished, mBalmur),
            State(mBalmur, "Balmur").Lasting(DURATION_BALMUR).OnEnter(() => PlaySound(AudioID.Puzzle_UnbreakableSpike_Threat))
                .On(WaitTimeFinished, mRising),
            State(mRising, "Rise").AtFrame(FRAME_TO_ACTIVATE_AFTER_RISE, GrowBack)
                .On(WaitTimeFinished, mRisen)
                .On(Destroyed, mBreaking),
        ];
    }

    protected override void OnActivate() => ReactivateColliders();

    private void Break()
    {
        RemoveSpikeAttack();
        EvtSpikeBroken?.Invoke();
    }

    private void GrowBack()
    {
        ReactivateColliders();
        ShowThrust(ParticleAlias.UnbreakableSpikeRestoreParticle, AudioID.Puzzle_UnbreakableSpike_Thrust);
    }

    private void ReactivateColliders()
    {
        CreateSpikeAttack();
        if (!Sensor.IsPlayerInsideSensor()) LeftSensor();
        ResetStatus();
    }

    public override void EnteredSensor() => SetObstacle(0);

    /// <summary>From then on enemies keep away, also while it is broken: it grows back.</summary>
    public override void LeftSensor()
    {
        SetObstacle(EXTERNAL_NAVMESH_MARGIN);
        Find<NavObstacle>()!.Enabled = true;
    }

    private void SetObstacle(float margin)
    {
        var obstacle = Find<NavObstacle>()!;
        (obstacle.Center, obstacle.Size) = (Box.Center, Box.Size + new Vector3(2 * margin, 0, 2 * margin));
    }
}

/// <summary>A quest counts these, and no others.</summary>
public sealed class Puzzle_UnbreakableSpikes_Quest_B2_3 : Puzzle_UnbreakableSpikes;

/// <summary>Marks a block of spikes; what moves it and what hurts are other components.</summary>
public sealed class SpikedBlock : Behaviour;
