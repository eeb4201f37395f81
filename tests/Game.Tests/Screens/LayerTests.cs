namespace Corvane.Game.Tests.Screens;

public sealed class LayerTests : IDisposable
{
    private readonly HeadlessGame mGame = new();
    private readonly List<string> mHeard = [];

    public LayerTests()
    {
        mGame.World.NewObject("game").Add<Camera>();
        GameHost.CreateLayers();
    }

    public void Dispose() => mGame.Dispose();

    private static LayerManager Layers => LayerManager.Instance;

    /// <summary>Writes down what it is told, and takes whatever input it is asked about.</summary>
    private sealed class Page : IInputReceivable
    {
        public List<string> Heard { get; set; } = [];
        public int Questions { get; private set; }

        public override void OnStart() { }
        public override void OnLayerEffectStarted(bool removing) => Heard.Add(removing ? "leaves" : "comes");
        public override void OnLayerEffectFinished(bool removing) => Heard.Add(removing ? "is gone" : "is there");
        public override void OnHiddenBySceneChange() => Heard.Add("is hidden");

        public override bool OnTestGenericInput()
        {
            Questions++;
            return true;
        }
    }

    private Page NewPage(string name, Action<SceneObject>? addEffects = null)
    {
        var layer = new SceneObject(name);
        layer.Add<Camera>(camera => (camera.Enabled, camera.Depth) = (false, -1));
        var page = layer.Add<Page>();
        page.Heard = mHeard;
        var slice = new SceneObject("slice");
        slice.SetParent(layer);
        slice.Add<LayerSlice>();
        addEffects?.Invoke(slice);
        mGame.World.Insert(layer);
        return page;
    }

    private static (float, Vector3) PlaceOf(Page page) => (page.ThisCamera.Depth, page.Object.Position);

    [Fact]
    public void Each_layer_stands_above_the_last_and_far_away_from_it()
    {
        Page a = NewPage("a"), b = NewPage("b");
        Layers.AddLayerOnTop(a.Object, true);
        Layers.AddLayerOnTop(b.Object, true);
        Assert.Equal((1, new(0, 43440, 20000)), PlaceOf(a));
        Assert.Equal((2, new(0, 46680, 21000)), PlaceOf(b));
        mGame.Run(0.1f);
        Layers.RemoveLayer(b.Object, destroy: false);
        mGame.Run(0.1f);
        Assert.Equal((-1, false), (b.ThisCamera.Depth, b.ThisCamera.Enabled));
        Layers.AddLayerOnTop(b.Object, true);
        Assert.Equal((2, new(0, 46680, 22000)), PlaceOf(b));
    }

    [Theory]
    [InlineData(1280, 720, 540, 1920)]
    [InlineData(2048, 1536, 720, 1920)]
    [InlineData(2560, 1080, 540, 2560)]
    public void Layers_show_more_on_narrow_and_on_wide_screens(float width, float height, float size, float normalizedWidth)
    {
        Screen.Fit(new(width, height));
        var page = NewPage("a");
        Layers.AddLayerOnTop(page.Object, true);
        Assert.Equal((size, size), (LayerManager.RequiredOrtographicSize, page.ThisCamera.View.HalfHeight));
        Assert.Equal(normalizedWidth, LayerManager.NormalizedScreenWidth, 0.1f);
    }

    [Fact]
    public void Who_is_sent_away_while_still_coming_in_stays_until_all_of_it_is_there()
    {
        var page = NewPage("page", slice => slice.Add<LayerSliceEffectMovement>());
        Layers.AddLayerOnTop(page.Object, true);
        mGame.Run(0.5f);
        Layers.RemoveLayer(page.Object, destroy: true);
        Assert.Equal((1, true), (Layers.LayerCount, Layers.IsLayerUnderAdding(page.Object)));
        mGame.RunUntil(() => page.IsDestroyed, 2);
        Assert.Equal(["comes", "leaves", "is there", "is gone"], mHeard);
        Assert.Equal(0, Layers.LayerCount);
    }

    [Fact]
    public void Only_the_top_layer_is_asked_and_nobody_while_parts_move()
    {
        Page below = NewPage("below"), above = NewPage("above", slice => slice.Add<LayerSliceEffectMovement>());
        Layers.AddLayerOnTop(below.Object, true);
        mGame.Run(0.1f);
        int asked = below.Questions;
        Assert.True(asked > 0);
        Layers.AddLayerOnTop(above.Object, true);
        mGame.Run(0.5f);
        Assert.Equal((asked, 0), (below.Questions, above.Questions));
        mGame.Run(0.5f);
        Assert.True(below.Questions == asked && above.Questions > 0);
    }

    [Fact]
    public void A_change_of_scene_clears_all_layers_and_hides_those_that_outlive_it()
    {
        Page mortal = NewPage("mortal"), box = NewPage("box", slice => slice.Add<LayerSliceEffectMovement>());
        box.Object.KeptAcrossScenes = true;
        Layers.AddLayerOnTop(mortal.Object, true);
        Layers.AddLayerOnTop(box.Object, true);
        mGame.Step();
        mHeard.Clear();
        Layers.ClearAllLayers();
        Assert.Equal(["leaves", "leaves", "is hidden"], mHeard);
        Assert.Equal((0, false), (Layers.LayerCount, box.ThisCamera.Enabled));
        Assert.Equal(Vector3.Zero, box.Object.Children[0].LocalPosition);
        mGame.Run(1);
        Layers.AddLayerOnTop(box.Object, true);
        mGame.Run(1);
        Assert.Equal("is there", mHeard[^1]);
    }
}
