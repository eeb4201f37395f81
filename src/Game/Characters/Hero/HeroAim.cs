using vorel.Corvane.Weapons;

namespace vorel.Corvane.Characters;

/// <summary>
/// Where the hero looks, and so where he strikes and casts. He looks where a blow would go. Two lists of rules say where that is, and
/// the first that applies wins: one with the mouse and keys in each frame, the other for each blow, in the last moment in which it can be turned.
/// </summary>
public sealed class HeroAim
{
    private const float CATCH_IS_NEAR = 320;                                   // units
    private const double CATCH_IS_FRESH = 1.2, CATCH_IS_MEANT = 2;             // seconds; the latter if nobody else would be struck
    private const float POINTS_CLOSE_BY = 200;                                 // units
    private const float MOUSE_RESTS_WITHIN = 30;                               // canvas units: clicks shift it
    private const float SAME_WAY = 0.9f;                                       // cosine
    private const float MOUSE_MOVES_FROM = 5, MOUSE_IS_TAKEN_UP_FROM = 12;     // canvas units: tables shake, and clicks more so
    private const double CLICK_LASTS = 0.25;                                   // seconds; who holds the button sees where he aims
    private const double MOUSE_RESTS_AFTER = 0.3, MOUSE_IS_FORGOTTEN_AFTER = 1;            // seconds
    private const double MOUSE_JUST_MOVED = 0.5;                               // seconds
    private const double COMBO_PAUSE = 0.8;                                    // seconds
    private const double ENEMY_IS_KEPT = 1.6;                                  // seconds after a blow
    private const double SLANT_LASTS = 0.1;                                    // seconds
    private const float HALF_ASIDE = MathF.PI / 4;                             // the auto-aim looks further
    private const float ONE_STEP = 80;                                         // units
    private const float BEFORE_HIM = 0.7f, JUST_BEHIND_SHOULDER = -0.2f;       // cosines of the angle that a blow turns
    private const double STEERING_LASTS = 0.4;                                 // seconds
    private const double LETS_GO_WITHIN = 0.05;                                // seconds: nobody presses and lets go in the same moment

    private readonly MainCharacter mHero;
    private readonly BlowTargets mTargets;
    private readonly Func<float?>[] mLooks;
    private readonly (string Name, BlowRule Rule)[] mBlows;

    // What the player has done last, and what has come of it.
    private double mMouseUsedAt, mSlantedAt;
    private (float Angle, double At, bool IsForCast) mSteered = (0, double.MinValue, false);
    private (Character? Enemy, Vector2 Pointer) mCatch;
    private (Character? Enemy, float? Stick, double At) mLanded;               // what the stick said then; radians
    private (float Angle, Vector2 Pointer, double Until)? mCombo;              // past a resting mouse
    private (Vector2 To, double At) mMouseMoved;
    private (float Angle, double At, AbstractEnemy? Enemy) mStruck = (0, double.MinValue, null);
    private double mThrownAt = double.MinValue;
    private bool mIsMouseForgotten;
    private (float Angle, double Until)? mPastMouse;                           // where a click throws instead, until the mouse moves

    /// <returns>Radians on the ground; null if the rule doesn't apply.</returns>
    private delegate float? BlowRule(in Blow blow);

    /// <param name="Ahead">Where he looks; radians.</param>
    /// <param name="IsSteered">The player says where: he held a direction as he asked for the blow, or later; with a mouse, that was the last that he moved.</param>
    /// <param name="Shown">Where it would strike what the mouse points at.</param>
    /// <param name="Mouse">The same, or else the ground at the mouse; null for a player who uses keys or fingers.</param>
    private readonly record struct Blow(AttackInfo_MainCharWeapons Info, float Ahead, bool IsSteered, Vector3? Shown = null, Vector3? Mouse = null);

    public HeroAim(MainCharacter hero)
    {
        (mHero, mTargets) = (hero, new(hero));
        mLooks = [AtCatch, AlongCombo, PastMouse, AtMouse];                    // else where he has walked
        mBlows =
        [
            (nameof(AtWhatMouseShows), AtWhatMouseShows), (nameof(AtWhatHasLanded), AtWhatHasLanded), (nameof(AheadAtTarget), AheadAtTarget),
            (nameof(AtEnemyBeforeHim), AtEnemyBeforeHim), (nameof(AtThingAtFeet), AtThingAtFeet), (nameof(AtWhatHasLandedBesideMouse), AtWhatHasLandedBesideMouse),
            (nameof(AtEnemyBesideHim), AtEnemyBesideHim), (nameof(AtEnemyInReach), AtEnemyInReach), (nameof(BackAtWhatMouseShows), BackAtWhatMouseShows),
            (nameof(AtWhatHeIsSeenToFace), AtWhatHeIsSeenToFace),
        ];
    }

