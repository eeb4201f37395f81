using Corvane.Game.Tests.Enemies;
using vorel.Corvane.CameraManagement;

namespace Corvane.Game.Tests.Combat;

public sealed class CameraTests : IDisposable
{
    private sealed class Walker : ICameraFollowable
    {
        public Vector3 Position { get; set; }
        public Vector3 NormalizedOffset { get; set; }
        public float CameraOffsetVelocity => 1000;
        public float CameraOffset => 200;
        public float? CameraFollowTime { get; set; }
        public bool IsDestroyed => false;
    }

    private readonly HeadlessGame mGame = GameHost.InScene("gallery foundation");
    private readonly GameCamera mCamera;

    public CameraTests() => mCamera = mGame.World.Content.Template("Prefabs/GameCamera").Copy(new(0, 1000, 0)).Find<GameCamera>()!;

    public void Dispose() => mGame.Dispose();

    private static SubArea Room(float halfWidth, float halfDepth) => new(new((0, 1), (0, 1)), default, new(2 * halfWidth, 0, 2 * halfDepth), []);

    [Theory]
    [InlineData(1500, 1000, 1400, 900, 788.9f, -565.6f)]
    [InlineData(1500, 1000, -300, -200, -300, -1200)]
    [InlineData(1500, 1000, -1400, -900, -788.9f, -1434.4f)]
    [InlineData(10, 1000, 7, 0, 0, -1000)]                           // narrower than the picture
    [InlineData(1500, 300, 0, 260, 0, -734.4f)]                      // less deep: then one of its borders counts
    [InlineData(1500, 300, 0, 270, 0, -1265.6f)]
    public void It_sees_nothing_beside_the_room(float halfWidth, float halfDepth, float x, float z, float cameraX, float cameraZ) =>
        Assert.Equal(0, Vector3.Distance(new(cameraX, 1000, cameraZ), mCamera.GetFocusedPosition(new(x, 0, z), Room(halfWidth, halfDepth))), 0.1f);

    [Theory]
    [InlineData(2560, 1080)]
    [InlineData(1440, 1080)]
    public void A_room_of_one_cell_fills_every_screen_and_is_shown_around_its_middle_when_the_camera_sees_more(float width, float height)
    {
        Screen.Fit(new(width, height));
        mCamera.OrtographicSize = Constants.NORMAL_CAMERA_ORTOGRAPHIC_SIZE;
        var view = mCamera.CameraBehaviour.GetImprovedSize();
        Assert.True(view.X <= LevelGrid.CELL_WIDTH && view.Y <= LevelGrid.CELL_DEPTH);

        mCamera.OrtographicSize = Constants.GENERIC_BOSS_FIGHT_CAMERA_ORTOGRAPHIC_SIZE;
        var room = Room(LevelGrid.CELL_WIDTH / 2, LevelGrid.CELL_DEPTH / 2);
        Vector3 southWest = mCamera.GetFocusedPosition(new(-900, 0, -700), room), northEast = mCamera.GetFocusedPosition(new(900, 0, 700), room);
        Assert.Equal(0, width > height * 2 ? northEast.X - southWest.X : northEast.Z - southWest.Z, 0.1f);
    }

    [Theory]
    [InlineData(1480, 950, 838.9f, -355.6f)]
    [InlineData(-1480, -950, -838.9f, -1434.4f)]                     // nobody reaches southwards
    [InlineData(1400, 600, 788.9f, -565.6f)]
    public void Whoever_stands_at_a_border_is_seen_whole(float x, float z, float cameraX, float cameraZ) =>
        Assert.Equal(0, Vector3.Distance(new(cameraX, 1000, cameraZ), mCamera.ShowWhole(new(x, 0, z), mCamera.GetFocusedPosition(new(x, 0, z), Room(1500, 1000)))), 0.1f);

    [Fact]
    public void It_glides_after_whom_it_follows_but_not_when_the_screen_changes()
    {
        var walker = new Walker { CameraFollowTime = 0.5f };
        mCamera.Attach(walker, attachInstantly: true);
        walker.Position = new(300, 0, 0);
        mGame.Run(0.1f);
        Assert.InRange(mCamera.Position.X, 1, 250);
        Screen.Fit(new(1440, 1080));
        mGame.Run(0.04f);
        Assert.Equal(300, mCamera.Position.X, 0.1f);
    }

