using vorel.Corvane.Characters;
using vorel.Corvane.VelocityProviders;
using static AbstractAttackInfo;

/// <summary>The hero's dodge: for most of the way nothing can hurt, and what is rolled into is hit. An armour may replace it by a variant.</summary>
public class VudOverState_Rolling(Character character) : AbstractVudOverState_Buffering(character)
{
    private const int FRAME_TO_ADJUST_DIRECTION_1ST_TIME = 7, FRAME_TO_START_BUFFERING = 9, FRAME_TO_DEACTIVATE_ROLL_ATTACK = 35;

    private Type? mNextComboedAttackState;
    private Attack_Roll? mAttack;
    private float mAnimationLength;                              // seconds

    protected virtual string ROLL_ANIMATION_NAME => "Roll";
    /// <summary>Units eastwards.</summary>
    protected virtual float ROLLING_DISTANCE => 250;
    protected virtual int FRAME_TO_START_ROLLING => 0;
    protected virtual int FRAME_TO_BECOME_INVULNERABLE => 0;
    protected virtual int FRAME_TO_ADJUST_DIRECTION_2ND_TIME => 36;
    protected virtual int FRAME_TO_BECOME_VULNERABLE => 37;
    protected virtual bool PLAY_ROLL_PARTICLE => true;

    /// <summary>Units a second.</summary>
    protected float ROLL_CONSTANT_SPEED { get; private set; }
    protected float RangeMultiplier => 1 + mMainChar.BuffControllerMainCharacter.RollRangePercentage;

    public override bool IsPauseBlocked => true;
    protected override AudioID EnterSound => AudioID.VudOver_Roll;
    protected override eStateMachineMessage EndMessage => eStateMachineMessage.RollingAnimationFinished;
    /// <summary>Rolling doesn't end a combo.</summary>
    protected override Type? BufferedAttack => StillKnown(mNextComboedAttackState) ?? base.BufferedAttack;

    public override float GetAnimationSpeedMultiplier_Level1() => base.GetAnimationSpeedMultiplier_Level1() * (1 + mMainChar.BuffControllerMainCharacter.RollSpeedPercentage);

    /// <summary>Units eastwards, with buffs.</summary>
    protected float GetRealRollingDistance() => ROLLING_DISTANCE * RangeMultiplier;

    /// <summary>Seconds in which the whole distance is covered.</summary>
    protected virtual float GetRollLength() => mAnimationLength - ConvertFrameToSeconds(FRAME_TO_START_ROLLING);

    /// <summary>Its position is an offset from the hero, whom the attack follows.</summary>
    protected virtual AttackDataPack CreateAttackDatapack() =>
        new(new AttackInfo_MainCharWeapons(DazeTypes.Daze, Interactors.RollInteractor) { AttackInitialSize = 0.45f }, new(0, 0, -11.88f), default, mMainChar.Object, NewConstants.LayerNumbers.ROLL);

    protected override List<FrameStampedAction> GetFrameStampedActions()
    {
        List<FrameStampedAction> actions =
        [
            new(FRAME_TO_BECOME_VULNERABLE, () => SetInvulnerable(false)),
            new(FRAME_TO_ADJUST_DIRECTION_1ST_TIME, RollToCurrentlyPointedDirection),
            new(FRAME_TO_ADJUST_DIRECTION_2ND_TIME, RollToCurrentlyPointedDirection),
            new(FRAME_TO_START_BUFFERING, StartBuffering),
            new(FRAME_TO_DEACTIVATE_ROLL_ATTACK, RemoveAttack),
        ];
        if (FRAME_TO_START_ROLLING > 0) actions.Add(new(FRAME_TO_START_ROLLING, RollToCurrentlyPointedDirection));
        if (FRAME_TO_BECOME_INVULNERABLE > 0) actions.Add(new(FRAME_TO_BECOME_INVULNERABLE, () => SetInvulnerable(true)));
        return actions;
    }

