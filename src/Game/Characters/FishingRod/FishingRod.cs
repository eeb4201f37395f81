using vorel.Corvane.Characters;

namespace vorel.Corvane.Weapons;

public delegate void FishingRodHandler(FishingRod fishingRod);
public delegate void FishingRodFinishedHandler(FishingRod fishingRod, bool canceled, bool gotSomething, IHookPullable? pulledObject);

/// <summary>The hero's rod, which he aims and casts. Nothing hangs on its line yet, so a cast is over as soon as it has begun.</summary>
public sealed class FishingRod : Behaviour
{
    public event FishingRodHandler? AimingStarted, AimingEnded;
    public event FishingRodFinishedHandler? OnFishingFinished;

    public Character? Owner { get; private set; }
    public bool IsAiming { get; private set; }
    public bool IsFishing { get; private set; }

    /// <summary>What he has thrown; null while nothing is out.</summary>
    public AbstractLureBehaviour? CurrentWorkingHook { get; private set; }

    /// <summary>False: aiming neither begins nor ends.</summary>
    public bool CanAimWithHook { get; set; } = true;

    /// <summary>Radians on the ground.</summary>
    public float PointingAngleInRadians { get; set; }

    [Content("how high he holds it; units")] public float FishingCasterYPosition { get; private set; } = 40;

    public void Configure(Character owner) => Owner = owner;

    public void StartAiming()
    {
        if (!CanAimWithHook) return;
        IsAiming = true;
        AimingStarted?.Invoke(this);
    }

    public void EndAiming()
    {
        if (!CanAimWithHook || !IsAiming) return;
        IsAiming = false;
        AimingEnded?.Invoke(this);
    }

    public void Fish(Vector3 direction, SceneObject? transformToFollow)
    {
        IsFishing = true;
        CancelFishing();
    }

    public void CancelFishing()
    {
        if (!IsFishing) return;
        IsFishing = false;
        CurrentWorkingHook = null;
        OnFishingFinished?.Invoke(this, true, false, null);
    }
}

/// <summary>What hangs on the line: it flies out, and comes back with what it has caught.</summary>
public abstract class AbstractLureBehaviour : Behaviour
{
    public IHookPullable? PulledElement { get; protected set; }
}

/// <summary>Something that the hook can catch.</summary>
public interface IHookPullable : IEngineObject;