    /// <summary>False: the mouse rests, and he looks where he walks.</summary>
    public bool FollowsMouse { get; private set; } = LastInputOrigin.Instance.AimsWithPointer && !LastInputOrigin.Instance.HasStruckWithKeys;

    /// <summary>The rule that the last blow followed; null if it just went ahead.</summary>
    public string? LastBlow { get; private set; }

    /// <summary>The last blow reaches somebody or something, as far as one can say beforehand, or goes towards him.</summary>
    public bool StrikesAnything { get; private set; }

    // ---- walking

    /// <summary>The player holds a direction, whether the hero can turn now or not. While the hook is out he can't, but the next cast goes there.</summary>
    public void Steer(Vector2 stick) => mSteered = (MathF.Atan2(stick.Y, stick.X), Clock.Now, mHero.FishingRod.IsFishing);

    /// <summary>Two fingers never leave their keys at once: for a moment he keeps the slanting look that the first one would end.</summary>
    public void LookAlong(Vector2 stick)
    {
        mSteered.IsForCast = false;
        if (stick.X != 0 && stick.Y != 0) mSlantedAt = Clock.Now;
        else if (Clock.Now - mSlantedAt < SLANT_LASTS && Vector3.Dot(mHero.LookingAngleInRadians.Build3DDirection(), new(stick.X, 0, stick.Y)) > 0) return;
        mHero.LookingAngleInRadians = MathF.Atan2(stick.Y, stick.X);
    }

    // ---- where he looks with mouse and keys

    public void Look()
    {
        NoteInput();
        foreach (var rule in mLooks)
        {
            if (rule() is not { } angle) continue;
            mHero.LookingAngleInRadians = angle;
            return;
        }
    }

    /// <summary>A cast begins, maybe with a click that is over in the next frame.</summary>
    /// <param name="isClicked">With the mouse, not with a key.</param>
    public void LookForCast(bool isClicked)
    {
        if (mIsMouseForgotten && !isClicked) FollowsMouse = false;
        mPastMouse = null;
        Look();
        var sweep = mHero.FishingRod.Sweep;
        bool isAtSomething = Fight.IsHeroHunted && !sweep.IsStuck ? sweep.IsFoePointedAt : sweep.PointedAt;
        if (!FollowsMouse) LookAtTarget(mHero.LookingAngleInRadians);
        else if (HasWalkedOn(MOUSE_JUST_MOVED) && !isAtSomething) LookPastMouse();
    }

    /// <summary>
    /// Whoever has walked on means what lies ahead, in a fight the enemy. The place where he has left his mouse he only means if something to catch is there.
    /// </summary>
    private void LookPastMouse()
    {
        var (sweep, renderer) = (mHero.FishingRod.Sweep, mHero.FishingRod.HookAimRenderer);
        bool isOfUse = FindCatch(mHero.LookingAngleInRadians).Alive() is { } found && (HookSweep.IsFoe(found) || found == sweep.Wanted || sweep.IsNextToPointer(found.Object.Position));
        if (isOfUse && !mHero.HasMovementInput) return;
        sweep.ForgetPointer();
        LookAtTarget(Ahead);
        if (isOfUse && !HookSweep.IsFoe(renderer.Highlighted)) Look();
        else mPastMouse = (mHero.LookingAngleInRadians, Clock.Now + CLICK_LASTS);
    }