    public override void OnStateActivated(AbstractCharacterStateDataPack? dataPack)
    {
        mAnimationLength = Animator.ClipLength(ROLL_ANIMATION_NAME) / GetAnimationSpeedMultiplier();
        ROLL_CONSTANT_SPEED = GetRealRollingDistance() / GetRollLength();
        base.OnStateActivated(dataPack);
        mNextComboedAttackState = (dataPack as StateDataPack_VudOver_ToRolling)?.ComboedNextAttackState;
        SetInvulnerable(FRAME_TO_BECOME_INVULNERABLE == 0);
        if (PLAY_ROLL_PARTICLE) ParticleRetriever.Emit(ParticleAlias.RollDust, mMainChar.Position);
        Animator.Play(ROLL_ANIMATION_NAME);
        mMainChar.CancelMoveToPosition();                        // of the blow that it breaks off
        if (FRAME_TO_START_ROLLING == 0) RollToCurrentlyPointedDirection();
        mAttack = AbstractAttack.Create<Attack_Roll>(CreateAttackDatapack());
    }

    /// <summary>What is left of the way goes where the stick points now.</summary>
    protected virtual void RollToCurrentlyPointedDirection()
    {
        float rolled = ROLL_CONSTANT_SPEED * MathF.Max(0, mElapsed - ConvertFrameToSeconds(FRAME_TO_START_ROLLING));
        Dash(GetRealRollingDistance() - rolled, ROLL_CONSTANT_SPEED);
    }

    /// <summary>One unit along the stick, as it looks on the screen.</summary>
    protected Vector3 Heading => mMainChar.LastWalkNormalizedDirection * mMainChar.LastWalkNormalizedDirection.GetDistortionScale();

    /// <summary>On mud the hero only slides on.</summary>
    protected void Dash(float distance, float speed)
    {
        if (IsOnMud) return;
        var from = mMainChar.Position;
        mMainChar.MoveToPosition(new FixedFollowerVelocityProvider(speed, from, from + Heading * MathF.Max(0, distance)), null, enforceDirection: false, applyDistortionInVelocity: true);
        mMainChar.RefreshCurrentLookingDirection(Heading);
    }

    public override void StateUpdate()
    {
        base.StateUpdate();
        if (mElapsed >= mAnimationLength) Send(eStateMachineMessage.RollingAnimationFinished);
    }

    public override void OnStateDeactivated()
    {
        mMainChar.CancelMoveToPosition();
        RemoveAttack();
        SetInvulnerable(false);
    }

    private void RemoveAttack()
    {
        mAttack.Alive()?.RemoveIfOwnedBy(mMainChar.Object);
        mAttack = null;
    }

    private void SetInvulnerable(bool value) => mMainChar.SetInvulnerabilityValue(CharacterDamageInvulnerabilitySources.Roll, value);
}

// ---- heavy and spiked armours

public sealed class VudOverState_Rolling_Fat(Character character) : VudOverState_Rolling(character)
{
    protected override string ROLL_ANIMATION_NAME => "Roll_Fat";
    protected override float ROLLING_DISTANCE => 225;
    protected override int FRAME_TO_START_ROLLING => 6;
    protected override int FRAME_TO_BECOME_INVULNERABLE => 5;
}

/// <summary>Hurts and cuts like a weapon, as strongly as the one in hand when the roll begins.</summary>
public class VudOverState_Rolling_SpikedArmor(Character character) : VudOverState_Rolling(character)
{
    protected override AttackDataPack CreateAttackDatapack()
    {
        var spikes = new AttackInfo_MainCharWeapons(DazeTypes.Daze, Interactors.CutBushInteractor, Interactors.CutPropInteractor, Interactors.PropInteractor, Interactors.RollInteractor)
        {
            BaseDamage = 40,
            AttackInitialSize = 0.55f,
            TierType = InventoryManager.SelectedWeapon?.TierType ?? typeof(Tier1),
        };
        return new(spikes, new(0, 0, 10), default, mMainChar.Object, NewConstants.LayerNumbers.PLAYER_ATTACK);
    }
}

public sealed class VudOverState_Rolling_SpikedArmor_Fat(Character character) : VudOverState_Rolling_SpikedArmor(character)
{
    protected override string ROLL_ANIMATION_NAME => "Roll_Fat";
    protected override float ROLLING_DISTANCE => 225;
    protected override int FRAME_TO_START_ROLLING => 6;
    protected override int FRAME_TO_BECOME_INVULNERABLE => 5;
}

// ---- rolls that vanish

