using Corvane.Game.Tests.Enemies;
using Corvane.Game.Tests.Levels;
using vorel.Corvane.CameraManagement;

namespace Corvane.Game.Tests.Combat;

public sealed class CameraTests : IDisposable
{
    private sealed class Walker : ICameraFollowable
    {
        public Vector3 Position { get; set; }
        public Vector3 NormalizedOffset { get; set; }
        public bool IsAiming => false;
        public bool IsAimingWithPointer => false;
        public float CameraOffsetVelocity { get; init; } = 1000;
        public float CameraOffset => 200;
        public float? CameraFollowTime { get; set; }
        public bool IsDestroyed => false;
    }

    private readonly HeadlessGame mGame = GameHost.InScene("gallery foundation");
    private readonly GameCamera mCamera;

    public CameraTests() => mCamera = mGame.World.Content.Template("Prefabs/GameCamera").Copy(new(0, 1000, 0)).Find<GameCamera>()!;

    public void Dispose() => mGame.Dispose();

    [Theory]
    [InlineData(1500, 1400, 900, 788.9f, -565.6f)]
    [InlineData(1500, -300, -200, -300, -1200)]
    [InlineData(1500, -1400, -900, -788.9f, -1434.4f)]
    [InlineData(10, 7, 0, 0, -1000)]                                 // narrower than the picture
    public void It_sees_nothing_beside_the_room(float halfWidth, float x, float z, float cameraX, float cameraZ)
    {
        var room = new SubArea(new((0, 1), (0, 1)), default, new(2 * halfWidth, 0, 2000), []);
        Assert.Equal(0, Vector3.Distance(new(cameraX, 1000, cameraZ), mCamera.GetFocusedPosition(new(x, 0, z), room)), 0.1f);
    }

    /// <summary>It shows 1422 units from west to east.</summary>
    [Theory]
    [InlineData(600, 500)]                                           // both are seen anyway
    [InlineData(1050, 739)]
    [InlineData(2400, 761)]                                          // too far away: whom it follows stays in the picture
    public void It_shows_the_boss_too_until_the_arena_takes_its_framing_back(float x, float cameraX)
    {
        var boss = mGame.World.NewObject("boss");
        boss.Position = new(x, 0, 0);
        Framing fight = new FightFraming(), arena = new BossFraming(boss);
        mCamera.Attach(new Walker { Position = new(500, 0, 0) }, attachInstantly: true);
        mCamera.Show(fight);
        mCamera.Show(arena);
        mCamera.TakeBack(fight);
        mGame.Run(0.1f);
        Assert.Equal(cameraX, mCamera.Position.X, 1f);
        mCamera.TakeBack(arena);
        mGame.Run(0.1f);
        Assert.Equal(500, mCamera.Position.X, 1f);
    }

    [Fact]
    public void A_locked_fight_that_he_got_out_of_no_longer_holds_the_picture()
    {
        var walker = new Walker { Position = new(500, 0, 300) };
        mCamera.Attach(walker, attachInstantly: true);
        mCamera.Show(new FightFraming());
        walker.Position = new(600, 0, 300);
        mGame.Run(0.1f);
        Assert.Equal(600, mCamera.Position.X, 1f);
    }

    [Fact]
    public void It_looks_ahead_of_whom_it_follows()
    {
        var walker = new Walker { Position = new(500, 0, 300) };
        mCamera.Attach(walker, attachInstantly: true);
        Assert.Equal(new(500, 1000, -700), mCamera.Position);
        mCamera.Position = default;                                  // it has its own will now
        Assert.Equal(new(500, 1000, -700), mCamera.Position);

        walker.NormalizedOffset = -Vector3.UnitX;
        mGame.Run(0.1f);
        Assert.Equal(400, mCamera.Position.X, 0.1f);
        mGame.Run(0.2f);
        walker.NormalizedOffset = default;
        mGame.Run(0.1f);
        Assert.Equal(300, mCamera.Position.X, 0.1f);                 // whoever stands still looks on

        (walker.Position, walker.CameraFollowTime) = (new(900, 0, 300), 0.3f);
        mGame.Run(0.3f);
        Assert.InRange(mCamera.Position.X, 450, 690);
        mGame.Run(2);
        Assert.Equal(700, mCamera.Position.X, 0.1f);
    }

    [Fact]
    public void Who_runs_sees_more_of_where_he_runs_also_soon_after_a_turn()
    {
        var walker = new Walker { Position = new(500, 0, 300), CameraFollowTime = 0.3f, CameraOffsetVelocity = 300 };
        mCamera.Attach(walker, attachInstantly: true);
        RunFor(2, Vector3.UnitX);
        Assert.InRange(mCamera.Position.X - walker.Position.X, 135, 200);
        RunFor(1.2f, -Vector3.UnitX);
        Assert.InRange(mCamera.Position.X - walker.Position.X, -250, 0);
        RunFor(1, -Vector3.UnitX);
        float last = mCamera.Position.X;
        mGame.Run(1);
        Assert.InRange(mCamera.Position.X, last - 200, last + 1);    // it doesn't swing back when he stops

        void RunFor(float seconds, Vector3 direction)
        {
            walker.NormalizedOffset = direction;
            for (float end = seconds; end > 0; end -= Clock.Delta)
            {
                walker.Position += direction * 300 * Clock.Delta;
                mGame.Step();
            }
        }
    }