    /// <summary>
    /// Whoever throws without saying where means what lies ahead, or else the nearest enemy whom the hook would catch, or else one who fends it off, or
    /// something half beside him. Whoever is stuck means the way out.
    /// </summary>
    public void LookAtTarget(float ahead)
    {
        if (mSteered.IsForCast && Clock.Now - mSteered.At < STEERING_LASTS) ahead = mSteered.Angle;
        bool isStuck = mHero.FishingRod.Sweep.IsStuck;
        if (FindCatch(ahead).Alive() is { } caught && (!isStuck || HookSweep.IsAnchor(caught)) || mHero.HasMovementInput) return;
        if (isStuck && LookAtWayOut()) return;
        var (nearest, atEnemy) = (float.MaxValue, (float?)null);
        foreach (var enemy in ActiveEnemiesManager.VisibleEnemies)
        {
            if (enemy.AvoidsHook && !enemy.IsWorthABlow) continue;             // an illusion that has been shown up, or the like
            var (distance, angle) = (Vector3.Distance(mHero.Position, enemy.Position), AngleTo(enemy.Position));
            if (distance < nearest && FindCatch(angle).Alive()?.FindAbove<AbstractEnemy>() == enemy) (nearest, atEnemy) = (distance, angle);
        }
        if ((atEnemy ?? AngleToWhoFendsOff(ahead)) is { } found)
        {
            FindCatch(found);
            return;
        }
        float side = mHero.SeenAhead.X * MathF.Sin(ahead) > 0 ? -HALF_ASIDE : HALF_ASIDE;                // first to where he is seen to look
        if (!FindCatch(ahead + side) && !FindCatch(ahead - side)) FindCatch(ahead);
    }

    /// <summary>At the nearest anchor that the hook would catch.</summary>
    private bool LookAtWayOut()
    {
        var (nearest, atAnchor) = (float.MaxValue, (float?)null);
        foreach (var sought in Sought.Active)
        {
            if (!HookSweep.IsAnchor(sought)) continue;
            var (distance, angle) = (Vector3.Distance(mHero.Position, sought.Object.Position), AngleTo(sought.Object.Position));
            if (distance < nearest && FindCatch(angle).Alive() is { } found && HookSweep.IsAnchor(found)) (nearest, atAnchor) = (distance, angle);
        }
        if (atAnchor is { } way) FindCatch(way);
        return atAnchor is not null;
    }

    /// <summary>Null if a wall is in between.</summary>
    private float? AngleToWhoFendsOff(float ahead)
    {
        if (mTargets.FindNearest(ahead, mHero.FishingRod.HookDistance) is not { } enemy) return null;
        float angle = AngleTo(enemy.Position);
        FindCatch(angle);
        var stop = mHero.FishingRod.HookAimRenderer.Stop;
        return stop.PassesFoe || stop.Collider.Alive()?.FindAbove<AbstractEnemy>() == enemy ? angle : null;
    }

    /// <summary>He looks there.</summary>
    /// <returns>What the hook would catch.</returns>
    private HookHighlighter? FindCatch(float angle)
    {
        mHero.LookingAngleInRadians = angle;
        mHero.FishingRod.UpdateAim();
        return mHero.FishingRod.HookAimRenderer.Highlighted;
    }

    public void NoteThrow() => mThrownAt = Clock.Now;

    /// <summary>The hook has brought something to him, or him to it.</summary>
    public void LookAtCatch(Component caught)
    {
        mHero.LookingAngleInRadians = AngleTo(caught.Object.Position);
        mCatch = (caught as Character, mHero.World.Input.Pointer);
        mLanded = (mCatch.Enemy, HeldStick, Clock.Now);
    }

    /// <summary>Where he has last walked or struck, whatever he looks at.</summary>
    private float Ahead => mStruck.At > mSteered.At ? mStruck.Angle : mSteered.Angle;

    /// <summary>Where a roll goes without a direction: as he is seen to look, unless the player has just let go of one.</summary>
    public Vector3 WayWithoutStick => (mSteered.At > mStruck.At && Clock.Now - mSteered.At < STEERING_LASTS ? mSteered.Angle : mHero.LookingAngleInRadians).Build3DDirection();

    private float? HeldStick => mHero.HasMovementInput ? mSteered.Angle : null;

    /// <summary>Keeps only what the player hasn't overruled since.</summary>
    private void NoteInput()
    {
        bool walks = mHero.HasMovementInput;
        if (mHero.World.Input.IsPointerUsed) (FollowsMouse, mMouseUsedAt) = (true, Clock.Now);
        else if (LastInputOrigin.Instance.HasStruckWithKeys && walks && !IsBusy && Clock.Now - mMouseUsedAt > MOUSE_RESTS_AFTER) FollowsMouse = false;
        NoteForgottenMouse();
        if (HasMovedFrom(mCatch.Pointer) || !FollowsMouse && walks) mCatch = default;
        if (mCombo is not { } combo) return;
        if (HasMovedFrom(combo.Pointer) || walks || mHero.FishingRod.IsAiming || Clock.Now > combo.Until) mCombo = null;
        else if (mHero.StateMachine.CurrentState is AbstractVudOverState_Attacking || ControllerManager.TestCommand(Commands.ATTACK_COMMAND))
            mCombo = combo with { Until = Clock.Now + COMBO_PAUSE };
    }

