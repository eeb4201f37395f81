namespace Corvane.Engine.Tests;

public sealed class PointerTests : IDisposable, IDeviceSource
{
    private sealed class Listener : Behaviour, IPointerEnter, IPointerExit, IPointerDown, IPointerUp, IPointerClick
    {
        public List<string> Heard { get; set; } = [];
        private void Say(string what, PointerEvent e) => Heard.Add($"{Name} {what}{(e.IsCancelled ? " cancelled" : "")}");
        public void OnPointerEnter(PointerEvent e) => Say("enter", e);
        public void OnPointerExit(PointerEvent e) => Say("exit", e);
        public void OnPointerDown(PointerEvent e) => Say("down", e);
        public void OnPointerUp(PointerEvent e) => Say("up", e);
        public void OnPointerClick(PointerEvent e) => Say("click", e);
    }

    private readonly World mWorld = new();
    private readonly List<string> mHeard = [];
    private Vector2 mPointer;
    private bool mIsDown;
    private Action<DeviceState>? mFingers;
    private float mWheel;

    public PointerTests() => mWorld.Input.Source = this;

    public void Dispose() => mWorld.Dispose();

    void IDeviceSource.Read(DeviceState devices)
    {
        devices.Pointer = mPointer;
        devices.Set(MouseButton.Left, mIsDown);
        devices.Wheel = mWheel;
        mWheel = 0;
        mFingers?.Invoke(devices);
    }

    /// <summary>"100,200" moves there; "down", "up" and "wait" are a frame each.</summary>
    private string Do(string steps)
    {
        foreach (string step in steps.Split(' '))
        {
            if (step.Contains(','))
            {
                string[] place = step.Split(',');
                mPointer = new(float.Parse(place[0]), float.Parse(place[1]));
            }
            else if (step != "wait") mIsDown = step == "down";
            mWorld.Step(1 / 60f);
        }
        string heard = string.Join(", ", mHeard);
        mHeard.Clear();
        return heard;
    }

    /// <summary>A screen with its own camera, far away from everything.</summary>
    private SceneObject Screen(string name, float depth)
    {
        var screen = mWorld.NewObject(name);
        screen.Position = new(0, depth * 3240 + 40_200, 20_000);
        screen.Add<Camera>(c => c.Depth = depth);
        screen.Add<Canvas>();
        return screen;
    }

    private SceneObject Box(string name, SceneObject parent, float x, float y, float width, float height, bool listens = true)
    {
        var box = mWorld.NewObject(name, parent);
        box.Add<UiRect>(r => (r.AnchorMin, r.AnchorMax, r.Pivot, r.AnchoredPosition, r.Size) = (default, default, default, new(x, y), new(width, height)));
        box.Add<UiImage>();
        if (listens) box.Add<Listener>(l => l.Heard = mHeard);
        return box;
    }

    [Fact]
    public void The_frontmost_picture_hears_the_pointer_and_the_up_goes_where_the_down_went()
    {
        var screen = Screen("screen", 1);
        var a = Box("a", screen, 100, 100, 200, 100);
        Box("b", screen, 250, 100, 200, 100);                                // over a's right end
        Assert.Equal("a enter", Do("150,150"));
        Assert.Equal("a exit, b enter", Do("280,150"));
        Assert.Equal("b down, b exit, a enter, b up", Do("down 150,150 up"));        // no click: it was let go elsewhere
        a.SiblingIndex = 1;
        a.Find<Listener>()!.Enabled = false;                                 // disabled components are told too
        Assert.Equal("a down, a up, a click", Do("280,150 down up"));
        a.Active = false;
        Assert.Equal("a exit, b enter", Do("wait"));
    }

    [Fact]
    public void Screens_in_front_are_asked_first_and_their_groups_decide_what_reaches_those_behind()
    {
        Box("behind", Screen("back", 1), 0, 0, 500, 500);
        var front = Screen("front", 1001);                                  // 3,283,440 units up
        var box = Box("box", front, 0, 0, 300, 300);
        var group = box.Add<CanvasGroup>();
        Assert.Equal("box enter", Do("100,100"));
        group.Interactable = false;
        Assert.Equal("box exit", Do("wait"));                                // it hears nothing, but still stands in the way
        group.BlocksPointers = false;
        Assert.Equal("behind enter", Do("wait"));
        (group.Interactable, group.BlocksPointers) = (true, true);
        Assert.Equal("behind exit, box enter", Do("wait"));
        front.Find<Camera>()!.Enabled = false;
        Assert.Equal("box exit, behind enter", Do("wait"));
    }

