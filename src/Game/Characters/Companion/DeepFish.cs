using vorel.Corvane.Characters;
using vorel.Corvane.Weapons;

/// <summary>A fish that swims too deep for the hook. Once a cast has passed over one and brought nothing, the companion says so, a single time.</summary>
public sealed class DeepFish : Behaviour
{
    private const float BESIDE_LINE = 80;                // units
    private const float PAUSE = 1;                       // second, until the hook is back

    private static bool sIsExplained;

    private FishingRod? mRod;

    static DeepFish() => ProcessState.OnReset(() => sIsExplained = false);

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
        if (sIsExplained || returnType != HookReturnType.Empty || !Object.ActiveInHierarchy || !rod.CurrentWorkingHook) return;
        Vector3 from = rod.Owner.Position.RemoveY(), way = rod.CurrentWorkingHook.Object.Position.RemoveY() - from, fish = Object.Position.RemoveY();
        float part = Math.Clamp(Vector3.Dot(fish - from, way) / way.LengthSquared(), 0, 1);
        if (Vector3.Distance(fish, from + way * part) < BESIDE_LINE) this.After(PAUSE, Explain);
    }

    private void Explain()
    {
        if (sIsExplained || MainCharacter.Instance.Alive() is not { IsFreeForNews: true } || Fight.IsOn) return;
        sIsExplained = true;
        CompanionRemark.Say(new("REMARK_FISH", typeof(NPC_Companion)));
    }
}
