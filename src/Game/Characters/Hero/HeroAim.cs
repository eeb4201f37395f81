namespace vorel.Corvane.Characters;

/// <summary>
/// Where the hero looks with mouse and keyboard, and so where he strikes and casts. Usually he follows the mouse. For a player who strikes with
/// keys, he looks where he walks as soon as the mouse rests. An enemy whom the hook has brought he keeps in sight, until the player points elsewhere.
/// Each blow then has a last chance to turn to somebody whom it would miss.
/// </summary>
public sealed class HeroAim(MainCharacter hero)
{
    private const float CATCH_IS_NEAR = 320;                                   // units
    private const float POINTS_CLOSE_BY = 200;                                 // units
    private const float MOUSE_RESTS_WITHIN = 30;                               // canvas units
    private const double MOUSE_RESTS_AFTER = 0.3;                              // seconds
    private const double COMBO_PAUSE = 0.4;                                    // seconds
    private const double SLANT_LASTS = 0.1;                                    // seconds
    private const double STEERING_LASTS = 0.4;                                 // seconds

    private readonly BlowTargets mTargets = new(hero);
    private double mMouseUsedAt, mSteeredAt, mSlantedAt, mStruckAt;
    private (float Angle, double At) mAskedWhileFishing = (0, double.MinValue);        // he couldn't turn yet, but the next cast goes there
    private (Character? Enemy, Vector2 Pointer) mCatch;
    private (float? Angle, Vector2 Pointer) mBlow;                             // the last one, until the mouse or he himself moves on

    /// <summary>False: the mouse rests, and he looks where he walks.</summary>
    public bool FollowsMouse { get; private set; } = LastInputOrigin.Instance.AimsWithPointer && !LastInputOrigin.Instance.HasStruckWithKeys;

    // ---- walking

    /// <summary>The player holds a direction, whether the hero can turn now or not.</summary>
    public void Steer(Vector2 stick)
    {
        mSteeredAt = Clock.Now;
        if (hero.FishingRod.IsFishing) mAskedWhileFishing = (MathF.Atan2(stick.Y, stick.X), Clock.Now);
    }

    /// <summary>Two fingers never leave their keys at once: for a moment he keeps the slanting look that the first one would end.</summary>
    public void LookAlong(Vector2 stick)
    {
        mAskedWhileFishing.At = double.MinValue;
        if (stick.X != 0 && stick.Y != 0) mSlantedAt = Clock.Now;
        else if (Clock.Now - mSlantedAt < SLANT_LASTS && Vector3.Dot(hero.LookingAngleInRadians.Build3DDirection(), new(stick.X, 0, stick.Y)) > 0) return;
        hero.LookingAngleInRadians = MathF.Atan2(stick.Y, stick.X);
    }

    // ---- frame by frame

    /// <summary>
    /// He always looks where a blow with a key would go. A player who knows those keys wants that where he walks, once the mouse rests;
    /// for everybody else he keeps an eye on the pointer, and runs backwards.
    /// </summary>
    public void Look()
    {
        if (hero.World.Input.IsPointerUsed) (FollowsMouse, mMouseUsedAt) = (true, Clock.Now);
        else if (LastInputOrigin.Instance.HasStruckWithKeys && hero.HasMovementInput && !IsStriking && Clock.Now - mMouseUsedAt > MOUSE_RESTS_AFTER) FollowsMouse = false;
        if (HasMovedFrom(mCatch.Pointer) || !FollowsMouse && hero.HasMovementInput) mCatch = default;
        if (HasMovedFrom(mBlow.Pointer) || hero.HasMovementInput || hero.FishingRod.IsAiming) mBlow = default;
        if (hero.StateMachine.CurrentState is AbstractVudOverState_Attacking || ControllerManager.TestCommand(Commands.ATTACK_COMMAND)) mStruckAt = Clock.Now;
        bool isInCombo = mBlow.Angle is not null && Clock.Now - mStruckAt < COMBO_PAUSE;
        if (LooksAtCatch) LookAt(mCatch.Enemy!);
        else if (FollowsMouse && !isInCombo && GroundAtPointer is { } ground) hero.LookingAngleInRadians = hero.FishingRod.AngleToPointer(ground);
    }

