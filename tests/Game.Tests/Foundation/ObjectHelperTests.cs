using vorel.sprites2d;
using vorel.sprites2d.TouchEffects;
using vorel.Utils.Animations;

namespace Corvane.Game.Tests.Foundation;

public sealed class ObjectHelperTests : IDisposable
{
    private readonly HeadlessGame mGame = new();
    private readonly SceneObject mRoot;

    public ObjectHelperTests() => mRoot = mGame.World.NewObject("root");

    public void Dispose() => mGame.Dispose();

    private SceneObject Picture(string name, SceneObject? parent, Vector3 position)
    {
        var picture = mGame.World.NewObject(name, parent);
        picture.LocalPosition = position;
        picture.Add<SpriteRenderer>(r => r.Sprite = Sprite.White);
        return picture;
    }

    [Fact]
    public void Families_are_walked_by_generation_and_searched_by_branch()
    {
        SceneObject a = mGame.World.NewObject("a", mRoot), b = mGame.World.NewObject("b", mRoot), a1 = mGame.World.NewObject("b", a);
        Assert.Equal([a, b, a1], mRoot.GetChildrenRecursively());
        Assert.Equal((a1, b), (mRoot.FindChild("b", recursively: true), mRoot.FindChild("b", recursively: false)));
        Assert.Equal((mRoot, mRoot), (a1.GetRoot(), mRoot.GetRoot()));

        var body = mRoot.Add<Body>();
        Assert.Same(body, a1.Add<BoxCollider>().GetComponentInAllLevels<Body>());
        Assert.Same(a1.Add<Body>(), a.Add<BoxCollider>().GetComponentInAllLevels<Body>());
    }

    [Fact]
    public void Bounds_hold_all_pictures_and_nothing_has_none()
    {
        Assert.Equal(default, mRoot.GetBounds(recursive: true, includeInactive: true));
        Picture("far", mRoot, new(10, 0, 0)).Active = false;
        Picture("near", mRoot, new(2, 0, 0));
        Assert.Equal((1f, 9f), (mRoot.GetSize(true, false).X, mRoot.GetSize(true, true).X));
        mRoot.LocalScale = new(2, 3, -4);
        mRoot.Flip(Coordinate3D.X | Coordinate3D.Z, true);
        Assert.Equal(new(-2, 3, -4), mRoot.LocalScale);
        SceneObject? nobody = null;
        nobody.SetActiveCustom(true);
    }

    [Fact]
    public void Anchored_things_stick_to_the_edges_of_the_view()
    {
        mRoot.Add<Camera>();
        var badge = Picture("badge", mRoot, new(7, 7, 3));
        badge.LocalScale = new(100, 50, 1);
        var anchored = badge.Add<AnchoredPositioningBehaviour>(a =>
            (a.ReferenceAnchorForX, a.InternalAnchorForX, a.Offset) = (ExternalXAnchor.Right, InternalXAnchor.Right, new(-10, 5)));
        Assert.Equal(new(960 - 50 - 10, 7, 3), badge.LocalPosition);
        anchored.ReferenceAnchorForY = ExternalYAnchor.Bottom;
        anchored.Commit();
        Assert.Equal(-540 + 5, badge.LocalPosition.Y);
        Screen.Fit(new(2400, 1080));
        mGame.Step();
        Assert.Equal(1200 - 50 - 10, badge.LocalPosition.X);
        Screen.Fit(new(1920, 1080));

        badge.Add<WindowTransform>().WindowPosition = default;
        Assert.Equal(0, Vector3.Distance(new(-960, 540, 3), badge.Position), 2);
    }

    [Theory]
    [InlineData(1280, 720, 1)]
    [InlineData(2048, 1536, 0.75f)]
    [InlineData(2400, 1080, 1.25f)]
    public void Scaled_things_and_camera_sizes_follow_the_shape_of_the_screen(float width, float height, float scale)
    {
        mRoot.Add<ResolutionScaler>();
        var camera = mRoot.Add<Camera>();
        mGame.Step();
        Screen.Fit(new(width, height));
        mGame.Step();
        Assert.Equal(scale, mRoot.LocalScale.X, 0.001f);
        camera.HalfHeight = camera.GetOrtographicSizeByCameraWidth(1000);
        Assert.Equal(1000, camera.GetCameraDrawingSize().X, 0.01f);
    }

    [Fact]
    public void Particles_play_by_the_unscaled_clock_and_tell_their_end()
    {
        var emitter = mRoot.Add<ParticleEmitter>(e => (e.Pictures, e.PerSecond, e.Duration, e.StartsByItself) = ([Sprite.White], 20, 0.5f, false));
        var events = new List<string>();
        mRoot.Add<ParticleSystemEvents>(e =>
        {
            e.OnStartPlaying += _ => events.Add("start");
            e.OnFinishedPlaying += _ => events.Add("end");
        });
        var player = mRoot.Add<UnscaledParticleSystemPlayer>();
        player.Finished += _ => events.Add("finished");
        mGame.Step();
        Clock.Scale = 0;
        player.Play();
        mGame.Run(0.45f);
        Assert.Equal(["start"], events);
        mGame.Run(0.1f);
        emitter.Clear();
        emitter.Stop();
        mGame.Step();
        Assert.Equal(["start", "finished", "end"], events);
    }

    [Fact]
    public void Pressed_buttons_darken_and_parts_of_screens_fade()
    {
        var picture = Picture("button", mRoot, default).Find<SpriteRenderer>()!;
        picture.Color = new(1, 1, 0.5f, 0.5f);
        var effect = mRoot.Add<Sprite2dDarkeningEffect>();
        mGame.Step();
        effect.OnTouchBegan();
        Assert.Equal((155 / 255f, 1f), (picture.Color.R, picture.Color.A));
        effect.OnTouchEnded();

        var fade = mRoot.Add<Sprite2dLayerSliceEffectFade>();
        fade.Init(removing: false);
        Assert.Equal(0, picture.Color.A);
        for (int i = 0; i < 60; i++)
        {
            mGame.Step();
            if (fade.UpdateEffect(Clock.UnscaledDelta)) break;
        }
        Assert.Equal(new(1, 1, 0.5f, 0.5f), picture.Color);
    }

    [Fact]
    public void Colliders_are_prepared_by_number()
    {
        var owner = mRoot.Add<MultipleColliderOwner>();
        var five = owner.PrepareColliders<BoxCollider>(5);
        Assert.Equal(five.Take(3), owner.PrepareColliders<BoxCollider>(3));
        Assert.Equal([true, true, true, false, false], five.Select(c => c.Enabled));
        Assert.Equal(7, owner.PrepareColliders<BoxCollider>(7).Length);
    }

    [Fact]
    public void Cursors_come_back_from_both_ends()
    {
        var cursor = new BidirecionalEnumerator<int>([1, 2, 3]);
        cursor.Reset(fromStart: true);
        Assert.Equal([true, true, true, false, false], new[] { cursor.Move(true), cursor.Move(true), cursor.Move(true), cursor.Move(true), cursor.Move(true) });
        Assert.Equal((true, 3), (cursor.Move(false), cursor.Current));
        Assert.Equal((InternalXAnchor.Right, 2), (InternalXAnchor.Left.Next(), InternalXAnchor.Left.Index()));
    }
}