    /// <summary>Not in the middle of a blow. From then on he looks where he has walked, also if he stands already.</summary>
    private void NoteForgottenMouse()
    {
        bool wasForgotten = mIsMouseForgotten;
        mIsMouseForgotten = (wasForgotten || !IsBusy) && IsMouseLeftAlone;
        if (mIsMouseForgotten && !wasForgotten && FollowsMouse) mHero.LookingAngleInRadians = Ahead;
    }

    /// <param name="isMeant">Where it lies after a menu, the player hasn't chosen.</param>
    public void NoteMouse(bool isMeant)
    {
        var pointer = mHero.World.Input.Pointer;
        if (!isMeant) mMouseMoved.To = pointer;
        else if (Vector2.Distance(pointer, mMouseMoved.To) > (HasWalkedOn(MOUSE_JUST_MOVED) ? MOUSE_IS_TAKEN_UP_FROM : MOUSE_MOVES_FROM)) (mMouseMoved, mPastMouse) = ((pointer, Clock.Now), null);
    }

    /// <summary>Whoever has left it where it lay, and has walked, struck or thrown since, doesn't mean the air there.</summary>
    private bool HasSpokenWithMouse(double askedAt) => askedAt - mMouseMoved.At < MOUSE_JUST_MOVED || mMouseMoved.At > Math.Max(mThrownAt, Math.Max(mStruck.At, mSteered.At));

    /// <summary>The player has walked on since, and it points at nobody who hunts him: the hero looks where he walks.</summary>
    private bool IsMouseLeftAlone => HasWalkedOn(MOUSE_IS_FORGOTTEN_AFTER) && !(GroundAtPointer is { } ground && mTargets.IsHunterTowards(ground));

    /// <summary>Since he has last moved the mouse, which is longer ago than so many seconds.</summary>
    private bool HasWalkedOn(double after) => mSteered.At > mMouseMoved.At && Clock.Now - mMouseMoved.At > after;

    private bool IsBusy => mHero.StateMachine.CurrentState is not VudOverState_Idle || ControllerManager.TestCommandDown(Commands.ATTACK_COMMAND);

    private bool HasMovedFrom(Vector2 pointer) => !IsMouseAtRest(mHero.World.Input.Pointer, pointer);

    public static bool IsMouseAtRest(Vector2 now, Vector2 before) => Vector2.Distance(now, before) <= MOUSE_RESTS_WITHIN;

    private Vector3? GroundAtPointer => GameCamera.Instance.Alive()?.ScreenToWorldPoint(mHero.World.Input.Pointer);

    private float AngleTo(Vector3 place) => mHero.Position.AngleBetweenInRadians(place);

    /// <summary>A caught enemy lands beside him, or he beside it. The mouse still points at where it was, and the next blows would go there, until the player moves it.</summary>
    private float? AtCatch() => mHero.FishingRod.IsAiming ? null : AngleToCaught(mCatch.Enemy);

    private float? AngleToCaught(Character? caught) =>
        caught.Alive() is { IsDead: false } enemy && Vector3.Distance(mHero.Position, enemy.Position) < CATCH_IS_NEAR ? AngleTo(enemy.Position) : null;

    /// <summary>Each blow that strikes somebody is a step forward, and may take him past a resting mouse: the same combo goes on.</summary>
    private float? AlongCombo() => mCombo is not null ? mHero.LookingAngleInRadians : null;

    private float? PastMouse() => mHero.FishingRod.IsAiming && mPastMouse is var (angle, until) && Clock.Now < until ? angle : null;

    /// <summary>
    /// A player who knows the keys for blows wants them where he walks, once the mouse rests. For everybody else he keeps an eye on the pointer, and may run
    /// backwards, until the mouse is forgotten.
    /// </summary>
    private float? AtMouse() => FollowsMouse && (!mIsMouseForgotten || mHero.FishingRod.IsAiming) && GroundAtPointer is { } ground ? mHero.FishingRod.AngleToPointer(ground) : null;

