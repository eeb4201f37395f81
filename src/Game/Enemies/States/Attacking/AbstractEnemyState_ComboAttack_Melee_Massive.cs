using vorel.Corvane.Characters;

/// <summary>One blow of a combo.</summary>
/// <param name="translation">Of its lunge; units.</param>
/// <param name="attackInfo">Holds from this blow on, as it is; null keeps the one before.</param>
public sealed class MovementAndAttackFramePair(int movementFrame, int attackFrame, int translation, AttackInfo_Enemy? attackInfo = null)
{
    public int MovementFrame { get; set; } = movementFrame;
    public int AttackFrame { get; set; } = attackFrame;
    public int Translation { get; set; } = translation;
    public AttackInfo_Enemy? AttackInfo { get; set; } = attackInfo;
}

/// <summary>Several blows in one clip, each with its own aim and lunge.</summary>
public abstract class AbstractEnemyState_ComboAttack_Melee_Massive(Character character) : AbstractEnemyState_Attacking_Melee_Massive<Attack_Slash>(character)
{
    private const int LUNGE_FRAMES = 10, LEAST_FRAMES_FROM_BLOW_TO_AIM = 10;

    private int mCurrentTranslation;

    protected abstract List<MovementAndAttackFramePair> GetMovementAndAttackFramesList();

    public override int MaxRange => 250;                         // units
    protected override AudioID GetAudioID_WeaponSwoosh => AudioID.Attack_Slash_Enemy_Melee_Heavy;
    protected override int GetCreateAttackFrame() => GetMovementAndAttackFramesList()[0].AttackFrame;

    protected override MovementData CreateMovementData() =>
        new(this, GetMovementAndAttackFramesList()[0].MovementFrame, LUNGE_FRAMES, mCurrentTranslation, downscaleTranslationIfCloserThanAttackRange: true);

    protected override List<FrameStampedAction> GetFrameStampedActions()
    {
        List<FrameStampedAction> actions = [];
        int previousBlow = 0;
        foreach (var step in GetMovementAndAttackFramesList())
        {
            int aimFrame = Math.Max(previousBlow + LEAST_FRAMES_FROM_BLOW_TO_AIM, step.AttackFrame - FRAMES_BEFORE_ATTACK_TO_DETERMINE_DIRECTION);
            actions.Add(new(aimFrame, () => SetAttackDirection(step.Translation)));
            actions.Add(new(step.MovementFrame, StartMovement));
            actions.Add(new(step.MovementFrame, () => PlayAudio(GetAudioID_WeaponSwoosh)));
            actions.Add(new(step.AttackFrame, () => Strike(step)));
            previousBlow = step.AttackFrame;
        }
        return actions;
    }

    protected void SetAttackDirection(int translation)
    {
        mCurrentTranslation = translation;
        RefreshMovementData();
        DetermineAttackDirection();
        DetermineMovementDirection();
    }

    private void Strike(MovementAndAttackFramePair step)
    {
        mAttackInfo = step.AttackInfo ?? mAttackInfo;
        CreateAttack();
    }
}
