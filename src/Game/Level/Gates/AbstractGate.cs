using static vorel.Utils.GameTimeScheduler;

/// <summary>What every gate has, of the newer and the older line. Play scripts see it as gates[NAME].</summary>
public interface IGate : IEngineObject
{
    SceneObject Object { get; }

    /// <summary>One can walk through.</summary>
    bool IsOpened();
}

/// <summary>
/// Blocks a way until something opens it. Open, its volume is a trigger and its obstacle is off. Gates listen to other rooms, so only
/// their pictures sleep.
/// </summary>
public abstract class AbstractGate : Behaviour, IGate, IAttackReceiver, IObjectProgression
{
    private const float NAV_MESH_DELAY = 0.05f;                  // seconds

    public enum GateOrientations { Horizontal, Vertical }

    [Content("Vertical bars a way that runs east and west")] private GateOrientations _gateOrientation;

    private NavObstacle mNavMeshObstacle = null!;
    private SchedulePayload? mSetOpenedPayload;

    static AbstractGate() => ProcessState.OnReset(() => NavMeshRefreshed = null);

    /// <summary>A gate has opened: enemies plan their ways anew.</summary>
    public static event Action? NavMeshRefreshed;

    public GateOrientations GateOrientation { get => _gateOrientation; set => _gateOrientation = value; }

    /// <summary>What was last asked of it; the volume follows when the bars are out of the way.</summary>
    public bool IsOpen { get; private set; }

    /// <summary>Null for gates that only follow their elements.</summary>
    public ObjectProgressionConfiguration? ObjectProgression => Find<ObjectProgressionConfiguration>();

    ObjectProgressionConfiguration IObjectProgression.ObjectProgression => ObjectProgression!;

    protected Collider Volume { get; private set; } = null!;

    public bool IsOpened() => Volume.IsTrigger;

    protected sealed override void OnCreated()
    {
        Volume = FindBelow<ColliderContainer>()!.Collider;
        mNavMeshObstacle = FindBelow<NavObstacle>()!;
        IsOpen = IsOpened();
        InternalAwake();
    }

    protected sealed override void OnDestroyed() => InternalOnDestroy();

    protected virtual void InternalAwake() { }
    protected virtual void InternalOnDestroy() { }

    // ---- opening and closing

    public void ForceAnimatedOpen()
    {
        if (!IsOpen) SetOpenedState(true, instant: false);
    }

    public void CompleteObjectProgression()
    {
        if (!IsOpen) SetOpenedState(true, instant: true);
    }

    /// <summary>Closing blocks at once. A request replaces one that still waits.</summary>
    public virtual void SetOpenedState(bool opened, bool instant)
    {
        IsOpen = opened;
        mSetOpenedPayload?.Stop();
        mSetOpenedPayload = this.After(instant || !opened ? 0 : GetGateOpeningTime(), () => SwitchVolume(opened), GetGateOpeningScheduleType());
    }

    private void SwitchVolume(bool opened)
    {
        Volume.IsTrigger = opened;
        Volume.Object.Layer = opened ? NewConstants.LayerNumbers.META : NewConstants.LayerNumbers.SCENARIO_SCENE;
        mNavMeshObstacle.Enabled = !opened;
        if (opened && NavMeshRefreshed is not null) this.After(NAV_MESH_DELAY, () => NavMeshRefreshed?.Invoke(), ScheduleType.LateUpdate);
        OnSetOpenedPayload(opened);
    }

    protected virtual void OnSetOpenedPayload(bool opened) { }
    protected virtual ScheduleType GetGateOpeningScheduleType() => ScheduleType.Normal;

    /// <summary>Seconds from the request until one can walk through.</summary>
    protected abstract float GetGateOpeningTime();

    // ---- attacks

    public bool ShouldStopProjectiles => !IsOpened();
    public AudioID? GetAudioID_AttackReceiveHit => null;
    public bool GetIsDestroyed() => false;

    public bool OnHitByAttack(AbstractAttack attackObject, AbstractAttackInfo attackInfo, Vector3 hitPoint, out AttackResult? attackResult)
    {
        attackResult = new(false, this, false);
        if (!attackInfo.HasFlag(Interactors.PropInteractor)) return false;
        if (!IsOpened()) GateEffects.ChipStone(attackObject, hitPoint);
        return true;
    }

    // ---- content

    /// <summary>For kinds that are drawn in one orientation only.</summary>
    protected virtual GateOrientations? GetForceOrientation() => null;

    protected override void OnAuthored(Action<string> complain)
    {
        if (FindBelow<ColliderContainer>() is null || FindBelow<NavObstacle>() is null) complain("a gate needs a ColliderContainer and a NavObstacle below it");
        if (GetForceOrientation() is { } only && only != _gateOrientation) complain($"this gate exists only as {only}");
        GateEffects.ShowLook(Object, _gateOrientation == GateOrientations.Vertical);
    }
}

/// <summary>What the gates of both lines look like when they move or are hit.</summary>
internal static class GateEffects
{
    public static void ChipStone(AbstractAttack attack, Vector3 hitPoint) =>
        PropParticleEffectMaker.Emit(PropEffectType.Stone, hitPoint, hitPoint - attack.TriggerCollider.Bounds.Center, flipParticle: false);

    /// <summary>It flies while a showcase holds the time.</summary>
    public static void RaiseDust(SceneObject gate, bool isVertical)
    {
        if (ParticleRetriever.GetParticle(ParticleAlias.GateOpening) is not { } dust) return;
        dust.Object.Position = (gate.FindBelow<GateParticlesRoot>()?.Object ?? gate).Position;
        dust.Object.LocalEulerAngles = dust.Object.LocalEulerAngles with { Y = isVertical ? 90 : 0 };
        var player = dust.Find<UnscaledParticleSystemPlayer>()!;
        player.Finished -= ReturnDust;
        player.Finished += ReturnDust;
        player.Play();
    }

    private static void ReturnDust(UnscaledParticleSystemPlayer player) => player.Find<PoolElement>()!.OnPoolElementActionFinished();

    /// <summary>For templates that hold both looks.</summary>
    public static void ShowLook(SceneObject gate, bool isVertical)
    {
        if (gate.FindBelow<GateHorizontalRoot>(inactiveToo: true) is { } across) across.Object.Active = !isVertical;
        if (gate.FindBelow<GateVerticalRoot>(inactiveToo: true) is { } along) along.Object.Active = isVertical;
    }
}

/// <summary>Marks the look of a gate that bars a way north and south.</summary>
public sealed class GateHorizontalRoot : Behaviour;

/// <summary>Marks the look of a gate that bars a way east and west.</summary>
public sealed class GateVerticalRoot : Behaviour;

/// <summary>Marks where dust rises when the bars move.</summary>
public sealed class GateParticlesRoot : Behaviour;
