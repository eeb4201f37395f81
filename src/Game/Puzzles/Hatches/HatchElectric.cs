using vorel.Corvane.Characters;

public enum eEletricHatchStates { Uninitialized, Deactivating, DeactivateIdle, ActivatingIndicators, Active }

/// <summary>The eels on its poles wake one by one, then it shocks whoever stands on it or hooks it. A hook that comes in time calms them.</summary>
public sealed class HatchElectric : CyclingHatch<eEletricHatchStates>
{
    private const string ANIM_SHOCK_ON = "Shock", ANIM_SHOCK_OFF = "ShockOff";
    private const float MULTIPLIER_INDICATOR_DURATION = 3;       // clip lengths from one pole to the next

    [Content("in the order in which they light up")] private Animator[] _poles = [];
    [Content("seconds of its rest that are over when the room wakes; by chance without it")] private float? _startTime;

    private readonly AttackInfo_Trap mAttackInfo = new(AbstractAttackInfo.DazeTypes.Knockdown, Interactors.ShockInteractor)
    {
        BaseDamage = 100,
        AttackInitialSize = 0.6f,
        TierType = typeof(Tier3),
    };

    private Attack_Shock? mShockAttack;
    private int mLitPoles;

    // Seconds.
    private float PoleInterval => _poles[0].ClipLength(ANIM_SHOCK_ON) * MULTIPLIER_INDICATOR_DURATION;
    private float Warning => PoleInterval * (_poles.Length - 1) + _poles[^1].ClipLength(ANIM_SHOCK_ON);
    private float SwitchingOff => _poles[0].ClipLength(ANIM_SHOCK_OFF);
    private float Idle => MathF.Max(0, DURATION_TOTAL_SAFE - Warning - SwitchingOff);

    protected override void OnAuthored(Action<string> complain)
    {
        base.OnAuthored(complain);
        if (_poles.Length == 0) complain("it needs poles to warn with");
    }

    protected override void OnActivate()
    {
        Enter(eEletricHatchStates.DeactivateIdle, Idle);
        Elapsed = _startTime ?? RandomSource.Range(0, Idle);
    }

    protected override void OnSleep()
    {
        DisableShock();
        foreach (var pole in _poles) pole.Play(ANIM_SHOCK_OFF, normalizedTime: 1);           // they may stay in sight, and nothing moves them any more
        base.OnSleep();
    }

    protected override void InternalUpdate()
    {
        base.InternalUpdate();
        if (CurrentState == eEletricHatchStates.ActivatingIndicators && mLitPoles < _poles.Length && Elapsed >= mLitPoles * PoleInterval) _poles[mLitPoles++].Play(ANIM_SHOCK_ON);
    }

    protected override void OnTimeIsUp()
    {
        switch (CurrentState)
        {
            case eEletricHatchStates.DeactivateIdle:
                Enter(eEletricHatchStates.ActivatingIndicators, Warning);
                break;
            case eEletricHatchStates.ActivatingIndicators:
                SetAnchorResult(HatchAnchorStates.Damage);
                mShockAttack = AbstractAttack.Create<Attack_Shock>(new AttackDataPack(mAttackInfo, Vector3.Zero, Vector3.Zero, Object, NewConstants.LayerNumbers.TRAP_ATTACK_SCENE));
                Enter(eEletricHatchStates.Active, DURATION_CLOSED);
                break;
            case eEletricHatchStates.Active:
                DisableShock();
                break;
            default:
                Enter(eEletricHatchStates.DeactivateIdle, Idle);
                break;
        }
    }

    protected override void InternalOnHatchUsed(Character character)
    {
        base.InternalOnHatchUsed(character);
        if (CurrentState == eEletricHatchStates.ActivatingIndicators) DisableShock();
        else if (CurrentState == eEletricHatchStates.DeactivateIdle) Elapsed = 0;
    }

    private void DisableShock()
    {
        if (mShockAttack) mShockAttack.RemoveIfOwnedBy(Object);
        mShockAttack = null;
        SetAnchorResult(HatchAnchorStates.Pull);
        while (mLitPoles > 0) _poles[--mLitPoles].Play(ANIM_SHOCK_OFF);
        Enter(eEletricHatchStates.Deactivating, SwitchingOff);
    }
}

/// <summary>Hears the clip of a pole.</summary>
public sealed class HatchShockAnimationBridge : Behaviour
{
    public event Action? Evt_PoleHasLit;

    public void PoleHasLit() => Evt_PoleHasLit?.Invoke();
}
