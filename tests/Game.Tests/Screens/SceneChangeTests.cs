using Corvane.Game.Tests.Levels;

namespace Corvane.Game.Tests.Screens;

/// <summary>A scene can change under any open screen: by a tool, by the end of a session, by a hero who is carried off.</summary>
public sealed class SceneChangeTests : IDisposable
{
    private readonly PlayedScene mScene = new("Camp");

    public void Dispose() => mScene.Dispose();

    private T Item<T>(string name) where T : Asset => mScene.Game.World.Content.Asset<T>(name);

    private void Open(string screen)
    {
        switch (screen)
        {
            case "menu": ControllerHUD.Instance.OpenPlayerMenu(); break;
            case "question": ConfirmationView.Instance.OpenView("?", "", "No", null, "Yes", null, 0, true, 0); break;
            case "item": ControllerHUD.Instance.ItemPopup.ShowNewItemWindow(Item<AbstractItem>("Lure_Bomb"), 1); break;
            case "choice": ChooseItemView.Instance.OpenView([new(Item<AbstractItem>("Lure_Bomb"), 1)], _ => { }, null); break;
            case "dialog": DialogManager.StartDialog([new("LESSON_WAYPOINT_1", null)], LocalizationSheets.Other, pauseGame: true); break;
            case "rules":
                ChallengePortalView.Instance.SetChallengeQuest(null, ["a"], "HEADER_CHALLENGE_PORTAL");
                LayerManager.Instance.AddLayerOnTop(ChallengePortalView.Instance.Object, inputShallNotPass: true);
                break;
            case "waiting": WaitingServerResponseView.Instance.OpenView(null); break;
            case "quest":
                NewQuestView.Instance.SetQuest(Item<QuestData>("B2a_Pointed"));
                LayerManager.Instance.AddLayerOnTop(NewQuestView.Instance.Object, true);
                break;
        }
    }

    [Theory]
    [InlineData("menu")]
    [InlineData("question")]
    [InlineData("item")]
    [InlineData("choice")]
    [InlineData("dialog")]
    [InlineData("rules")]
    [InlineData("waiting")]
    [InlineData("quest")]
    public void The_next_scene_runs_whatever_was_open(string screen)
    {
        mScene.WaitForControl();
        Open(screen);
        mScene.Game.Run(1.5f);
        Assert.True(LayerManager.Instance.LayerCount > 0);
        mScene.GoTo("Camp");
        mScene.Game.Run(4);
        Assert.Equal((0u, 0u, 0u), (PhysicsPauseManager.Instance.NumberOfLocks, TimeScalePauseManager.Instance.NumberOfLocks, LogicalPauseManager.Instance.NumberOfLocks));
        Assert.Equal((false, true, 0), (FadeSimple.IsOn, OnScreenController.IsShowing, LayerManager.Instance.LayerCount));
    }
}
