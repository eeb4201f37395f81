/// <summary>Lays a row of attacks, one after another. They live on when the sequence ends, which it does by its own duration.</summary>
public abstract class AbstractAttackSequence<T> : AbstractAttack where T : AbstractAttack
{
    private const float OWN_DISTANCE = 100;              // units from where the row is sent off
    private const float STEERING = 0.2f;                 // share of the way towards whom it follows, after each attack

    private SchedulePayload? mRepetition;
    private Vector3 mNextPosition;
    private uint mCreatedCount;

    public override AttackType AttackType => AttackType.Ranged;
    protected AttackDataPack_SequenceAttack Pack { get; private set; } = null!;

    /// <summary>Of one attack of the row.</summary>
    protected abstract AttackDataPack GetAttackDataPack(Vector3 position);

    protected override void OnAttackConfigure(AttackDataPack dataPack)
    {
        Pack = dataPack.As<AttackDataPack_SequenceAttack>(this);
        TriggerCollider.Enabled = false;
    }

    protected override void OnAttackRun()
    {
        Object.Position = Pack.Position + Direction * OWN_DISTANCE;
        mNextPosition = Pack.Position + Direction * AttackInfo.DistanceOfOwner;
        mCreatedCount = 0;
        mRepetition = Timers.Every(Pack.TimeBetweenAttacks, CreateAttack);
        CreateAttack();
    }

    protected override void OnReturnedToPool() => Pack = null!;

    private void CreateAttack()
    {
        if (++mCreatedCount >= Pack.NumberOfAttacks) mRepetition!.Stop();
        Create<T>(GetAttackDataPack(mNextPosition));
        if (Pack.WhoFollow) Direction = Vector3.Lerp(Direction, (Pack.WhoFollow.Position - mNextPosition).NormalizedIgnoringY(), STEERING);
        mNextPosition += Direction * Pack.DistanceBetweenAttacks;
    }
}

[PoolElementDescriptor("Prefabs/Attacks/Attack_LightningStormSequence", 8, MapRegion.Tropical)]
public sealed class Attack_LightningStormSequence : AbstractAttackSequence<Attack_LightningStorm>
{
    private const float DELAY_BETWEEN_PRE_AND_BOLT = 0.65f;                      // seconds

    protected override AttackDataPack GetAttackDataPack(Vector3 position) =>
        new AttackDataPack_Timer(AttackInfo, position, default, Owner, Pack.AttackLayer, DELAY_BETWEEN_PRE_AND_BOLT);
}

/// <summary>Itself hurts whoever stands before the crab, until the first thorns are out.</summary>
[PoolElementDescriptor("Prefabs/Attacks/Attack_ReleaseGroundSequence", 8, MapRegion.Swamp)]
public sealed class Attack_ReleaseGroundSequence : AbstractAttackSequence<Attack_ReleaseGround>
{
    protected override void OnAttackRun()
    {
        base.OnAttackRun();
        TriggerCollider.Enabled = true;
        Timers.After(Attack_ReleaseGround.TIME_TO_ACTIVATE_DAMAGE_COLLIDER, () => TriggerCollider.Enabled = false);
    }

    protected override AttackDataPack GetAttackDataPack(Vector3 position) => new(AttackInfo, position, Direction, Owner, Pack.AttackLayer);
}
