using System.Runtime.CompilerServices;
using vorel.Corvane.Characters;

namespace Corvane.Game.Tests.Levels;

/// <summary>A real scene after its intro, with the means to put the hero anywhere and to strike things.</summary>
public sealed class PlayedScene : IDisposable
{
    public HeadlessGame Game { get; }
    public MainCharacter Hero => MainCharacter.Instance!;

    public PlayedScene(string scene)
    {
        Game = GameHost.InScene(scene);
        WaitForIntro();
    }

    private void WaitForIntro()
    {
        Game.Run(0.1f);
        Game.RunUntil(() => OnScreenController.IsShowing || DialogManager.IsDialogHappening, 10);
    }

    /// <summary>The same game goes on in it.</summary>
    public void Reload()
    {
        Game.World.GoTo(Game.World.SceneName);
        WaitForIntro();
    }

    /// <summary>The same game goes on there, once all has been read that comes up.</summary>
    public void GoTo(string scene)
    {
        Game.World.GoTo(scene);
        Game.Run(0.1f);
        WaitForControl();
    }

    public void WaitForControl() => Game.RunUntil(() =>
    {
        if (LayerManager.Instance.LayerCount > 0 && Clock.Frame % 20 == 0) Game.Press(DialogManager.IsDialogHappening ? "TALK" : "COMMIT");
        return OnScreenController.IsShowing && Clock.Scale == 1 && LayerManager.Instance.LayerCount == 0 && (Fight.IsLockedIn || !QuestSystemManager.IsSequenceRunning);
    }, 30);

    /// <summary>By "ROOM/OBJECT".</summary>
    public T Get<T>(string path) where T : class => PlayDeeds.FindObject(path).Find<T>()!;

    public void Place(string path, float east = 0, float north = 0)
    {
        Game.World.State.Do($"place {path} {east} {north}");
        Game.Run(0.05f);
    }

    public void Strike(string path, params Interactors[] interactors)
    {
        PlayDeeds.Strike(path, interactors.Length > 0 ? interactors : [Interactors.LeverInteractor]);
        Game.Run(0.05f);
    }

    /// <summary>Nothing hurts the hero.</summary>
    public void Protect() => Hero.SetInvulnerabilityValue(CharacterDamageInvulnerabilitySources.Buff, true);

    public void KillHero() =>
        Hero.OnHitTook(Vector3.UnitX, new AttackInfo_Enemy(AbstractAttackInfo.DazeTypes.Daze) { BaseDamage = 2000 }, hitFeedback: true, forceDamage: true);

    /// <summary>Real seconds until it is so.</summary>
    public float TimeUntil(Func<bool> isSo, float atMost = 15, [CallerArgumentExpression(nameof(isSo))] string condition = "")
    {
        int start = Clock.Frame;
        Game.RunUntil(isSo, atMost, condition);
        return (Clock.Frame - start) / (float)Clock.FRAMES_PER_SECOND;
    }

    /// <summary>Until time has stopped and runs again.</summary>
    public void WatchShowcase()
    {
        Game.RunUntil(() => Clock.Scale == 0, 2);
        Game.RunUntil(() => Clock.Scale == 1, 20);
    }

    /// <summary>One quest has just ended: the card of the next waits until the banner has said so.</summary>
    public void MakeCardWaitForBanner()
    {
        Game.World.State.Do("quest A8_OwnHook completed");
        QuestStatus.Instance.AddNewStatus(new(Game.World.Content.Asset<QuestData>("B3_Swordfish")), QuestStatus.QuestStatusTypes.QUEST_FINISHED);
        QuestSystemManager.StartQuest(Game.World.Content.Asset<QuestData>("B1_LowWater"));
    }

    public void Dispose() => Game.Dispose();
}
