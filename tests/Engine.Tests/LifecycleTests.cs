namespace Corvane.Engine.Tests;

public sealed class LifecycleTests : IDisposable
{
    private readonly World mWorld = new();

    public void Dispose()
    {
        mWorld.Dispose();
        sHeard.Clear();
        Log.TakeErrors();
    }

    private static readonly List<string> sHeard = [];

    private sealed class Listener : Behaviour
    {
        [Content] public Listener? Friend { get; set; }
        public string FailsIn { get; set; } = "";

        private void Say(string what)
        {
            sHeard.Add($"{Name} {what}");
            if (FailsIn == what) throw new InvalidOperationException("planned");
        }

        protected internal override void OnCreated() => Say("created");
        protected internal override void OnEnabled() => Say("on");
        protected internal override void OnFirstFrame() => Say("first");
        protected internal override void OnFixedStep() => Say("fixed");
        protected internal override void OnFrame() => Say("frame");
        protected internal override void OnLateFrame() => Say("late");
        protected internal override void OnDisabled() => Say("off");
        protected internal override void OnDestroyed() => Say("destroyed");
    }

    private string Heard()
    {
        string heard = string.Join(", ", sHeard);
        sHeard.Clear();
        return heard;
    }

    [Fact]
    public void Callbacks_come_in_their_order_and_only_while_active()
    {
        var a = mWorld.NewObject("a");
        var listener = a.Add<Listener>();
        Assert.Equal("a created, a on", Heard());
        mWorld.Step(0.02f);
        Assert.Equal("a first, a fixed, a frame, a late", Heard());
        listener.Enabled = false;
        a.Active = false;                        // no second "off"
        mWorld.Step(0.02f);
        Assert.Equal("a off", Heard());
        listener.Enabled = true;
        a.Active = true;
        a.Destroy();
        Assert.True(a);                          // lives to the end of the frame
        mWorld.Step(0.02f);
        Assert.Equal("a on, a fixed, a frame, a late, a off, a destroyed", Heard());
        Assert.False(a);
        Assert.True(listener == null);
    }

    [Fact]
    public void An_error_ends_one_callback_not_the_frame()
    {
        mWorld.NewObject("a").Add<Listener>(l => l.FailsIn = "frame");
        mWorld.NewObject("b").Add<Listener>();
        mWorld.Step(0.001f);
        Assert.EndsWith("a frame, b frame, a late, b late", Heard());
        Assert.Contains("Listener.OnFrame on \"a\"", Assert.Single(Log.TakeErrors()));
    }

    [Fact]
    public void A_new_scene_begins_when_the_old_one_is_gone_and_all_its_objects_stand()
    {
        mWorld.NewObject("old").Add<Listener>();
        mWorld.NewObject("kept").KeptAcrossScenes = true;
        Heard();
        SceneObject a = new("a"), b = new("b");
        a.Add<Listener>();
        b.Add<Listener>();
        mWorld.SceneLoaded += name => sHeard.Add($"{name} loaded");
        mWorld.OpenScene("new", [a, b]);
        mWorld.Step(0.001f);
        Assert.Equal("old off, old destroyed, a created, b created, a on, b on, new loaded, a first, b first, a frame, b frame, a late, b late", Heard());
        Assert.NotNull(mWorld.FindObject("kept"));
    }

    [Fact]
    public void Who_fails_when_a_scene_or_the_world_ends_keeps_nobody_from_hearing_of_it()
    {
        var words = new List<string>();
        mWorld.SceneLoaded += _ => throw new InvalidOperationException("planned");
        mWorld.SceneLoaded += words.Add;
        mWorld.Ending += () => throw new InvalidOperationException("planned");
        mWorld.Ending += () => words.Add("the end");
        mWorld.OpenScene("new", []);
        mWorld.Dispose();
        Assert.Equal(["new", "the end"], words);
        Assert.Equal(2, Log.TakeErrors().Length);
    }

