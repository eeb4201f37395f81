/*
 * Fills the two tables that the rest of the class looks effects and trails up in. FillTables runs
 * once, from the static constructor, and sends each list through OneShots or UntilReturned to Add,
 * or through Trail for trails. The region decides with which areas a pool is made ready, and the
 * flag decides how a copy gets back to it. Pools later builds its database from these tables, so
 * an entry has to be in them before that first use.
 */
using static MapRegion;
using static ParticleAlias;

// Which effects there are, and how many of each can be seen at a time.
public static partial class ParticleRetriever
{
    /// <summary>
    /// An alias may stand here only once, whatever its region, because Dictionary.Add throws on a
    /// second one and the class then fails to initialise. An alias that is missing makes
    /// GetParticle throw at its lookup.
    /// </summary>
    private static void FillTables()
    {
        // DefaultParticle must stay listed, since GetParticle falls back to it when another effect
        // can't be created.
        OneShots(All,
            (DefaultParticle, 1), (DeathArmorFish, 4), (HookCorrectHit, 4), (BushHit, 15), (StoneHit, 22), (CombatHit, 15), (BushCutted, 15),
            (SmallSkullHit, 15), (EnergyCompanion, 7), (ReceivingEnergy, 1), (ApplyBuff, 1), (ChargedSpecialAttack, 1), (ParticlesSlugSummon, 4),
            (ExplosivePotionExplosion, 4), (CollectLife, 2), (CollectGem, 8), (CollectItem, 5), (CollectItemQuest, 2), (MushroomCutted, 5),
            (RollDust, 2), (DiggingDust, 4), (PreRisingAttack, 4), (BubbleExplodeParticle, 3), (ParticleGeneralSummon, 10),
            (GateKeyPadlockParticle, 1), (GateKeyOpeningParticle, 1), (GateKeyTopParticle, 1), (SignBroken, 1), (RockExplosion, 5),
            (CheckpointBrokenParticle, 2), (CheckpointLineParticle, 2), (NewItemIcon, 1), (DeathDungeon, 4), (PreSpecialEnemySummon, 2),
            (CrateDestroy, 5), (VaseDestroy, 5), (BarrelDestroy, 5), (ParticleButtonFake, 2), (FruitBagDestroy, 3), (BarrelCityDestroy, 3),
            (BarrelLiquidCityDestroy, 3), (CrateCityDestroy, 3), (NinjaRollSmoke, 4), (FishingSpotHooking, 2),
            (FishingSpotSplashIn_01, 12), (FishingSpotSplashIn_02, 12), (FishingSpotSplashIn_03, 12), (FishingSpotSplashIn_04, 12),
            (FishingSpotSplashOut_01, 12), (FishingSpotSplashOut_02, 12), (FishingSpotSplashOut_03, 12), (FishingSpotSplashOut_04, 12),
            (DavedChainsBreak, 2), (DavedTotemSpawnSmoke, 10), (DavedShurikenShot, 10), (DavedShurikenDestroyed, 10), (DavedHookBreak, 10),
            (DavedDashParticle, 2), (HitGlancedOff, 4));
        // Nothing brings these back when their particles die: whoever takes one returns it through
        // its PoolElement.
        UntilReturned(All,
            (WalkingDustMainCharacter, 15), (FootprintsMainCharacter, 15), (GateOpening, 12), (WalkingSlimyGroundMainCharacter, 1),
            (MovingPlatformWaterTrail, 6), (ChargingSpecialAttack, 1), (BodyParticleDungeon, 12), (EyeParticle, 24), (FishingSpotBait, 6),
            (FishingSpotBaitSmoke, 6), (FishingSpotRipple, 12), (FishingSpotRippleSpecial, 12), (FishingSpotRippleSpecialBrightWater, 12),
            (FishingSpotRippleSpecialDarkWater, 12), (FishingSpotSpecial, 12), (FishingSpotSplashInsideWater_01, 2),
            (FishingSpotSplashInsideWater_02, 2), (FishingSpotSplashInsideWater_03, 2), (FishingSpotSplashInsideWater_04, 2));
        OneShots(Tropical,
            (TurretTropicalShotSmoke, 30), (BrokenShield, 1), (ShieldParticle, 1), (PlantWallParticle, 40), (HitTotemParticle, 7),
            (CutTotem01Particle, 7), (CutTotem02Particle, 7), (SpikeGroundParticle, 5), (SpikeGroundBrokenParticle, 5), (ParticlesCastShield, 4),
            (PreThunder, 1), (PreTinyThunder, 8), (Thunderbolt, 5), (Fish01Destroy, 3), (Fish02Destroy, 3));
        OneShots(Swamp,
            (QuickmudParticle, 7), (DiggingDustBoss, 2), (RisingAttack, 3), (ReleaseGroundAttack, 8), (CrabShieldBroken, 3),
            (UnbreakableSpikeBrokenParticle, 5), (UnbreakableSpikeRestoreParticle, 5), (CrabShieldBrokenBoss, 1), (BossCrabVulnerable, 3));
        OneShots(DarkForest, (ParasitePossession, 3), (BombDrown, 1), (MagicSapExplosion, 1), (MagicSapInterect, 1));
        // A call of its own, since the flag holds for a whole list.
        UntilReturned(DarkForest, (ElectrocutingParticle, 3));
        OneShots(Desert,
            (ParticleHatchTeleport, 8), (AttackSplit_LobsterMage, 1), (Attack_BackstabLobster, 2), (LobsterBrokenShield, 1), (LineAim, 2),
            (LifeStolen, 2), (MushroomCutted_DungeonDesert, 2));

        // Trails have no region here; Pools enters them under All.
        Trail(TrailAlias.SpikeTrail, 30);
        Trail(TrailAlias.PowerBlowfishSpikeTrail, 4);
        Trail(TrailAlias.BlowfishBossSpikeTrail, 3);
        Trail(TrailAlias.FireballTrail, 30);
    }

    /// <summary>
    /// With true, SetReturn puts a OneShotParticleDestroyer on the copy, which gives it back once
    /// no particle is alive. An effect that loops forever would never return by this.
    /// </summary>
    private static void OneShots(MapRegion region, params ReadOnlySpan<(ParticleAlias Alias, int Copies)> particles) => Add(region, true, particles);

    private static void UntilReturned(MapRegion region, params ReadOnlySpan<(ParticleAlias Alias, int Copies)> particles) => Add(region, false, particles);

    /// <summary>
    /// The alias name is both the pool's name and the end of its path: CombatHit gives
    /// "Particles/CombatHit". Renaming an alias therefore means renaming its prefab.
    /// </summary>
    private static void Add(MapRegion region, bool isOneShot, ReadOnlySpan<(ParticleAlias Alias, int Copies)> particles)
    {
        foreach (var (alias, copies) in particles)
            sParticleData.Add(alias, new(new(alias.ToString(), GetPath(alias), copies, SkipRecharge: false), region, isOneShot));
    }

    private static void Trail(TrailAlias alias, int copies) => sTrailsData.Add(alias, new(alias.ToString(), GetPath(alias), copies, SkipRecharge: false));
}
