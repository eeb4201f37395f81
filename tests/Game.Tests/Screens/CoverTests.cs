using vorel.Corvane.Views.LayerSystemViews;

namespace Corvane.Game.Tests.Screens;

public sealed class CoverTests : IDisposable
{
    private readonly HeadlessGame mGame = GameHost.InScene("gallery screens");
    private readonly List<string> mHeard = [];

    public CoverTests() => mGame.Run(0.1f);

    public void Dispose() => mGame.Dispose();

    [Theory]
    [InlineData("1_1", true)]
    [InlineData("1_2_C1", false)]                                        // challenges are not announced, but take their time
    public void A_place_is_named_for_a_moment(string area, bool isNamed)
    {
        var view = ViewLoader.LoadView(ViewsNames.LevelIntroView).Find<LevelIntroView>()!;
        view.OnDataPackReceived(new LevelIntroDatapack(AreaData.FindAreaBySceneName(area)));
        view.Object.Active = false;
        mGame.Run(2);                                                    // it waits until it is wanted
        view.Closed += _ => mHeard.Add("closed");
        view.ClosedAnimationEnded += _ => mHeard.Add("gone");
        view.Object.Active = true;
        LayerManager.Instance.AddLayerOnTop(view.Object, inputShallNotPass: true);
        mGame.Run(0.3f);
        var names = view.Object.Child("names")!;
        Assert.Equal((isNamed, 1f), (names.Active, names.Find<CanvasGroup>()!.Alpha));
        mGame.Run(0.95f);
        Assert.Empty(mHeard);
        mGame.Run(0.15f);
        Assert.Equal(["closed", "gone"], mHeard);
    }

    [Fact]
    public void What_a_clip_moves_stays_with_its_edge_of_the_screen()
    {
        var screen = mGame.World.Content.Template("Prefabs/Views/AchievementSign").Copy();
        UiRect whole = screen.Find<UiRect>()!, sign = screen.Child("sign")!.Find<UiRect>()!;
        screen.Find<Animator>()!.Play("Show", 0.5f);
        mGame.Step();
        float margin = whole.Edges.Z - sign.EdgesIn(whole).Z;
        Screen.Fit(new(2560, 1080));
        mGame.Run(0.1f);
        Assert.Equal((2560, margin), (whole.Width, whole.Edges.Z - sign.EdgesIn(whole).Z));
    }

    [Fact]
    public void The_dark_sheet_goes_with_the_last_who_wanted_it()
    {
        var sheet = FadeSimple.Instance;
        FadeSimple.EventBeginBGOn += () => mHeard.Add("on");
        FadeSimple.EventEndBGOn += () => mHeard.Add("dark");
        FadeSimple.EventBeginBGOff += () => mHeard.Add("off");
        for (int i = 0; i < 3; i++) sheet.OnStacked(this);
        mGame.Run(0.1f);
        sheet.OffStacked(this);
        sheet.OffStacked(this);
        Assert.Equal(["on"], mHeard);
        sheet.OffStacked(this);
        sheet.OffStacked(this);
        mGame.Run(0.5f);
        Assert.Equal(["on", "off"], mHeard);                             // it never became quite dark
        sheet.OnStacked(this);
        mGame.Run(0.3f);
        Assert.Equal("dark", mHeard[^1]);
        sheet.Off();
    }

    [Fact]
    public void Nobody_hears_the_player_behind_a_cover()
    {
        var cover = PoolManager.Instance.PopWithoutPoolElement<LoadingView>()!;
        cover.Show();
        ConfirmationView.Instance.OpenView("Hidden", "", "OK", () => mHeard.Add("ok"), true);
        mGame.Run(0.2f);
        mGame.Press("PAUSE");
        mGame.Run(0.3f);
        Assert.Empty(mHeard);
        cover.Close();
        mGame.Press("PAUSE");
        mGame.Run(0.3f);
        Assert.Equal(["ok"], mHeard);
    }
}
