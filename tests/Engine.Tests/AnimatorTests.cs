using static Corvane.Engine.Tests.SmallFigure;

namespace Corvane.Engine.Tests;

public sealed class AnimatorTests : IDisposable
{
    private const float FRAME = 1 / 60f;

    private readonly World mWorld = new();
    private readonly List<string> mHeard = [];

    public void Dispose()
    {
        mWorld.Dispose();
        Log.TakeErrors();
    }

    private sealed class Ear : Behaviour
    {
        public Action<string>? Heard { get; set; }
        public void Step() => Heard?.Invoke("step");
        public void Sound(int number) => Heard?.Invoke("sound " + number);
        public void Face(DayOfWeek day) => Heard?.Invoke("face " + day);
    }

    private Animator NewAnimator(Figure figure, Action<Animator>? configure = null)
    {
        var root = new SceneObject("somebody");
        FigureTree.Build(root, figure);
        root.Add<Ear>();
        root.Add(configure);
        var copy = new Template("somebody", root).Copy();
        copy.Find<Ear>()!.Heard = mHeard.Add;
        return copy.Find<Animator>()!;
    }

    private void Frames(int count, float seconds = FRAME)
    {
        for (int i = 0; i < count; i++) mWorld.Step(seconds);
    }

    private string Heard()
    {
        string heard = string.Join(", ", mHeard);
        mHeard.Clear();
        return heard;
    }

    private static readonly Clip sStrike = Clip("Strike", 20, false,
        [new(0, "Sound", "7"), new(10, "Step", ""), new(20, "Face", "Monday")],
        Poses("body", (0, PartPose.Rest, ClipEase.Line), (10, PartPose.Rest with { Turn = 90, Y = -8 }, ClipEase.Hold), (20, PartPose.Rest, ClipEase.Line)),
        Sprites("arm", (0, "fist"), (15, "")),
        Sprites("blade", (0, "Blur")));

    private static readonly Clip sWalk = Clip("Walk", 10, true, [new(0, "Step", ""), new(5, "Sound", "1")],
        Poses("arm", (0, PartPose.Rest, ClipEase.Line), (5, PartPose.Rest with { Turn = -40 }, ClipEase.Line)));

    [Fact]
    public void A_clip_moves_its_parts_and_the_next_one_puts_them_back()
    {
        var animator = NewAnimator(With(sStrike, sWalk));
        var tree = animator.Find<FigureTree>()!;
        SceneObject body = tree.Part("body")!, arm = tree.Part("arm")!;
        animator.Play("Strike");
        Frames(5);
        Assert.Equal(5, animator.NormalizedTime * 20, 3);
        Assert.Equal(new Vector3(0, 5 + 4, 0), body.LocalPosition);
        Assert.Equal(315, body.LocalEulerAngles.Z, 2);                        // clips turn clockwise
        Assert.Equal("fist", arm.Find<SpriteRenderer>()!.Sprite!.Name);
        Frames(10);
        Assert.Null(arm.Find<SpriteRenderer>()!.Sprite);
        animator.Play("Walk", 0.25f);
        Assert.Equal((new Vector3(0, 5, 0), 20f), (body.LocalPosition, MathF.Round(arm.LocalEulerAngles.Z, 2)));
        Assert.Equal("arm", arm.Find<SpriteRenderer>()!.Sprite!.Name);
        Frames(5);                                                            // a loop leads from its last key back to its first
        Assert.Equal(20, arm.LocalEulerAngles.Z, 2);
    }

    [Theory]
    [InlineData(1, 22, "sound 7, step, face Monday")]
    [InlineData(6, 4, "sound 7, step, face Monday")]
    [InlineData(6, 2, "sound 7, step")]
    [InlineData(1, 9, "sound 7")]
    [InlineData(1, 10, "sound 7, step")]
    public void Events_come_once_and_in_order_however_long_the_frames_are(int clipFramesPerStep, int steps, string expected)
    {
        NewAnimator(With(sStrike)).Play("Strike");
        Frames(steps, clipFramesPerStep * FRAME);
        Assert.Equal(expected, Heard());
    }

    [Fact]
    public void Loops_call_their_events_in_every_round_and_a_left_state_calls_none()
    {
        var animator = NewAnimator(With(sWalk, sStrike));
        animator.Play("Walk");
        Frames(5, 0.1f);                                                      // 30 clip frames
        Assert.Equal("step, sound 1, step, sound 1, step, sound 1, step", Heard());
        animator.Find<Ear>()!.Heard = what => { mHeard.Add(what); if (what == "sound 1") animator.Play("Strike", 0.6f); };
        Frames(3, 0.1f);                                                      // the next step of "Walk" lay in the same frame
        Assert.Equal("sound 1, face Monday", Heard());
    }

    [Fact]
    public void It_plays_backwards_at_the_speed_of_a_number_and_while_time_stands_still()
    {
        var animator = NewAnimator(With(sStrike), a => (a.Speed, a.Unscaled) = (-1, true));
        animator.SetNumber("SpeedMultiplier", 2);
        Clock.Scale = 0;
        animator.Play("Strike", 1);
        Frames(5);
        Assert.Equal(0.5f, animator.NormalizedTime, 3);
        Frames(5);
        Assert.Equal((0f, false), (animator.NormalizedTime, animator.IsPlaying));
        Assert.Equal("face Monday, step, sound 7", Heard());
    }

