namespace Corvane.Game.Tests.Combat;

public sealed class ParticleTests : IDisposable
{
    private readonly HeadlessGame mGame = GameHost.InScene("gallery effects");

    public void Dispose() => mGame.Dispose();

    private sealed record Area(MapRegion MapRegion, bool IsCity = false) : IPoolArea
    {
        object IPoolArea.Region => MapRegion;
    }

    private static int? Ready(ParticleAlias alias) => PoolManager.Instance.FindPool(ParticleRetriever.GetPath(alias))?.ReadyCount;

    [Fact]
    public void Regions_exchange_their_effects_and_cities_keep_them()
    {
        ParticleRetriever.CreatePools(new Area(MapRegion.Tropical));
        Assert.Equal((40, null, 15), (Ready(ParticleAlias.PlantWallParticle), Ready(ParticleAlias.ReleaseGroundAttack), Ready(ParticleAlias.CombatHit)));
        ParticleRetriever.CreatePools(new Area(MapRegion.Swamp));
        ParticleRetriever.CreatePools(new Area(MapRegion.Desert, IsCity: true));
        Assert.Equal((null, 8, null), (Ready(ParticleAlias.PlantWallParticle), Ready(ParticleAlias.ReleaseGroundAttack), Ready(ParticleAlias.LifeStolen)));

        ParticleRetriever.CreatePools(new Area(MapRegion.Swamp));
        Assert.NotNull(ParticleRetriever.GetParticle(ParticleAlias.PlantWallParticle));       // from elsewhere: its pool comes now, and goes with the region
        ParticleRetriever.CreatePools(new Area(MapRegion.Desert));
        Assert.Equal((null, null, 2), (Ready(ParticleAlias.PlantWallParticle), Ready(ParticleAlias.ReleaseGroundAttack), Ready(ParticleAlias.LifeStolen)));

        ParticleRetriever.CreatePools(new Area(MapRegion.Swamp, IsCity: true));
        ParticleRetriever.GetParticle(ParticleAlias.PlantWallParticle);                       // first needed in a city: it stays
        ParticleRetriever.CreatePools(new Area(MapRegion.Swamp));
        Assert.NotNull(Ready(ParticleAlias.PlantWallParticle));
    }

    [Fact]
    public void Pieces_fly_away_from_the_blow_in_the_colour_of_the_prop_and_their_copy_is_as_new_afterwards()
    {
        var red = new Color(1, 0, 0);
        PropParticleEffectMaker.Emit(new ParticleDatapack(PropEffectType.Stone, red), new(10, 20, 30), new(1, 0, 0), flipParticle: true);
        var copy = mGame.Find("StoneHit");
        var pieces = copy.Find<ParticleEmitter>()!;
        Assert.Equal((new Vector3(10, 20, 30), 270, -1, red), (copy.Position, MathF.Round(copy.LocalEulerAngles.Y), copy.LocalScale.X, pieces.FirstColor));
        mGame.Run(0.2f);
        float way = 0;
        foreach (var piece in pieces.Living) way += piece.Position.X - 10;
        Assert.True(way / pieces.Living.Length > 10);

        mGame.RunUntil(() => !copy.Active, 2);
        for (int left = Ready(ParticleAlias.StoneHit)!.Value; left > 0; left--) PropParticleEffectMaker.Emit(PropEffectType.Stone, default, default, false);
        Assert.Equal((true, 1), (copy.Active, copy.LocalScale.X));
        Assert.NotEqual(red, pieces.FirstColor);
    }

    [Fact]
    public void Energy_flies_to_whoever_draws_it_and_is_paid_out_once_when_all_has_gone()
    {
        var locks = new List<bool>();
        var semaphore = new Semaphore(changed => locks.Add(changed.IsLocked));
        var fish = mGame.World.NewObject("fish");
        fish.Position = new(400, 60, 0);
        int paid = 0;
        GuidedParticle.Create(ParticleAlias.EnergyCompanion, new(0, 30, 0), fish, () => paid++, semaphore);
        mGame.RunUntil(() => paid > 0, 3);
        mGame.Run(1);
        Assert.Equal((1, true), (paid, locks is [true, false]));
    }
}