/// <summary>A few steps, a quick jump between two puffs of smoke, and a few steps more.</summary>
public abstract class AbstractVudOverState_Rolling_Teleporting(Character character) : VudOverState_Rolling(character)
{
    private const int FRAMECOUNT_TEMPLATE = 42;                  // of a plain roll, whose pace the steps keep
    private const float SMOKE_AHEAD = 35;                        // units

    // Units.
    protected virtual float TRANSLATION_START => 49.98f;
    protected virtual float TRANSLATION_TELEPORT => 192.78f;
    protected virtual float TRANSLATION_END => 57.12f;

    protected virtual int FRAMECOUNT_REAL => 32;
    protected virtual int FRAME_TO_START_TELEPORT => 7;
    protected virtual int FRAME_TO_STOP_TELEPORT => 24;

    protected override float ROLLING_DISTANCE => TRANSLATION_START + TRANSLATION_TELEPORT + TRANSLATION_END;
    protected override int FRAME_TO_ADJUST_DIRECTION_2ND_TIME => FRAMECOUNT_REAL - 6;
    protected override int FRAME_TO_BECOME_VULNERABLE => FRAMECOUNT_REAL - 3;
    protected override bool PLAY_ROLL_PARTICLE => false;
    protected override float GetRollLength() => ConvertFrameToSeconds(FRAMECOUNT_TEMPLATE);

    private float TeleportSpeed => TRANSLATION_TELEPORT * RangeMultiplier / ConvertFrameToSeconds(FRAME_TO_STOP_TELEPORT - FRAME_TO_START_TELEPORT);

    protected override List<FrameStampedAction> GetFrameStampedActions() =>
        [.. base.GetFrameStampedActions(), new(FRAME_TO_START_TELEPORT, Vanish), new(FRAME_TO_STOP_TELEPORT, Appear)];

    private void Vanish()
    {
        Dash(TRANSLATION_TELEPORT, TeleportSpeed);
        Puff();
        ShowShadow(false);
    }

    private void Appear()
    {
        RollToCurrentlyPointedDirection();
        Puff();
        ShowShadow(true);
    }

    protected override void RollToCurrentlyPointedDirection()
    {
        float frame = GetCurrentFrame() + 1, start = FRAME_TO_START_TELEPORT, stop = FRAME_TO_STOP_TELEPORT;
        if (frame <= start) Dash(frame < start ? TRANSLATION_START * RangeMultiplier : 0, ROLL_CONSTANT_SPEED);
        else if (frame < stop) Dash(TRANSLATION_TELEPORT * RangeMultiplier * (stop - frame) / (stop - start), TeleportSpeed);
        else Dash(TRANSLATION_END * RangeMultiplier * (FRAMECOUNT_REAL - frame) / (FRAMECOUNT_REAL - stop), ROLL_CONSTANT_SPEED);
    }

    public override void OnStateDeactivated()
    {
        base.OnStateDeactivated();
        ShowShadow(true);
    }

    private void Puff() => ParticleRetriever.Emit(ParticleAlias.NinjaRollSmoke, mMainChar.Position + Heading * SMOKE_AHEAD);

    private void ShowShadow(bool isShown) => mMainChar.ShadowSpriteRenderer.Object.Active = isShown;
}

public class VudOverState_Rolling_Ninja(Character character) : AbstractVudOverState_Rolling_Teleporting(character)
{
    protected override string ROLL_ANIMATION_NAME => "Roll_Ninja";
}

public sealed class VudOverState_Rolling_Ninja_Grumbold(Character character) : VudOverState_Rolling_Ninja(character)
{
    protected override string ROLL_ANIMATION_NAME => "Roll_Ninja_Grumbold";
    protected override float TRANSLATION_START => 59.262f;
    protected override float TRANSLATION_TELEPORT => 130.4262f;
    protected override float TRANSLATION_END => 59.262f;
    protected override int FRAMECOUNT_REAL => 37;
    protected override int FRAME_TO_START_TELEPORT => 10;
    protected override int FRAME_TO_STOP_TELEPORT => 27;
    protected override int FRAME_TO_BECOME_INVULNERABLE => 3;
    protected override int FRAME_TO_BECOME_VULNERABLE => FRAMECOUNT_REAL - 5;
}

public sealed class VudOverState_Rolling_Wizard(Character character) : AbstractVudOverState_Rolling_Teleporting(character)
{
    protected override string ROLL_ANIMATION_NAME => "Roll_Wizard";
}
