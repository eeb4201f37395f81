using System.Runtime.CompilerServices;
using vorel.Corvane.Characters;
using static AbstractAttackInfo;

namespace Corvane.Game.Tests.Enemies;

/// <summary>The hero in the middle of "gallery foes", with 650 units of open ground to the east and to the west.</summary>
public sealed class Ring : IDisposable
{
    public HeadlessGame Game { get; } = GameHost.InScene("gallery foes");
    public MainCharacter Hero { get; }

    public Ring(Type? difficulty = null)
    {
        Game.Run(0.5f);
        Game.RunUntil(() => OnScreenController.IsShowing, 10);
        Hero = MainCharacter.Instance!;
        if (difficulty is not null) DifficultyManager.INSTANCE.SetDifficulty(difficulty);
    }

    /// <summary>So many units from the hero.</summary>
    public T Place<T>(float east, float north = 0) where T : AbstractEnemy => (T)Place(typeof(T), east, north);

    /// <inheritdoc cref="Place{T}"/>
    public AbstractEnemy Place(Type species, float east, float north = 0)
    {
        var template = Game.World.Content.TemplatesWith<AbstractEnemy>().Find(one => one.Root.Find<AbstractEnemy>()!.GetType() == species);
        Assert.True(template is not null, $"no template in content/templates/foes has a {species.Name}");
        return Game.Find<FoeGallery>().Place(template, Hero.Position + new Vector3(east, 0, north));
    }

    /// <summary>A blow from the hero's side.</summary>
    public bool Hit(AbstractEnemy enemy, int damage, DazeTypes daze = DazeTypes.Daze) =>
        enemy.OnHitTook(-enemy.GetNormalizedDirectionToMainCharIgnoringY(), new AttackInfo_MainCharWeapons(daze) { BaseDamage = damage });

    /// <summary>Runs until it is in a state of that kind; returns the seconds that this took.</summary>
    public float RunUntil<T>(AbstractEnemy enemy, float atMost = 10) => SecondsUntil(() => enemy.StateMachine.CurrentState is T, atMost, $"{enemy.Name} is in {typeof(T).Name}");

    public float SecondsUntil(Func<bool> isSo, float atMost = 10, [CallerArgumentExpression(nameof(isSo))] string condition = "")
    {
        double start = Clock.Now;
        Game.RunUntil(isSo, atMost, condition);
        return (float)(Clock.Now - start);
    }

    public void Dispose() => Game.Dispose();
}
