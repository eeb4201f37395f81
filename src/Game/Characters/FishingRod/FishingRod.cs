using vorel.Corvane.Characters;
using vorel.Corvane.Configurations;

namespace vorel.Corvane.Weapons;

public delegate void FishingRodHandler(FishingRod fishingRod);
public delegate void FishingRodFinishedHandler(FishingRod fishingRod, bool canceled, bool gotSomething, IHookPullable? pulledObject);
public delegate void FishingRodHookReturningHandler(FishingRod fishingRod, HookReturnType returnType);
public delegate void HookCreatedHandler(AbstractLureBehaviour hook);

/// <summary>
/// The hero's one tool, blade and hook at once. A cast is: the caster swings, the lure's head flies out, reports what it met, waits for the
/// swing back, and comes home. The rod's object stands at the height at which the head flies.
/// </summary>
public sealed class FishingRod : PausableBehaviour
{
    private const float MULTIPLIER_DISTANCE_HOOK_WHEN_FOLLOW = 1.5f;

    // Speed at each part of the way, times the hook's velocity.
    [Content("of the head on its way out")] private Curve _castingCurve = null!;
    [Content] private Curve _returningEmptyCurve = null!;
    [Content] private Curve _returningWithSomethingCurve = null!;
    [Content("of the hero on his way to an anchor")] private Curve _hatchPullCurve = null!;

    private HookConfiguration mHookConfiguration = null!;
    private IHookPullable? mPulledObject;

    public event FishingRodHandler? AimingStarted, AimingEnded;
    public event HookCreatedHandler? HookCreated;
    public event FishingRodHookReturningHandler? OnFishingReturning;
    public event FishingRodFinishedHandler? OnFishingFinished;

    [Content] public FishingRodIndicator Indicator { get; private set; } = null!;
    [Content] public FishingRodSlasher Slasher { get; private set; } = null!;
    [Content] public FishingRodCaster Caster { get; private set; } = null!;
    [Content] public HookAimRenderer HookAimRenderer { get; private set; } = null!;
    [Content] public HookLineRenderer HookLineRenderer { get; private set; } = null!;

    public Character Owner { get; private set; } = null!;
    public HookSweep Sweep { get; private set; } = null!;
    public bool IsAiming { get; private set; }
    public bool IsFishing { get; private set; }

    /// <summary>The thrown head; null while none is out.</summary>
    public AbstractLureBehaviour? CurrentWorkingHook { get; private set; }

    /// <summary>False: aiming neither begins nor ends.</summary>
    public bool CanAimWithHook { get; set; } = true;

    /// <summary>On the ground.</summary>
    public float PointingAngleInRadians { get; set; }

    /// <summary>How high the head flies; units.</summary>
    public float FishingCasterYPosition => Object.LocalPosition.Y;

    /// <summary>From the caster eastwards; units.</summary>
    public float HookDistance => mHookConfiguration.HookDistance;

    protected override void OnCreated() => Caster.Finished += OnPartFinished;

    private void OnPartFinished(FishingRodPart part, bool canceled) => FinishFishing(canceled, gotSomething: false);

    public void Configure(Character owner)
    {
        Owner = owner;
        Sweep = new(owner);
        mHookConfiguration = ((IFishingRodOwnerConfiguration)owner.CharacterConfiguration).HookConfiguration;
        HookAimRenderer.Object.Active = false;
    }

    // After the animator has posed the hero, so that the line hangs on the rod as it is seen. A dialog pauses the rod, but not his pose.
    protected override void OnLateFrame()
    {
        if (IsFishing && !IsPaused) Caster.Pose();
        if (CurrentWorkingHook) DrawLine(CurrentWorkingHook);
        if (!IsPaused) UpdateAim();
    }

    /// <summary>Finds what a cast into the present direction would catch.</summary>
    public void UpdateAim()
    {
        if (IsAiming && AbstractLureBehaviour.CurrentLureType is { } lure) HookAimRenderer.UpdateTrajectory(this, PointingAngleInRadians, lure);
    }

    private void DrawLine(AbstractLureBehaviour hook)
    {
        HookLineRenderer.CurrentMode = hook.CurrentMode;
        HookLineRenderer.SetPositions(Caster.ShownTip, hook.LineEnd);
    }

    /// <param name="attack">The state that strikes; the weapon knows its slash.</param>
    public void Attack(Type attack, float attackDirectionInRadians) => Slasher.Attack(attack, attackDirectionInRadians);

    // ---- aiming