    [Fact]
    public void It_shows_a_place_even_while_the_game_stands_still()
    {
        TimeScalePauseManager.Instance.Pause();
        int arrivals = 0;
        mCamera.DetachAndFocusOnPosition(new(600, 0, 100), 1, default, null, clampCurrentArea: true, () => arrivals++);
        mGame.Run(0.5f);
        Assert.Equal((300, 0), (MathF.Round(mCamera.Position.X), arrivals));
        mGame.Run(0.6f);
        Assert.Equal((new Vector3(600, 1000, -900), 1, false), (mCamera.Position, arrivals, mCamera.IsMoving));
        Assert.Equal(new(600, 0, 100), mGame.World.Sound.Listener!.Position with { Y = 0 });
        Assert.Equal(0, Vector3.Distance(new(600, 0, 100), mCamera.ScreenToWorldPoint(new(960, 540))), 0.01f);
        TimeScalePauseManager.Instance.Resume();
    }

    [Fact]
    public void It_shakes_for_its_time_and_then_hangs_still()
    {
        var eye = mCamera.CameraShake.Object;
        float Reach(float seconds)
        {
            float reach = 0;
            for (; seconds > 0; seconds -= 1f / 60)
            {
                mGame.Step();
                reach = MathF.Max(reach, eye.LocalPosition.Length());
            }
            return reach;
        }
        mCamera.CameraShake.StartShake(CustomCameraShake.Properties.EXPLOSION_SHAKE);
        Assert.InRange(Reach(0.3f), 7, 10);
        PhysicsPauseManager.Instance.Pause();
        var held = eye.LocalPosition;
        mGame.Run(2);
        Assert.Equal(held, eye.LocalPosition);
        PhysicsPauseManager.Instance.Resume();
        Assert.InRange(Reach(0.5f), 0.5f, 9);
        Assert.InRange(Reach(0.35f), 0, 2);
        mGame.Run(0.1f);
        Assert.Equal(default, eye.LocalPosition);

        mCamera.CameraShake.StartShake(CustomCameraShake.Properties.WAYPOINT_SHAKE with { Duration = float.PositiveInfinity });
        mGame.Run(5);
        Assert.InRange(Reach(0.3f), 7, 10);
        mCamera.CameraShake.StopShake();
        Assert.Equal(default, eye.LocalPosition);

        mCamera.Find<CameraShakeer>()!.Shake(10, 20, 1, 9, dontStopUponAnotherPlay: true);
        mCamera.Find<CameraShakeer>()!.Shake(0, 0, 0.1f, 1, dontStopUponAnotherPlay: false);
        Assert.InRange(Reach(0.9f), 5, 29);
        mGame.Run(0.3f);
        Assert.Equal(default, eye.LocalPosition);
    }

    [Fact]
    public void Who_is_hunted_sees_more_of_his_foes_than_of_where_he_has_run()
    {
        using var ring = new Ring();
        var (framing, hero) = (new WalkFraming(), ring.Hero);
        float Aside() => framing.Find(hero, hero.Position + new Vector3(200, 0, 0), default, new(711, 540)).Place.X - hero.Position.X;
        Assert.Equal(200, Aside(), 1f);
        ring.Place<Enemy_VovOza_Melee_Big>(-350);
        ring.Game.Run(1);
        for (int i = 0; i < 60; i++) Aside();
        Assert.InRange(Aside(), -180, -40);
    }

    [Fact]
    public void What_the_companion_points_at_is_clear_of_the_HUD_until_the_hero_aims_elsewhere()
    {
        using var scene = new PlayedScene("2_1");
        scene.WaitForControl();
        scene.Game.World.State.Do("peace");
        scene.Game.World.State.Do("equip Hook");
        scene.Place("removals/boxes come");
        scene.WaitForControl();
        scene.Game.RunUntil(() => scene.Hero.TinyFlyingFish.PointsAt is not null, 2);
        scene.Place("removals/button", 0, 100);
        float SeenAt(string thing) => GameCamera.Instance!.WorldToScreenPoint(scene.Get<Component>(thing).Object.Position).X;
        scene.Game.Run(2);
        Assert.InRange(SeenAt("removals/box"), 500, 700);
        Assert.InRange(GameCamera.Instance!.WorldToScreenPoint(scene.Hero.Position).X, 1500, 1700);
        scene.Game.Hands.Hold("pad.RightStickRight");
        scene.Game.Run(1.5f);
        Assert.InRange(SeenAt("removals/box"), -1000, 300);
    }

    [Fact]
    public void Who_runs_north_from_his_foes_keeps_his_head_in_the_picture()
    {
        using var scene = new PlayedScene("1_4");
        scene.WaitForControl();
        scene.Game.World.State.Do("peace");
        scene.Place("first one hears it/from the roots", 0, 300);
        scene.Protect();
        var template = scene.Game.World.Content.TemplatesWith<AbstractEnemy>().Find(one => one.Root.Find<AbstractEnemy>() is Enemy_VovOza_Melee_Big)!;
        var foe = template.Copy(scene.Hero.Position - 200 * Vector3.UnitZ).Find<AbstractEnemy>()!;
        foe.LifetimeController.InvokeOnActivate();
        scene.Game.Run(1.5f);
        Assert.InRange(foe.Height, 200, 280);                    // as it is seen: the picture keeps room for his head
        scene.Game.Hands.Hold("UP");
        float highest = 0;
        for (int i = 0; i < 260; i++)
        {
            scene.Game.Step();
            foe.Position = scene.Hero.Position + new Vector3(-200, 0, -300);
            highest = MathF.Max(highest, GameCamera.Instance!.WorldToScreenPoint(scene.Hero.Position).Y);
        }
        Assert.Equal("wet feet", SubAreaManager.Instance!.CurrentSubArea!.Identification.Name);
        Assert.InRange(highest, 700, 880);
    }
}