    /// <summary>A cast begins, maybe with a click that is over in the next frame.</summary>
    public void LookForCast()
    {
        Look();
        if (!FollowsMouse && Clock.Now - mAskedWhileFishing.At < STEERING_LASTS) hero.LookingAngleInRadians = mAskedWhileFishing.Angle;
    }

    private bool IsStriking => hero.StateMachine.CurrentState is not VudOverState_Idle || ControllerManager.TestCommandDown(Commands.ATTACK_COMMAND);

    private bool HasMovedFrom(Vector2 pointer) => Vector2.Distance(hero.World.Input.Pointer, pointer) > MOUSE_RESTS_WITHIN;

    private Vector3? GroundAtPointer => GameCamera.Instance.Alive()?.ScreenToWorldPoint(hero.World.Input.Pointer);

    private void LookAt(Component target) => hero.LookingAngleInRadians = hero.Position.AngleBetweenInRadians(target.Object.Position);

    // ---- whom the hook has brought

    /// <summary>The hook has brought something to him, or him to it.</summary>
    public void LookAtCatch(Component caught)
    {
        LookAt(caught);
        mCatch = (caught as Character, hero.World.Input.Pointer);
    }

    /// <summary>A caught enemy lands beside him, or he beside it. The mouse still points at where it was, and the next blows would go there, until the player moves it.</summary>
    private bool LooksAtCatch => !hero.FishingRod.IsAiming && mCatch.Enemy.Alive() is { IsDead: false } enemy && Vector3.Distance(hero.Position, enemy.Position) < CATCH_IS_NEAR;

    // ---- blows

    /// <summary>The last moment at which a blow can still be aimed.</summary>
    /// <param name="elapsed">Seconds since it began.</param>
    public void AimBlow(AttackInfo_MainCharWeapons blow, float elapsed)
    {
        if (LastInputOrigin.Instance.LastInput != LastInputOrigin.eInputOrigin.Mouse) return;
        if (FollowsMouse) AimWithMouse(blow);
        else if (!blow.IsSpecial && mTargets.FindFoe(hero.LookingAngleInRadians, Clock.Now - elapsed - mSteeredAt < STEERING_LASTS, blow) is { } foe) LookAt(foe);
    }

    /// <summary>
    /// A blow goes to what the mouse points at. But each one is a step forward, and may take him past a resting mouse: then the same combo goes on,
    /// a later blow goes to the mouse, and both turn to the other side if only there is somebody to strike.
    /// </summary>
    private void AimWithMouse(AttackInfo_MainCharWeapons blow)
    {
        if (GroundAtPointer is not { } ground) return;
        float angle = hero.LookingAngleInRadians;
        bool isSameCombo = angle == mBlow.Angle;
        var pointedAt = LooksAtCatch ? null : mTargets.FindPointedAt(ground, angle, blow);
        var place = pointedAt ?? ground;
        float toMouse = hero.Position.AngleBetweenInRadians(place);
        bool isCloseBy = (place - hero.Position).RemoveY().Length() < POINTS_CLOSE_BY;
        if (pointedAt is not null && !isSameCombo) angle = toMouse;
        else if (isCloseBy)
        {
            float other = isSameCombo ? toMouse : mBlow.Angle ?? angle;
            if (!mTargets.StrikesFoe(angle, blow) && mTargets.StrikesFoe(other, blow)) angle = other;
        }
        hero.LookingAngleInRadians = angle;
        if (isCloseBy) mBlow = (angle, mBlow.Angle is null ? hero.World.Input.Pointer : mBlow.Pointer);
    }
}