    public void StartAiming()
    {
        if (!CanAimWithHook) return;
        IsAiming = true;
        HookAimRenderer.Object.Active = true;
        HookAimRenderer.ResetLinePositionCount();
        AimingStarted?.Invoke(this);
    }

    public void EndAiming()
    {
        if (!CanAimWithHook || !IsAiming) return;
        IsAiming = false;
        HookAimRenderer.ResetLinePositionCount();
        HookAimRenderer.Object.Active = false;
        AimingEnded?.Invoke(this);
    }

    /// <summary>Where a cast at this angle would end now.</summary>
    public HookStop FindStop(float angle, AbstractLure lure)
    {
        var from = Caster.SweepOriginAt(angle);
        return Sweep.FirstStop(from, angle.Build3DDirection(), Vector3.Distance(from, EndOfLine(angle)), lure);
    }

    private Vector3 EndOfLine(float angle) => Caster.PositionAt(angle) + angle.Create3DAngularPosition() * HookDistance;

    // ---- casting

    /// <param name="direction">On the ground, of length 1.</param>
    /// <param name="transformToFollow">The head follows it while it moves, and further than it would fly otherwise.</param>
    public void Fish(Vector3 direction, SceneObject? transformToFollow)
    {
        CancelFishing();
        IsFishing = true;
        mPulledObject = null;
        float angle = MathF.Atan2(direction.Z, direction.X);
        Caster.Cast(angle, () => Launch(angle, transformToFollow));
    }

    private void Launch(float angle, SceneObject? target)
    {
        if (AbstractLureBehaviour.Create() is not { } hook)
        {
            FinishFishing(canceled: true, gotSomething: false);
            return;
        }
        Vector3 exit = Caster.ExitPoint.Position, end = EndOfLine(angle);
        float velocity = mHookConfiguration.HookVelocity * (1 + ((BuffControllerMainCharacter)Owner.BuffController).CastSpeedPercentage);
        CurrentWorkingHook = hook;
        hook.Object.Position = exit;
        hook.OnFinishTraveling += HookOnFinishTraveling;
        hook.OnRemoved += HookOnRemoved;
        hook.Configure(this, angle, velocity, mHookConfiguration.StunningTime, new(_castingCurve, _returningEmptyCurve, _returningWithSomethingCurve, _hatchPullCurve));
        if (target && target.ActiveInHierarchy) hook.GoTo(target, InvokeHookReturning, Vector3.Distance(exit, end) * MULTIPLIER_DISTANCE_HOOK_WHEN_FOLLOW);
        else hook.GoTo(end, InvokeHookReturning);
        HookLineRenderer.TargetPosition = end;
        HookCreated?.Invoke(hook);
        hook.SweepAlongRod(Caster.SweepOriginAt(angle));
    }

    /// <summary>The head has stopped going out. A catch is only pulled if there is room for it beside the hero.</summary>
    private HookReturnType InvokeHookReturning(AbstractLureBehaviour hook, HookReturnType returnType)
    {
        if (returnType != HookReturnType.Travelling)
        {
            mPulledObject = returnType == HookReturnType.Pulling ? hook.PulledElement : null;
            if (!Caster.CanPull(mPulledObject)) returnType = HookReturnType.Empty;
            bool isLoaded = returnType == HookReturnType.Pulling;
            Caster.Pull(() => hook.Return(isLoaded));
        }
        OnFishingReturning?.Invoke(this, returnType);
        return returnType;
    }

    /// <summary>For fish, which take the head where they swim.</summary>
    public void SetCurrentWorkingHookPosition(Vector3 position)
    {
        if (CurrentWorkingHook) CurrentWorkingHook.Object.Position = position;
    }

    public void CancelFishing()
    {
        if (CurrentWorkingHook) CurrentWorkingHook.Cancel();
        else FinishFishing(canceled: false, gotSomething: false);
    }

    private void HookOnFinishTraveling(AbstractLureBehaviour hook, bool canceled, bool gotSomething) => FinishFishing(canceled, gotSomething);

    private void HookOnRemoved(AbstractLureBehaviour hook)
    {
        if (CurrentWorkingHook != hook) return;
        CurrentWorkingHook = null;
        HookLineRenderer.Clear();
    }

    private void FinishFishing(bool canceled, bool gotSomething)
    {
        if (!IsFishing) return;
        IsFishing = false;
        Caster.Rest();
        OnFishingFinished?.Invoke(this, canceled, gotSomething, mPulledObject.Alive());
    }
}