    [Fact]
    public void Switched_off_it_keeps_its_place_and_a_pooled_copy_begins_anew()
    {
        var root = new SceneObject("chest");
        FigureTree.Build(root, With(sStrike));
        root.Add<Animator>();
        ContentField.Of(typeof(Animator), "start")!.Set(root.Find<Animator>()!, "Strike");
        var copy = new Template("chest", root).Copy();
        var animator = copy.Find<Animator>()!;
        Frames(10);
        animator.Enabled = false;
        Frames(5);
        Assert.Equal(0.5f, animator.NormalizedTime, 3);
        animator.Enabled = true;
        Frames(1);
        Assert.Equal(0.55f, animator.NormalizedTime, 3);
        copy.Active = false;
        copy.Active = true;
        Assert.Equal(("Strike", 0f), (animator.CurrentState, animator.NormalizedTime));
        copy.Active = false;
        animator.Play("Strike", 0.5f);
        animator.Rebind();
        Assert.Equal(new Vector3(0, 5, 0), animator.Find<FigureTree>()!.Part("body")!.LocalPosition);
    }

    [Fact]
    public void A_cross_fade_starts_the_new_state_at_once_and_takes_the_limbs_along_the_short_way()
    {
        var spin = Clip("Spin", 10, false, [], Poses("body", (0, PartPose.Rest with { Turn = 350, ScaleX = -1 }, ClipEase.Hold)));
        var animator = NewAnimator(With(spin, sWalk));
        var body = animator.Find<FigureTree>()!.Part("body")!;
        animator.Play("Spin");
        animator.CrossFade("Walk", 0.1f);
        Frames(3);
        Assert.Equal(("Walk", 5f, 1f), (animator.CurrentState, MathF.Round(body.LocalEulerAngles.Z, 2), body.LocalScale.X));
        Frames(4);
        Assert.Equal(Quaternion.Identity, body.LocalRotation);
        animator.CrossFade("Spin", 0.25f);                                    // longer than the clip itself
        Frames(16);
        Assert.Equal(10, body.LocalEulerAngles.Z, 2);
    }

    [Fact]
    public void A_missing_clip_counts_as_a_second_and_is_reported_once()
    {
        var lines = new List<string>();
        var writer = Log.Writer;
        Log.Writer = line => lines.Add(line.Text);
        try
        {
            var animator = NewAnimator(With(sStrike));
            Assert.Equal((1f, 1 / 3f), (animator.ClipLength("Dance"), animator.ClipLength("Strike")));
            animator.Play("Dance");
            Frames(30);
            Assert.Equal(0.5f, animator.NormalizedTime, 2);
        }
        finally { Log.Writer = writer; }
        Assert.Contains("\"small\" has no clip \"Dance\"", Assert.Single(lines));
        Assert.Single(Log.TakeErrors());
    }

    [Fact]
    public void Triggers_lead_to_states_and_a_state_can_lead_on()
    {
        var animator = NewAnimator(With(sStrike, sWalk), a => ContentField.Of(typeof(Animator), "states")!.Set(a, new AnimatorState[]
        {
            new() { Name = "Hit", Clip = "Strike", Trigger = "Ouch", Speed = 2, Next = "Walk" },
        }));
        animator.Trigger("Ouch");
        Assert.Equal(("Hit", "Strike"), (animator.CurrentState, animator.CurrentClip));
        Frames(9);
        Assert.Equal("Hit", animator.CurrentState);
        Frames(1);
        Assert.Equal("Walk", animator.CurrentState);
    }

    [Fact]
    public void It_holds_and_wears_other_drawings_and_the_clip_chooses_their_pictures()
    {
        var sword = new Figure("sword", [new("Idle", -1, default, Picture("sword"), new Dictionary<string, Sprite>()),
            new("Blur", -1, default, Picture("blurred sword"), new Dictionary<string, Sprite>()) { IsHidden = true }], []);
        var animator = NewAnimator(With(sStrike, sWalk));
        var tree = animator.Find<FigureTree>()!;
        var blade = tree.Part("blade")!.Find<SpriteRenderer>()!;
        tree.Hold("blade", sword);
        Assert.Equal("sword", blade.Sprite!.Name);
        animator.Play("Strike");
        Assert.Equal("blurred sword", blade.Sprite!.Name);
        var armor = new Figure("armor", [new("arm", -1, default, Picture("iron arm"), new Dictionary<string, Sprite> { ["fist"] = Picture("iron fist") }),
            new("blade", -1, default, null, new Dictionary<string, Sprite>())], []);
        var arm = tree.Part("arm")!.Find<SpriteRenderer>()!;
        tree.Wear(armor);
        Assert.Equal(("iron fist", "blurred sword"), (arm.Sprite!.Name, blade.Sprite!.Name));
        animator.Play("Walk");
        Assert.Equal("iron arm", arm.Sprite!.Name);
        tree.Wear(tree.Figure);
        Assert.Equal("arm", arm.Sprite!.Name);
        tree.Hold("blade", null);
        Assert.Null(blade.Sprite);
    }

    [Fact]
    public void The_drawing_decides_what_is_there_and_the_shadow_stays_on_the_ground()
    {
        var jump = Clip("Jump", 10, false, [], Poses("root", (0, PartPose.Rest with { X = 12, Y = -250 }, ClipEase.Hold)));
        var animator = NewAnimator(With(jump));
        var tree = animator.Find<FigureTree>()!;
        Assert.Same(tree.Part("arm"), animator.Object.Child("figure/rig/body/arm"));
        Assert.False(tree.Part("stump")!.Active);
        tree.Show("broken", true);
        Assert.True(tree.Part("stump")!.Active);
        animator.Play("Jump");
        var shadow = tree.Part("shadow")!;
        Assert.Equal((new Vector3(12, 0, 0), 0.5f), (shadow.Position, shadow.LocalScale.X));
        Assert.Equal(new Vector2(20, 8), shadow.Find<SpriteRenderer>()!.Sprite!.Size);
        Assert.Equal(5 + 250, tree.Part("body")!.Position.Y / MathF.Sqrt(2), 2);
    }
}