    // ---- where a blow goes

    /// <summary>Right before him is something that a blow is of use for, but no foe.</summary>
    public bool HasThingAtFeet(Vector3 way) => mTargets.StrikesThingAtFeet(MathF.Atan2(way.Z, way.X));

    /// <summary>The last moment at which a blow can still be turned.</summary>
    /// <param name="askedAt">When the player pressed, maybe during the blow before.</param>
    public void AimBlow(AttackInfo_MainCharWeapons info, double askedAt)
    {
        LastBlow = null;
        var blow = Examine(info, askedAt);
        foreach (var (name, rule) in mBlows)
        {
            if (rule(blow) is not { } angle) continue;
            (mHero.LookingAngleInRadians, LastBlow) = (angle, name);
            break;
        }
        StrikesAnything = LastBlow == nameof(AtEnemyInReach) || mTargets.Strikes(mHero.LookingAngleInRadians, info);
        if (IsCloseToMouse(blow) || blow is { Mouse: not null, IsSteered: false }) mCombo = (mHero.LookingAngleInRadians, mCombo?.Pointer ?? mHero.World.Input.Pointer, Clock.Now + COMBO_PAUSE);
        mStruck = (mHero.LookingAngleInRadians, Clock.Now, mTargets.FindBeside(mHero.LookingAngleInRadians, BEFORE_HIM, mTargets.ReachOf(info) + ONE_STEP));
    }

    private Blow Examine(AttackInfo_MainCharWeapons info, double askedAt)
    {
        // One that was let go just before counts only if it leads to somebody: who runs past an enemy and strikes means that one, not the vase ahead.
        bool isSteered = mSteered.At >= askedAt || mSteered.At > askedAt - LETS_GO_WITHIN && mTargets.Strikes(mSteered.Angle, info);
        var blow = new Blow(info, mHero.LookingAngleInRadians, isSteered);
        if (LastInputOrigin.Instance.LastInput != LastInputOrigin.eInputOrigin.Mouse || !FollowsMouse || GroundAtPointer is not { } ground) return blow;
        var shown = AtCatch() is null ? mTargets.FindPointedAt(ground, blow.Ahead, info) : null;
        if (shown is null && blow.IsSteered && HasWalkedOn(MOUSE_JUST_MOVED) && mTargets.Strikes(mSteered.Angle, info, onlyFoes: true)) return blow with { Ahead = mSteered.Angle };
        return blow with { IsSteered = HasSpokenWithMouse(askedAt), Shown = shown, Mouse = shown ?? ground };
    }

    private bool IsCloseToMouse(in Blow blow) => blow.Mouse is { } mouse && (mouse - mHero.Position).RemoveY().Length() < POINTS_CLOSE_BY;

    private bool IsSent(in Blow blow) => blow.IsSteered || blow.Mouse is not null && !mIsMouseForgotten;

    private bool GoesOnWithCombo(in Blow blow) => blow.Ahead == mCombo?.Angle;

    /// <summary>Also at a head, which is seen far north of whom it belongs to. A bush only counts for a mouse that the player has just moved there.</summary>
    private float? AtWhatMouseShows(in Blow blow) =>
        blow.Shown is { } shown && !GoesOnWithCombo(blow) && (blow.IsSteered || mTargets.Strikes(AngleTo(shown), blow.Info, onlyFoes: true)) ? AngleTo(shown) : null;

    /// <summary>A caught enemy flies past him. A stick that rests, or is still held as it was, says nothing about where he lies now.</summary>
    private float? AtWhatHasLanded(in Blow blow) =>
        blow.Mouse is null && (HeldStick is not { } now || mLanded.Stick is { } then && MathF.Cos(now - then) > SAME_WAY) ? AtLanded(CATCH_IS_FRESH) : null;

    /// <summary>A mouse that has moved still points near the place where he was caught, and there is nobody now.</summary>
    private float? AtWhatHasLandedBesideMouse(in Blow blow) => blow.Mouse is not null && blow.Shown is null ? AtLanded(CATCH_IS_MEANT) : null;

    /// <param name="within">Seconds.</param>
    private float? AtLanded(double within) => Clock.Now - mLanded.At < within ? AngleToCaught(mLanded.Enemy) : null;

