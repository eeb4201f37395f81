using vorel.Corvane.Characters;
using vorel.Corvane.Props;
using static PropStateMachine.eStateMachineMessage;

/// <summary>Rises from the ground and feeds the Shaman's shield with a beam.</summary>
[PoolElementDescriptor("Prefabs/BossShaman/Boss_ShamanTotem", 4, MapRegion.Tropical)]
public sealed class Boss_ShamanTotem : SmallTotem02
{
    private static readonly Vector3 sLifeBarPlace = new(0, -20, 0);

    [Content("where the beam begins")] private SceneObject _energyTopLocation = null!;

    private readonly PropStateKey mRise = new("RISE");
    private Character? mEnergyTargetCharacter;
    private TotemEnergy? mTotemEnergy;
    private TemporaryLifeBar? mThisLifeBar;
    private SoundHandle mAudioEnergy;

    public override AudioID? GetAudioID_AttackReceiveHit => AudioID.Boss_Tropical_Shaman_TotemHit;
    protected override AudioID AudioID_Destroyed => AudioID.Boss_Tropical_Shaman_TotemDestroyed;
    protected override float PropLifeMultiplier => DifficultyManager.INSTANCE.GetBoss_VovOzaShaman_TotemLifeMultiplier();
    public override bool ShouldResetStatus() => true;

    /// <param name="character">Whom it feeds.</param>
    public void InitializeTotem(Character character) => mEnergyTargetCharacter = character;

    protected override List<PropState> InitializePropStates(out PropStateKey initialState)
    {
        var states = base.InitializePropStates(out var idle);
        states.Find(state => state.AnimationName == BreakClip)!.OnEnter(Fall);
        initialState = mRise;
        return [State(mRise, "ShamanTotemRisign").OnEnter(Rise).OnExit(Feed).On(WaitTimeFinished, idle), .. states];
    }

    private void Rise()
    {
        PlaySound(AudioID.Boss_Tropical_Shaman_TotemRising);
        EnableCollisions = false;
    }

    private void Feed()
    {
        EnableCollisions = true;
        if (!mEnergyTargetCharacter) return;
        mTotemEnergy = PoolManager.Instance.PopWithoutPoolElement<TotemEnergy>();
        mTotemEnergy.Alive()?.StartLineEffect(_energyTopLocation, mEnergyTargetCharacter.Object, extraPositionToDestiny: new(0, mEnergyTargetCharacter.Bounds.Center.Y, 0));
        mAudioEnergy = PlaySound(AudioID.Boss_Tropical_Shaman_TotemEnergy);
    }

    private void Fall()
    {
        PlaySound(AudioID.Totem_Break);
        StopFeeding();
    }

    protected override void OnSleep()
    {
        base.OnSleep();
        StopFeeding();
    }

    private void StopFeeding()
    {
        mAudioEnergy.Stop(AudioManager.STOP_FADE_OUT_LENGHT);
        mTotemEnergy.Alive()?.StopLineEffect();
        mThisLifeBar.Alive()?.OnOwnerDied();
        (mTotemEnergy, mEnergyTargetCharacter) = (null, null);
    }

    public override void ReceiveDamage(int damage)
    {
        base.ReceiveDamage(damage);
        CallTemporaryLifeBar((float)PropLife / LifeInitialized);
    }

    private void CallTemporaryLifeBar(float fraction)
    {
        if (!mThisLifeBar && PoolManager.Instance.PopWithoutPoolElement<TemporaryLifeBar>() is { } bar)
        {
            mThisLifeBar = bar;
            bar.Object.SetParent(Object);
            (bar.Object.LocalScale, bar.Object.LocalPosition) = (Vector3.One, sLifeBarPlace);
            bar.EventBarDied += () => mThisLifeBar = null;
        }
        mThisLifeBar.Alive()?.SetNewPercentage(fraction);
    }
}
