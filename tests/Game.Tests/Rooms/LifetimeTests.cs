namespace Corvane.Game.Tests.Rooms;

public sealed class LifetimeTests : IDisposable
{
    private sealed class Door : BehaviourWithLifetime
    {
        public int Angle, Updates, Activations;

        protected override Snapshot InternalAwake()
        {
            foreach (var part in Object.Children) part.Find<SpriteRenderer>()!.Enabled = part.Name != "shadow";
            return new(new CacheModule<int>(Angle, angle => Angle = angle));
        }

        protected override void OnActivate() => Activations++;
        protected override void OnSleep() { }
        protected override void InternalUpdate() => Updates++;
    }

    private readonly HeadlessGame mGame = new();
    private readonly Door mDoor;
    private readonly SpriteRenderer mShadow, mWing;
    private readonly BaseObjectLifetimeController mLifetime;

    public LifetimeTests()
    {
        var o = new SceneObject("door");
        mLifetime = o.Add<AreaObjectLifetimeController>();
        mDoor = o.Add<Door>();
        (mShadow, mWing) = (Part("shadow"), Part("wing"));
        mGame.World.Insert(o);

        SpriteRenderer Part(string name)
        {
            var part = new SceneObject(name);
            part.SetParent(o);
            return part.Add<SpriteRenderer>();
        }
    }

    public void Dispose() => mGame.Dispose();

    [Fact]
    public void It_wakes_as_it_was_made()
    {
        mLifetime.InvokeOnActivate();
        (mShadow.Enabled, mDoor.Angle) = (true, 90);
        mLifetime.InvokeOnSubAreaAwake();                // it is awake: nothing happens
        Assert.Equal(90, mDoor.Angle);
        mGame.Run(0.1f);
        int updates = mDoor.Updates;
        Assert.Equal(6, updates);

        mLifetime.InvokeOnSleep();
        mGame.Run(0.1f);
        Assert.Equal((updates, false, false), (mDoor.Updates, mWing.Enabled, mDoor.Enabled));

        mLifetime.InvokeOnActivate();
        Assert.Equal((0, true, false, 2), (mDoor.Angle, mWing.Enabled, mShadow.Enabled, mDoor.Activations));
        mDoor.PausableBehaviour.Pause(true);
        mGame.Run(0.1f);
        Assert.Equal(updates, mDoor.Updates);
    }

    [Fact]
    public void After_a_lasting_change_it_wakes_as_it_was_then()
    {
        mLifetime.InvokeOnActivate();
        (mWing.Enabled, mDoor.Angle) = (false, 90);
        mDoor.RefreshOriginalStatesOfRendereresAndBehaviours(true);
        mLifetime.InvokeOnSleep();
        mLifetime.InvokeOnActivate();
        Assert.Equal((90, false), (mDoor.Angle, mWing.Enabled));
    }

    [Fact]
    public void Whoever_asks_to_be_left_alone_when_it_is_made_never_goes_off()
    {
        var o = new SceneObject("hidden checkpoint");
        o.Add<AreaObjectLifetimeController>();
        o.Add<LeftAlone>();
        mGame.World.Insert(o);
        o.Find<AreaObjectLifetimeController>()!.InvokeOnSleep();
        Assert.True(o.Find<LeftAlone>()!.Enabled);
    }

    [Fact]
    public void Modules_put_back_what_they_are_named_after()
    {
        using var ring = new Enemies.Ring();
        var slug = ring.Place<Enemy_Slug_Regular>(400);
        slug.CurrentLife = 1;
        slug.Object.Active = false;
        new Snapshot(new ActivateObjectModule(slug.Object), new RestoreLifeModule(slug)).Recover();
        Assert.Equal((true, slug.EnemyConfiguration.MaxLife), (slug.Object.Active, slug.CurrentLife));
        new CustomRestoreLifeModule(slug, () => 7).Recover();
        Assert.Equal(7, slug.CurrentLife);

        var picture = slug.FindBelow<SpriteRenderer>()!;
        var sprite = picture.Sprite;
        var module = new SpriteModule(picture);
        picture.Sprite = null;
        module.Recover();
        Assert.True(sprite is not null && picture.Sprite == sprite);
    }

    private sealed class LeftAlone : Behaviour
    {
        protected override void OnCreated() => Find<AreaObjectLifetimeController>()!.RemoveOriginalStatesOfRendereresAndBehaviours();
    }
}