    [Fact]
    public void Masks_hide_from_the_pointer_too_and_children_speak_for_their_parents()
    {
        var screen = Screen("screen", 1);
        var window = Box("window", screen, 100, 100, 100, 100, false);
        window.Add<UiMask>();
        var button = Box("button", window, 50, 0, 200, 50);
        Box("label", button, 0, 0, 200, 50, false);
        Assert.Equal("button enter", Do("180,120"));
        Assert.Equal("button exit", Do("220,120"));
        button.LocalScale = Vector3.Zero;                                    // as buttons have it that are yet to grow
        Assert.Equal("", Do("150,100"));
    }

    [Fact]
    public void A_press_in_a_list_becomes_a_scroll_when_it_moves_far_enough()
    {
        var screen = Screen("screen", 1);
        var list = Box("list", screen, 100, 100, 200, 300, false);
        var content = mWorld.NewObject("content", list).Add<UiRect>(r => (r.AnchorMin, r.AnchorMax, r.Pivot, r.SizeDelta) = (new(0, 1), new(1, 1), new(0.5f, 1), new(0, 900)));
        var item = Box("item", content.Object, 0, 850, 200, 50);
        var bar = Box("bar", screen, 310, 100, 20, 300, false).Add<ScrollBar>();
        bar.Knob = Box("knob", bar.Object, 0, 0, 20, 30, false).Find<UiRect>();
        var heard = new List<float>();
        var view = list.Add<ScrollView>(s => (s.Content, s.VerticalBar) = (content, bar));
        view.ValueChanged += heard.Add;

        Assert.Equal("item enter, item down, item up, item click", Do("150,380 down 150,385 up"));
        Assert.Equal(1, view.Value);
        Assert.Equal("item down, item exit, item up cancelled", Do("down 150,390 150,500"));
        Assert.InRange(view.Value, 0.79f, 0.81f);                            // 120 of 600
        Assert.Equal(1 / 3f, bar.Size, 3);
        Assert.Equal(view.Value, bar.Value);
        Do("150,2000 up");
        Assert.Equal(0, view.Value);                                         // no further than the end

        Do("320,385 down 320,370 up");                                       // grabs the bar near its upper end
        Assert.InRange(view.Value, 0.9f, 1);
        view.Value = 0.5f;
        Assert.Equal(300, content.AnchoredPosition.Y, 1);
        content.Object.LocalPosition -= new Vector3(0, 150, 0);              // whoever moves the content moves the bar
        mWheel = -1;
        Do("150,200");
        Assert.InRange(bar.Value, 0.7f, 0.75f);
        for (int i = 0; i < 60; i++) mWorld.Step(1 / 60f);
        Assert.InRange(content.AnchoredPosition.Y, 255, 285);                // a notch further, then still
        Assert.Equal(view.Value, heard[^1]);
        Assert.NotNull(item);

        float before = content.AnchoredPosition.Y;
        mFingers = d => d.PutFinger(1, new(900, 900));                       // a thumb that rests somewhere
        Do("wait");
        foreach (int y in new[] { 200, 250, 300 })
        {
            mFingers = d => d.PutFinger(2, new(150, y));
            Do("wait");
        }
        Assert.Equal(before + 100, content.AnchoredPosition.Y, 1f);
    }

    [Fact]
    public void Sliders_follow_the_pointer_in_their_steps_even_beside_the_track()
    {
        var track = Box("track", Screen("screen", 1), 100, 100, 400, 30, false);
        var knob = Box("knob", track, 0, 0, 40, 40, false).Find<UiRect>()!;
        var heard = new List<float>();
        var slider = track.Add<UiSlider>(s => (s.Knob, s.Minimum, s.Maximum, s.WholeNumbers) = (knob, 1, 5, true));
        slider.ValueChanged += heard.Add;
        Do("190,115 down 420,600 900,115 up");
        Assert.Equal([2, 4, 5], heard);
        Assert.Equal(1, knob.AnchorMin.X);
        slider.Interactable = false;
        Do("120,115 down up");
        Assert.Equal(5, slider.Value);
    }