    [Theory]
    [InlineData(0.5f)]
    [InlineData(2)]
    public void It_goes_on_showing_a_place_when_the_screen_changes(float secondsBefore)
    {
        var room = Room(1500, 1000);
        mCamera.Attach(new Walker(), attachInstantly: true);
        mCamera.DetachAndFocusOnPosition(new(1400, 0, 0), 1, default, null, room, null);
        mGame.Run(secondsBefore);
        Assert.Equal(Vector3.Zero, mCamera.PositionBeforeDetach with { Y = 0, Z = 0 });
        Screen.Fit(new(1440, 1080));
        mGame.Run(0.04f);
        Assert.Equal(0, Vector3.Distance(mCamera.GetFocusedPosition(new(1400, 0, 0), room), mCamera.Position), 0.1f);
        Screen.Fit(new(2560, 1080));
        mGame.Run(1);
        Assert.Equal((mCamera.GetFocusedPosition(new(1400, 0, 0), room), false), (mCamera.Position, mCamera.IsMoving));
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
        walker.NormalizedOffset = new(-0.5f, 0, 0);
        mGame.Run(0.04f);
        Assert.Equal(400, mCamera.Position.X, 0.1f);                 // less far on the same side: at once
        walker.NormalizedOffset = -Vector3.UnitX;
        mGame.Run(0.2f);

        (walker.Position, walker.CameraFollowTime) = (new(900, 0, 300), 0.3f);
        mGame.Run(0.3f);
        Assert.InRange(mCamera.Position.X, 450, 690);
        mGame.Run(2);
        Assert.Equal(700, mCamera.Position.X, 0.1f);
    }

    [Fact]
    public void It_looks_where_the_hero_aims()
    {
        using var ring = new Ring();
        InventoryManager.EquipItem(ring.Game.World.Content.Assets<Lure_Hook>().First()!);
        ring.Game.Hands.Point(1700, 700);
        ring.Game.Hands.Hold("mouse.Right");
        ring.Game.Run(1);
        var (camera, hero) = (GameCamera.Instance!, ring.Hero);
        var ahead = camera.TargetPosition!.Value with { Y = 0, Z = camera.ToWorldZ(camera.TargetPosition.Value.Z) } - hero.Position;
        Assert.Equal(0, Vector3.Distance(200 * hero.LookingAngleInRadians.Build3DDirection(), ahead), 1f);
    }

    [Fact]
    public void It_shows_a_place_even_while_the_game_stands_still()
    {
        TimeScalePauseManager.Instance.Pause(this);
        int arrivals = 0;
        mCamera.DetachAndFocusOnPosition(new(600, 0, 100), 1, default, null, clampCurrentArea: true, () => arrivals++);
        mGame.Run(0.5f);
        Assert.Equal((300, 0), (MathF.Round(mCamera.Position.X), arrivals));
        mGame.Run(0.6f);
        Assert.Equal((new Vector3(600, 1000, -900), 1, false), (mCamera.Position, arrivals, mCamera.IsMoving));
        Assert.Equal(new(600, 0, 100), mGame.World.Sound.Listener!.Position with { Y = 0 });
        Assert.Equal(0, Vector3.Distance(new(600, 0, 100), mCamera.ScreenToWorldPoint(new(960, 540))), 0.01f);
        TimeScalePauseManager.Instance.Resume(this);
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
        PhysicsPauseManager.Instance.Pause(this);
        var held = eye.LocalPosition;
        mGame.Run(2);
        Assert.Equal(held, eye.LocalPosition);
        PhysicsPauseManager.Instance.Resume(this);
        Assert.InRange(Reach(0.5f), 0.5f, 9);
        Assert.InRange(Reach(0.35f), 0, 2);
        mGame.Run(0.1f);
        Assert.Equal(default, eye.LocalPosition);

        mCamera.CameraShake.StartShake(CustomCameraShake.Properties.WAYPOINT_SHAKE with { Duration = float.PositiveInfinity });
        mGame.Run(5);
        Assert.InRange(Reach(0.3f), 1, 7);                       // a tremble
        mCamera.CameraShake.StopShake();
        Assert.Equal(default, eye.LocalPosition);

        mCamera.Find<CameraShakeer>()!.Shake(10, 20, 1, 9, dontStopUponAnotherPlay: true);
        mCamera.Find<CameraShakeer>()!.Shake(0, 0, 0.1f, 1, dontStopUponAnotherPlay: false);
        Assert.InRange(Reach(0.9f), 5, 29);
        mGame.Run(0.3f);
        Assert.Equal(default, eye.LocalPosition);
    }
}
