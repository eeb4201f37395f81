namespace vorel.Corvane.Props;

/// <summary>Lets the animator beside it play one of several clips, so that a row of the same plant doesn't move as one.</summary>
public sealed class AnimationControllerPicker : Behaviour
{
    [Content("without any, the animator is left alone")] private string[] _clips = [];

    protected override void OnCreated()
    {
        if (_clips.Length > 0) Find<Animator>()!.Play(RandomLook.OneOf(_clips));
    }

    protected override void OnAuthored(Action<string> complain)
    {
        foreach (string clip in _clips)
            if (Find<Animator>()?.HasClip(clip) != true) complain($"AnimationControllerPicker needs an Animator with the clip \"{clip}\"");
    }
}
