namespace Corvane.Game.Tests.Fishing;

public sealed class RivalAtShoalTests : ShoalFixture
{
    private const string SPOT = "the foot of the hill/tournament shoal";

    public RivalAtShoalTests() : base(SPOT, -330, 0) => Begin(1, "T_1_2_0");

    private AbstractEnemy Enemy => Assert.Single(SpawnerManager.SpawnedEnemies);

    private void Begin(int stage, params IEnumerable<string> ids)
    {
        (State.tournamentStage, State.tournamentEndDate, State.tournamentShoals) = (stage, new(2024, 6, 5), []);
        foreach (string id in ids)
            State.tournamentShoals[id] = new() { shoalType = ShoalType.TournamentSpecial, fishesAmount = 1, fishData = [new() { fishGraduation = FishGraduation.DPlus }], hasDaved = true };
        ShoalsController.Instance!.EnableTournamentShoals();
        Game.Run(0.5f);
    }

    [Fact]
    public void The_first_hook_begins_the_duel_and_costs_no_fish_and_he_waits_again_until_he_is_beaten()
    {
        Scene.Protect();
        Hook();
        Game.RunUntil(() => !IsFishing, 2);
        Assert.Equal((1, 0), (Shoal.ShoalData!.fishesAmount, State.tournamentUsedShoalsAmount));

        Scene.Place("the balcony/tournament shoal", 400, -60);
        Assert.Empty(SpawnerManager.SpawnedEnemies);
        Scene.Place(SPOT, -330, 0);
        Assert.True(Shoal.DavedController!.IsWaiting);
        Shoal.DavedController.StartFight();
        Shoal.DavedController.StartFight();
        Assert.Equal(Shoal.DavedSpawnPoint, Enemy.Position);
        Game.Run(3);
        ((AbstractEnemy_Daved)Enemy).ForceTakeHit = true;
        Enemy.Kill();
        Game.RunUntil(() => !Shoal.ShoalData.hasDaved, 5);
        Game.Run(1);
        Assert.True(State.hasKilledDaved);
        Assert.NotEqual("0", Ask("drops.count"));

        Scene.GoTo("1_2");
        Scene.Place(SPOT, -330, 0);
        Assert.Null(Shoal.DavedController);
    }

    [Fact]
    public void A_fish_that_is_hooked_during_the_duel_does_not_use_up_one_of_the_four_shoals()
    {
        Scene.Protect();
        Shoal.DavedController!.StartFight();
        Do("peace");
        Hook();
        Assert.Equal((0, 0, false), (Shoal.ShoalData!.fishesAmount, State.tournamentUsedShoalsAmount, Shoal.ShoalData.isUsed));
    }

    [Fact]
    public void Whom_he_kills_loses_a_chum_and_the_best_fish()
    {
        string[] items = ["Chum_Cup_Dummy", "Fish_Cup_C", "Fish_Cup_A"];
        foreach (string item in items) Do($"give {item} 2");
        Shoal.DavedController!.StartFight();
        var blow = AbstractEnemy_Daved.CreateAttackInfo(9999, hitsProps: false);
        Scene.Hero.OnHitTook(Vector3.UnitX, new(blow, Enemy));
        Game.RunUntil(() => Ask("dialog.line") == "COMPANION_DEAD_BY_DAVED_FISH_CHUM", 20);
        Assert.Equal([1, 2, 1], items.Select(item => InventoryManager.AmountOfItem(Item(item))));
    }

    [Fact]
    public void Once_beaten_he_attacks_on_sight_and_goes_with_the_tournament()
    {
        Scene.Place("the balcony/tournament shoal", 400, -60);
        State.hasKilledDaved = true;
        Game.Run(1);
        Scene.Place(SPOT, -330, 0);
        Game.RunUntil(() => Ask("dialog.line") == "NPC_DAVED_DIALOG_1", 3);
        ReadAll();
        var enemy = Enemy;
        TournamentManager.End();
        Game.Run(1);
        Assert.False(enemy.Object.ActiveInHierarchy);
        Assert.Empty(SpawnerManager.SpawnedEnemies);
    }

    [Fact]
    public void Every_spot_that_can_be_drawn_exists_and_the_rival_of_its_region_stands_on_ground_beside_it()
    {
        string[] kinds = ["Tropical", "Swamp", "DarkForest", "Desert"];
        List<string> faults = [];
        for (int region = 0; region < kinds.Length; region++)
            foreach (var (scene, count) in TournamentManager.TOURNAMENT_SHOAL_AMOUNT_PER_AREA_PER_REGION[region])
            {
                Scene.GoTo(scene);
                Do("peace");
                Scene.Protect();
                List<Puzzle_Shoal> spots = [.. ShoalsController.Instance!.Shoals.Where(shoal => shoal.IsTournamentSpot)];
                Assert.Equal(count, spots.Select(spot => spot.Index).Where(index => index < count).Distinct().Count());
                Begin(region + 1, spots.Select(spot => spot.Id));
                foreach (var spot in spots)
                {
                    var beside = spot.DavedSpawnPoint - spot.Object.Position;
                    Scene.Place($"{spot.FindAbove<RoomPlan>()!.Name}/{spot.Name}", beside.X, beside.Z);
                    Scene.WaitForControl();
                    spot.DavedController!.StartFight();
                    var enemy = spot.DavedController.FindBelow<AbstractEnemy_Daved>()!;
                    Assert.Equal(($"Enemy_Daved_{kinds[region]}", typeof(DavedState_IdleFishingRise)), (enemy.GetType().Name, enemy.StateMachine.CurrentStateType));
                    if (enemy.NavigationAgent!.StatusTo(enemy.Position) == PathStatus.Invalid) faults.Add(spot.Id);
                    spot.DisableShoal();
                }
            }
        Assert.Empty(faults);
    }
}