    [Fact]
    public void A_dying_object_may_set_its_neighbour_free()
    {
        SceneObject parent = mWorld.NewObject("parent"), saviour = mWorld.NewObject("saviour", parent), saved = mWorld.NewObject("saved", parent), last = mWorld.NewObject("last", parent);
        saviour.Add<Saviour>(s => s.Saves = saved);
        parent.Add<Saviour>(s => s.Saves = last);            // too late: children end before
        last.Add<Listener>();
        Heard();
        parent.Destroy();
        mWorld.Step(0.001f);
        Assert.Equal([saved], mWorld.Roots);
        Assert.True(saved.ActiveInHierarchy);
        Assert.EndsWith("last destroyed", Heard());
    }

    private sealed class Saviour : Behaviour
    {
        public SceneObject? Saves { get; set; }
        protected internal override void OnDestroyed() => Saves!.SetParent(null);
    }

    [Fact]
    public void At_time_scale_0_only_fixed_steps_stand_still()
    {
        mWorld.NewObject("a").Add<Listener>();
        mWorld.Step(0.001f);
        Heard();
        Clock.Scale = 0;
        mWorld.Step(0.1f);
        Assert.Equal("a frame, a late", Heard());
        Assert.Equal((0f, 0.1f), (Clock.Delta, Clock.UnscaledDelta));
    }

    [Fact]
    public void Copies_of_a_template_refer_to_themselves_and_start_fresh()
    {
        SceneObject root = new("root"), child = new("child");
        child.SetParent(root);
        var friend = child.Add<Listener>();
        root.Add<Listener>(l => (l.Friend, l.FailsIn) = (friend, "nowhere"));
        Assert.Empty(sHeard);                    // a template never runs
        var copy = new Template("t", root).Copy(new(5, 0, 0));
        var top = copy.Find<Listener>()!;
        Assert.Same(copy.Child("child")!.Find<Listener>(), top.Friend);
        Assert.Equal("", top.FailsIn);           // not a content member
        Assert.Equal(new Vector3(5, 0, 0), copy.Position);
        Assert.Equal("root created, child created, root on, child on", Heard());
    }

    [Fact]
    public void Places_stay_when_the_parent_changes_and_are_exact_far_away()
    {
        var far = mWorld.NewObject("far");
        far.Position = new(0, 3_280_000, 0);
        far.LocalScale = new(2, 1, -1);
        far.EulerAngles = new(0, 90, 0);
        var child = mWorld.NewObject("child");
        child.Position = new(10, 3_280_001, 3);
        child.SetParent(far);
        Assert.True(Vector3.Distance(new(10, 3_280_001, 3), child.Position) < 1e-5f);
        child.LocalPosition = new(0, 0.1f, 0);
        Assert.Equal(0.1f, child.Placement.PlaceFrom(0, 3_280_000, 0).Y, 4);
        child.SetParent(null);
        Assert.Equal(new Vector3(1, 1, 1), Vector3.Round(child.LocalScale, MidpointRounding.ToEven));
    }

    /// <summary>A weapon whose bearer looks away is mirrored, and what sparkles at its tip was as large as the screen at some angles.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(44)]
    [InlineData(90)]
    public void What_hangs_on_something_mirrored_keeps_its_size(float angle)
    {
        var weapon = mWorld.NewObject("weapon");
        weapon.LocalScale = new(-1, 1, 1);
        weapon.LocalEulerAngles = new(0, 0, angle);
        var spark = mWorld.NewObject("spark");
        spark.SetParent(weapon);
        Assert.Equal(1, spark.Placement.Right.Length(), 3);
    }

    [Theory]
    [InlineData(10, 200, 30)]
    [InlineData(90, 45, 0)]
    [InlineData(0, 0, 359)]
    public void Angles_come_back_as_they_were_set(float x, float y, float z)
    {
        var o = mWorld.NewObject("o");
        o.EulerAngles = new(x, y, z);
        var read = o.EulerAngles;
        Assert.Equal((x, y, z), (MathF.Round(read.X, 2), MathF.Round(read.Y, 2), MathF.Round(read.Z, 2)));
    }
}