    [Fact]
    public void A_finger_that_goes_up_or_down_on_a_slider_scrolls_its_list()
    {
        var list = Box("list", Screen("screen", 1), 100, 100, 400, 300, false);
        var content = mWorld.NewObject("content", list).Add<UiRect>(r => (r.AnchorMin, r.AnchorMax, r.Pivot, r.SizeDelta) = (new(0, 1), new(1, 1), new(0.5f, 1), new(0, 900)));
        list.Add<ScrollView>(s => s.Content = content);
        var slider = Box("track", content.Object, 0, 700, 400, 40, false).Add<UiSlider>();
        void Swipe(params Vector2[] places)
        {
            foreach (var place in places)
            {
                mFingers = devices => devices.PutFinger(1, place);
                Do("wait");
            }
            mFingers = devices => devices.LiftFinger(1);
            for (int i = 0; i < 90; i++) Do("wait");             // the push has run out
        }
        Swipe(new(300, 220), new(302, 225), new(310, 270));
        Assert.Equal(0, slider.Value);
        float scrolled = content.AnchoredPosition.Y, at = 220 + scrolled;
        Assert.InRange(scrolled, 50, 250);
        Swipe(new(300, at), new(320, at + 4), new(400, at + 60));
        Assert.Equal(0.75f, slider.Value, 3);
        Assert.Equal(scrolled, content.AnchoredPosition.Y);
        Swipe(new Vector2(200, at));
        Assert.Equal(0.25f, slider.Value, 3);
        mFingers = devices => devices.PutFinger(1, new(300, at));
        Do("wait");
        mFingers = devices =>
        {
            devices.PutFinger(1, new(305, at + 100));
            devices.LiftFinger(1);
        };
        Do("wait wait");
        Assert.Equal(0.25f, slider.Value, 3);
    }

    [Fact]
    public void Clicks_run_what_content_bound_to_them()
    {
        var screen = Screen("screen", 1);
        var bell = screen.Add<Bell>();
        var button = Box("box", screen, 0, 0, 100, 100, false).Add<UiButton>();
        button.Clicked.Bind("Ring");                                         // looked for upwards
        Do("50,50 down up");
        button.Interactable = false;
        Do("down up");
        Assert.Equal(1, bell.Rung);
        button.Interactable = true;
        button.Clicked.Bind("Mute", screen);
        Do("down up");
        Assert.Equal(2, bell.Rung);
        Assert.Contains("\"Mute\" that no component of \"screen\" has", Assert.Single(Log.TakeErrors()));
    }

    private sealed class Bell : Behaviour
    {
        public int Rung { get; private set; }
        public void Ring() => Rung++;
    }

    [Fact]
    public void A_second_finger_holds_and_presses_things_of_its_own()
    {
        var screen = Screen("screen", 1);
        Box("stick", screen, 100, 100, 100, 100);
        Box("button", screen, 500, 100, 100, 100);
        mFingers = d => d.PutFinger(1, new(150, 150));
        Assert.Equal("stick enter, stick down", Do("wait"));
        mFingers = d => d.PutFinger(2, new(550, 150));
        Assert.Equal("button down", Do("wait"));
        mFingers = d => d.PutFinger(1, new(180, 150));
        Assert.Equal("", Do("wait"));
        mFingers = d => d.LiftFinger(2);
        Assert.Equal("button up, button click", Do("wait"));
        mFingers = d => d.LiftFinger(1);
        Assert.Equal("stick up, stick click, stick exit", Do("wait wait"));
    }

    [Fact]
    public void A_list_follows_the_second_thumb_when_the_first_is_lifted()
    {
        var screen = Screen("screen", 1);
        var list = Box("list", screen, 100, 100, 200, 300, false);
        var content = mWorld.NewObject("content", list).Add<UiRect>(r => (r.AnchorMin, r.AnchorMax, r.Pivot, r.SizeDelta) = (new(0, 1), new(1, 1), new(0.5f, 1), new(0, 5000)));
        Box("item", content.Object, 0, 0, 200, 5000);
        list.Add<ScrollView>(s => s.Content = content);
        void Put(int finger, float x, float y)
        {
            mFingers = device => device.PutFinger(finger, new(x, y));
            Do("wait");
        }
        foreach (float y in new[] { 150, 200, 250 }) Put(1, 150, y);
        foreach (float y in new[] { 150, 170 }) Put(2, 180, y);
        mFingers = device => device.LiftFinger(1);
        for (int i = 0; i < 90; i++) Do("wait");                 // the push has run out
        float before = content.AnchoredPosition.Y;
        foreach (float y in new[] { 250, 350 }) Put(2, 180, y);
        Assert.Equal(before + 180, content.AnchoredPosition.Y, 1f);
    }
}
