namespace vorel.Corvane.Characters;

/// <summary>What the hero's feet leave behind: dust and prints, or splashes where the ground is slimy.</summary>
internal sealed class WalkingTraces(MainCharacter hero)
{
    private static readonly Vector3 sFootprintsPosition = new(0, 4, 0.3f);
    private static readonly Vector3 sFootprintsRotation = new(275, 0, 0);          // degrees

    private readonly List<ParticleEmitter> mWalkingSlimyGroundEffect = [];
    private ParticleEmitter? mWalkingEffect, mFootstepsEffect;

    /// <summary>Each frame.</summary>
    public void Show(bool isWalking)
    {
        if (!mWalkingEffect && !TryFetch()) return;
        bool leavesTraces = isWalking && !hero.IsInMovingPlatform;
        mWalkingEffect!.Emits = mFootstepsEffect!.Emits = leavesTraces && !hero.IsInSlimyGround;
        foreach (var effect in mWalkingSlimyGroundEffect) effect.Emits = leavesTraces && hero.IsInSlimyGround;
    }

    /// <summary>There are none while the level is still loading.</summary>
    private bool TryFetch()
    {
        if (Fetch(ParticleAlias.WalkingDustMainCharacter) is not { } dust || Fetch(ParticleAlias.FootprintsMainCharacter) is not { } footprints
            || Fetch(ParticleAlias.WalkingSlimyGroundMainCharacter) is not { } slime) return false;
        (mWalkingEffect, mFootstepsEffect) = (dust, footprints);
        (footprints.Object.LocalPosition, footprints.Object.LocalEulerAngles) = (sFootprintsPosition, sFootprintsRotation);
        slime.Object.FindAllBelow(mWalkingSlimyGroundEffect);
        return true;
    }

    private ParticleEmitter? Fetch(ParticleAlias alias)
    {
        if (ParticleRetriever.GetParticle(alias) is not { } effect) return null;
        effect.Object.SetParent(hero.Object);
        effect.Object.LocalPosition = default;
        return effect;
    }
}
