using vorel.Utils.Animations;

/// <summary>Throws the eye of the camera from place to place, as wildly at the end as at the beginning, even while time stands still.</summary>
public sealed class CameraShakeer : PausableBehaviour
{
    private SceneObject mEye = null!;
    private AbstractCodeAnimation? mCurrentShakeAnimation;
    private bool mDontStopCurrentAnimationUponAnotherPlay;

    protected override void OnCreated() => mEye = FindBelow<Camera>()!.Object;

    protected override void OnDestroyed() => Stop();

    /// <param name="minimumValue">How far it is thrown at least, along each axis of the ground; units.</param>
    /// <param name="duration">Seconds.</param>
    /// <param name="numberOfAdditionalFrames">How often it is thrown before it comes back.</param>
    /// <param name="dontStopUponAnotherPlay">Whoever calls before it is over is ignored.</param>
    public void Shake(float minimumValue, float maximumValue, float duration, int numberOfAdditionalFrames, bool dontStopUponAnotherPlay)
    {
        if (mCurrentShakeAnimation is not null && mDontStopCurrentAnimationUponAnotherPlay) return;
        Stop();
        mDontStopCurrentAnimationUponAnotherPlay = dontStopUponAnotherPlay;
        var times = new float[numberOfAdditionalFrames + 1];
        var places = new object[times.Length];
        for (int i = 0; i < times.Length; i++)
            (times[i], places[i]) = (duration * (i + 1) / times.Length, i == numberOfAdditionalFrames ? Vector3.Zero : new(Throw(), 0, Throw()));
        mCurrentShakeAnimation = new GameobjectLocalPositionAnimation(times, places, Vector3.Zero, false, Coordinate3D.X | Coordinate3D.Z);
        mCurrentShakeAnimation.AnimationEnded += (_, _) => mCurrentShakeAnimation = null;
        CodeAnimationManager.Instance.ActivateAnimation(mCurrentShakeAnimation, [mEye]);

        float Throw() => RandomSource.Range(-1f, 1f) * RandomSource.Range(minimumValue, maximumValue);
    }

    public void Stop()
    {
        if (mCurrentShakeAnimation is null) return;
        CodeAnimationManager.Instance.StopAndRemoveAnimation(mCurrentShakeAnimation);
        mEye.LocalPosition = default;
    }

    protected override void OnPauseStateChanged()
    {
        if (mCurrentShakeAnimation is null) return;
        if (IsPaused) CodeAnimationManager.Instance.PauseAnimation(mCurrentShakeAnimation);
        else CodeAnimationManager.Instance.ResumeAnimation(mCurrentShakeAnimation);
    }
}
