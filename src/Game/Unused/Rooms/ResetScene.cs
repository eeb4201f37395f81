/// <summary>The end of a level that has no exit: whoever reaches it finds himself in another scene.</summary>
public class ResetScene : Behaviour
{
    [Content("the other scene")] public string Scene { get; set; } = "1_71";

    /// <summary>The next scene finds it in <see cref="LoadingManager.CustomParameter"/>.</summary>
    protected virtual object? GetNextSceneParameters() => null;

    protected override void OnTriggerEntered(Touch touch)
    {
        if (touch.Other.HeroFeet() is null || LoadingManager.IsBusy) return;
        AbstractFadeView.CreateAndShow<BlackFadeView>(AbstractFadeView.Mode.FadeIn, withSaveSymbol: false)!.FadeEnded +=
            () => LoadingManager.LoadAnotherSceneWithAlias(BlackLoadingView.ALIAS, Scene, customParameter: GetNextSceneParameters());
    }
}
