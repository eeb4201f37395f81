using Corvane.Game.Tests.Quests;
using static InAppReviewManager;

namespace Corvane.Game.Tests.Online;

public sealed class ReviewTests : QuestFixture
{
    private const string PAGE = "https://example.org/rate";

    public ReviewTests() : base("4_4")
    {
        Game.World.Settings.Set(OnlineServices.REVIEW_ADDRESS_SETTING, PAGE);
        Scene.Reload();
    }

    private bool IsAsked => Ask("layers[0].name") == nameof(InAppReviewView);

    private void StepIn()
    {
        Scene.Place($"{Game.World.Find<InAppReviewTrigger>()!.FindAbove<RoomPlan>()!.Name}/a calm moment");
        Game.Run(0.5f);
    }

    private void Answer(params string[] keys)
    {
        Assert.True(IsAsked);
        foreach (string key in keys) Game.Press(key);
        Game.Run(0.6f);
        Assert.False(IsAsked);
    }

    [Fact]
    public void The_trigger_asks_once_a_visit_until_the_player_declines()
    {
        StepIn();
        Answer("PAUSE");
        Assert.False(GetReviewDone());
        Scene.Reload();
        StepIn();
        Answer("LEFT", "COMMIT");
        Assert.True(State.hasDoneReview && new Settings(Game.World.Data.In("settings.json")).Has("InAppReviewDone"));
        Scene.Reload();
        Assert.Null(Game.World.Find<InAppReviewTrigger>());
    }

    [Fact]
    public void The_title_asks_once_after_the_ending()
    {
        SetGameFinished(true);
        Game.World.GoTo("MainMenu");
        Game.Run(1);
        Answer("PAUSE");
        Game.World.GoTo("MainMenu");
        Game.Run(1);
        Assert.False(IsAsked);
    }

    [Fact]
    public void Nobody_is_asked_for_a_rating_that_he_cannot_give()
    {
        Game.World.Settings.Set(OnlineServices.REVIEW_ADDRESS_SETTING, "");
        Scene.Reload();
        Assert.Null(Game.World.Find<InAppReviewTrigger>());
        SetGameFinished(true);
        Game.World.GoTo("MainMenu");
        Game.Run(1);
        Assert.Equal((false, false), (IsAsked, GetReviewDone()));
        Game.World.Settings.Set(OnlineServices.REVIEW_ADDRESS_SETTING, PAGE);
        Game.World.GoTo("MainMenu");
        Game.Run(1);
        Assert.True(IsAsked);
    }
}
