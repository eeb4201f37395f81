using vorel.Corvane.Characters;
using vorel.Corvane.Weapons;

/// <summary>A fish that swims too deep for the hook. Whoever casts for such fish, and for nothing else, hears so from the companion, a single time: not whose fish has got away.</summary>
public sealed class DeepFish : Behaviour
{
    private const float BESIDE_LINE = 60;                // units
    private const float PAUSE = 1;                       // second, until the hook is back

    [Content("over such fish, until he is told; the first may have been chance")] private int _casts = 2;

    private static bool sIsExplained;
    private static int sCasts;
    private static double sLastCast;

    private FishingRod? mRod;

    static DeepFish() => ProcessState.OnReset(() => (sIsExplained, sCasts, sLastCast) = (false, 0, 0));

    protected override void OnFirstFrame()
    {
        mRod = MainCharacter.Instance.Alive()?.FishingRod;
        if (mRod) mRod.OnFishingReturning += OnReturning;
    }

    protected override void OnDestroyed()
    {
        if (mRod) mRod.OnFishingReturning -= OnReturning;
    }

    private void OnReturning(FishingRod rod, HookReturnType returnType)
    {
        if (sIsExplained || returnType != HookReturnType.Empty || !Object.ActiveInHierarchy || FindAbove<Puzzle_Shoal>() is { IsAlive: false } || sLastCast == Clock.Now) return;
        if (rod.CurrentWorkingHook.Alive() is not LureBehaviour_Hook { CurrentMode: HookMode.Going } hook || rod.Sweep.PointedAt || !IsBelow(rod.Owner.Position, hook.Object.Position)) return;
        sLastCast = Clock.Now;
        if (++sCasts >= _casts) this.After(PAUSE, Explain);
    }

    private bool IsBelow(Vector3 from, Vector3 to)
    {
        Vector3 way = (to - from).RemoveY(), fish = (Object.Position - from).RemoveY();
        return Vector3.Distance(fish, way * Math.Clamp(Vector3.Dot(fish, way) / way.LengthSquared(), 0, 1)) < BESIDE_LINE;
    }

    private void Explain()
    {
        if (sIsExplained || MainCharacter.Instance.Alive() is not { IsFreeForNews: true }) return;
        sIsExplained = true;
        CompanionRemark.Say(new("REMARK_FISH", typeof(NPC_Companion)));
    }
}
