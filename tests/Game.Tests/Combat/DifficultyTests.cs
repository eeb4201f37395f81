using vorel.Corvane.Configurations;

namespace Corvane.Game.Tests;

public sealed class DifficultyTests : IDisposable
{
    private readonly World mWorld = new();

    public void Dispose() => mWorld.Dispose();

    [Fact]
    public void A_chosen_difficulty_waits_for_the_next_scene()
    {
        var difficulty = DifficultyManager.INSTANCE;
        int changes = 0;
        difficulty.DifficultyChanged += () => changes++;

        difficulty.SetDifficultyToUpdateOnSceneLoadings(2);
        Assert.Equal(6000, difficulty.GetBossLifeCrab());
        difficulty.CheckDifficultyUpdates();
        difficulty.CheckDifficultyUpdates();
        Assert.Equal((10000, 1), (difficulty.GetBossLifeCrab(), changes));

        difficulty.SetDifficultyToUpdateOnSceneLoadings(0);
        difficulty.SetDifficulty<Difficulty_Normal>();             // another game begins
        difficulty.CheckDifficultyUpdates();
        Assert.Equal(6000, difficulty.GetBossLifeCrab());
    }

    [Theory]
    [InlineData(0, 265, 136, 200, 11)]
    [InlineData(1, 175, 141, 300, 11)]
    [InlineData(2, 175, 147, 320, 14)]
    [InlineData(-7, 175, 141, 300, 11)]                            // a damaged save: Normal
    public void Enemies_are_as_tough_as_their_tier_and_the_difficulty_make_them(int saved, int mediumLife, int parasiteLife, int bombDamage, int tokens)
    {
        var parasite = new EnemyConfiguration { MaxLife = DifficultyManager.INSTANCE.EnemyLife_Small_VeryWeak, TierType = typeof(Tier3) };
        DifficultyManager.INSTANCE.SetDifficulty(DifficultyManager.DifficultyAt(saved));
        var now = DifficultyManager.INSTANCE;
        Assert.Equal((mediumLife, parasiteLife, bombDamage, tokens),
            (now.EnemyLife_Medium_Regular, parasite.MaxLife, now.GetChallenge_LureBomb_EnemyDamage(), now.CreateAggroMinionsList().Count));
    }

    [Fact]
    public void Every_kind_of_attack_has_one_token()
    {
        foreach (var (difficulty, _) in DifficultyManager.DIFFICULTIES_PUBLIC_DATA)
        {
            DifficultyManager.INSTANCE.SetDifficulty(difficulty);
            List<AggroCategories> served = [];
            foreach (var token in DifficultyManager.INSTANCE.CreateAggroMinionsList()) served.AddRange(token.Cooldowns.Keys);
            served.Sort();
            Assert.Equal(Enum.GetValues<AggroCategories>(), served);
        }
    }

    [Fact]
    public void A_longer_line_takes_longer_and_a_quicker_one_flies_faster()
    {
        var hook = new MainCharacterConfiguration().HookConfiguration;
        (StatChanger.Instance.HookDistanceMultiplier, StatChanger.Instance.HookTravelTimeMultiplier) = (1.25f, 0.75f);
        Assert.Equal(693.75f, hook.HookDistance);
        Assert.Equal(0.3f, hook.HookTravelTime, 0.001f);
        Assert.Equal(1850, hook.HookVelocity, 0.1f);
    }
}