    /// <summary>
    /// A blow that is of any use goes where the player has sent it; who charges has had the time to turn. Each blow pushes an enemy a little aside: only a
    /// direction that is held, or a mouse that has just moved, leads past him.
    /// </summary>
    private float? AheadAtTarget(in Blow blow)
    {
        if (!(IsSent(blow) || blow.Info.IsSpecial) || !mTargets.Strikes(blow.Ahead, blow.Info, onlyFoes: blow.Mouse is not null)) return null;
        return blow.IsSteered ? blow.Ahead : AngleToTouching(blow.Ahead, BEFORE_HIM) ?? blow.Ahead;
    }

    /// <summary>Without a direction, a combo goes on with the same enemy, also if the last blow has pushed him away.</summary>
    private float? AtEnemyBeforeHim(in Blow blow)
    {
        if (blow.IsSteered) return null;
        if (AngleToTouching(blow.Ahead, BEFORE_HIM) is { } touching) return touching;
        if (blow.Info.IsSpecial || Clock.Now - mStruck.At > ENEMY_IS_KEPT) return null;
        return mTargets.FindBeside(blow.Ahead, BEFORE_HIM, mTargets.ReachOf(blow.Info) + ONE_STEP) is { } enemy && enemy == mStruck.Enemy ? AngleTo(enemy.Position) : null;
    }

    /// <summary>He has walked up to a lever or a bomb, and now wants to strike it.</summary>
    private float? AtThingAtFeet(in Blow blow)
    {
        bool isAnotherShown = blow.Shown is { } shown && mTargets.Strikes(AngleTo(shown), blow.Info);
        float way = mSteered.At > mMouseMoved.At && blow.Mouse is not null ? mSteered.Angle : blow.Ahead;
        return !blow.IsSteered && !isAnotherShown && mTargets.StrikesThingAtFeet(way) ? way : null;
    }

    /// <summary>
    /// Keys know eight directions, too few for an enemy who stands half beside the hero, and a thumb sees none of them; the stick of a gamepad says better
    /// where. Whoever is pushed back by a blow is still meant by the next one. A mouse says exactly where.
    /// </summary>
    private float? AtEnemyBesideHim(in Blow blow)
    {
        if (blow is not { IsSteered: true, Mouse: null }) return null;
        float? touching = LastInputOrigin.IsGamepad() ? null : AngleToTouching(blow.Ahead, JUST_BEHIND_SHOULDER);
        return touching ?? AngleToEnemy(blow.Ahead, BEFORE_HIM, mTargets.ReachOf(blow.Info));
    }

    private float? AngleToTouching(float angle, float leastCosine) => AngleToEnemy(angle, leastCosine, BlowTargets.TOUCHES);

    private float? AngleToEnemy(float angle, float leastCosine, float reach) => mTargets.FindBeside(angle, leastCosine, reach) is { } enemy ? AngleTo(enemy.Position) : null;

    /// <summary>
    /// Nobody means the air, while somebody stands there whom he could strike, or could after a step: whom he has just rolled away from. No charge is spent on
    /// the latter. Whoever keeps the mouse on a farther one waits for that one, and only minds who touches him.
    /// </summary>
    private float? AtEnemyInReach(in Blow blow)
    {
        if (blow.IsSteered) return null;
        float reach = blow.Mouse is { } mouse && mTargets.IsHunterTowards(mouse) ? BlowTargets.TOUCHES : mTargets.ReachOf(blow.Info) + (blow.Info.IsSpecial ? 0 : ONE_STEP);
        return mTargets.FindNearest(blow.Ahead, reach) is { } enemy ? AngleTo(enemy.Position) : null;
    }

    /// <summary>A resting mouse is still good for a bush, or for somebody who can't be hurt now.</summary>
    private float? BackAtWhatMouseShows(in Blow blow) => blow.Shown is { } shown ? AngleTo(shown) : null;

    /// <summary>Who looks down is drawn from the side.</summary>
    private float? AtWhatHeIsSeenToFace(in Blow blow)
    {
        float side = mHero.SeenAhead.X < 0 ? MathF.PI : 0;
        if (IsSent(blow) || blow.Ahead.GetNorthOrSouthDirection() == Direction.North) return null;
        if (mTargets.Strikes(blow.Ahead, blow.Info) || mTargets.MeetsAnything(blow.Ahead, isRightAhead: true)) return null;
        return mTargets.MeetsAnything(side, isRightAhead: false) ? side : null;
    }
}
