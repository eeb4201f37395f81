namespace vorel.Utils;

public static class AnimatorExtensions
{
    public static Clip? GetClip(this Animator? animator, string clipName) => animator ? animator.FindClip(clipName) : null;

    /// <summary>In seconds, when it plays at this speed.</summary>
    public static float GetAnimationLength(this Animator animator, string clipName, float animationSpeed = 1) => animator.ClipLength(clipName) / animationSpeed;

    /// <summary>Lets a clip last as long as wanted, if its state takes its speed from that number.</summary>
    /// <param name="desiredLength">Seconds.</param>
    public static void SetAnimationLength(this Animator animator, string clipName, string speedParameterName, float desiredLength) =>
        animator.SetNumber(speedParameterName, animator.GetAnimationLength(clipName) / desiredLength);

    public static bool HasParam(this Animator animator, string paramName) => animator.HasNumber(paramName);

    /// <summary>All parameters are such numbers.</summary>
    public static bool HasFloatParam(this Animator animator, string paramName) => animator.HasNumber(paramName);
}
