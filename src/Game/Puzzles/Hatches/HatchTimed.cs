using vorel.Corvane.Characters;

public enum eTimedHatchStates { Uninitialized, Opening, OpenedIdle, ActivatingIndicators, Closing, Closed }

/// <summary>Four lamps count down, then an iris shuts over the ring, and the hook flies past. A hook that comes in time opens it again.</summary>
public sealed class HatchTimed : CyclingHatch<eTimedHatchStates>
{
    private const string ANIM_DIAPH_OPEN = "DiaphragmOpen", ANIM_DIAPH_CLOSE = "DiaphragmClose";
    private const string ANIM_INDIC_ON = "IndicatorsToOn", ANIM_INDIC_OFF = "IndicatorsToOff";
    private const string PARAM_INDIC_ENABLE = "ToOnSpeed", PARAM_DIAPHRAGM_CLOSING_SPEED = "ClosingSpeed";
    private const float SPEED_DE_ACTIVATE_INDICATORS = -2;

    [Content("of the lamps")] private Animator _indicators = null!;
    [Content("of the iris")] private Animator _diaphragm = null!;

    // Seconds.
    private float Warning => _indicators.ClipLength(ANIM_INDIC_ON);
    private float Closing => _diaphragm.ClipLength(ANIM_DIAPH_CLOSE);
    private float Opening => MathF.Max(_diaphragm.ClipLength(ANIM_DIAPH_OPEN), _indicators.ClipLength(ANIM_INDIC_OFF));
    private float OpenedIdle => MathF.Max(0, DURATION_TOTAL_SAFE - Opening - Warning - Closing);

    protected override void OnActivate()
    {
        Rest();
        Elapsed = RandomSource.Range(0, OpenedIdle);
    }

    protected override void OnSleep()
    {
        Rest();
        base.OnSleep();
    }

    protected override void OnTimeIsUp()
    {
        switch (CurrentState)
        {
            case eTimedHatchStates.OpenedIdle:
                _indicators.SetNumber(PARAM_INDIC_ENABLE, 1);
                _indicators.Play(ANIM_INDIC_ON);
                Enter(eTimedHatchStates.ActivatingIndicators, Warning);
                break;
            case eTimedHatchStates.ActivatingIndicators:
                AudioManager.Play(AudioID.Puzzle_HatchTimed_Closing, Object.Position);
                _diaphragm.SetNumber(PARAM_DIAPHRAGM_CLOSING_SPEED, 1);
                _diaphragm.Play(ANIM_DIAPH_CLOSE);
                Enter(eTimedHatchStates.Closing, Closing);
                break;
            case eTimedHatchStates.Closing:
                SetAnchorResult(HatchAnchorStates.PassThrough);
                Enter(eTimedHatchStates.Closed, DURATION_CLOSED);
                break;
            case eTimedHatchStates.Closed:
                _indicators.Play(ANIM_INDIC_OFF);
                _diaphragm.Play(ANIM_DIAPH_OPEN);
                Open(Opening);
                break;
            default:
                Rest();
                break;
        }
    }

    protected override void InternalOnHatchUsed(Character character)
    {
        base.InternalOnHatchUsed(character);
        switch (CurrentState)
        {
            case eTimedHatchStates.ActivatingIndicators:
                _indicators.SetNumber(PARAM_INDIC_ENABLE, SPEED_DE_ACTIVATE_INDICATORS);
                Open(Elapsed / -SPEED_DE_ACTIVATE_INDICATORS);
                break;
            case eTimedHatchStates.Closing:
                _diaphragm.SetNumber(PARAM_DIAPHRAGM_CLOSING_SPEED, -1);
                _indicators.Play(ANIM_INDIC_OFF);
                Open(Opening);
                break;
            default:
                Elapsed = 0;
                break;
        }
    }

    private void Open(float seconds)
    {
        AudioManager.Play(AudioID.Puzzle_HatchTimed_Opening, Object.Position);
        SetAnchorResult(HatchAnchorStates.Pull);
        Enter(eTimedHatchStates.Opening, seconds);
    }

    private void Rest()
    {
        _diaphragm.Play("DiaphragmInitialOpenedState");
        _indicators.Play("IndicatorsOff");
        Enter(eTimedHatchStates.OpenedIdle, OpenedIdle);
    }
}
