/// <summary>A swing. Its position is the front of the arc; its trigger reaches back to the owner, so that nobody stands too near to be hit.</summary>
public abstract class AbstractSlashAttack : AbstractAttack
{
    protected const string SLASH_ANIMATION_NAME = "Slash";
    private const string SLASH_SPEED_MULTIPLIER_PARAMETER_NAME = "mSlashSpeedMultiplier";

    [Content("its X axis is turned into the direction of the blow")] private SceneObject _rotatableEmpty = null!;
    [Content("1 long in X; stretched back to the owner")] private SceneObject _objectToScaleWithSlashLimit = null!;

    private Animator mAnimator = null!;

    public override AttackType AttackType => AttackType.Melee;

    protected override void OnAwake() => mAnimator = FindBelow<Animator>()!;

    protected override void OnAttackConfigure(AttackDataPack dataPack)
    {
        float reach = Owner ? Vector3.Distance(Owner.Position.RemoveY(), dataPack.Position.RemoveY()) : 0;
        _objectToScaleWithSlashLimit.LocalScale = new(MathF.Max(1, reach / ObjectToScale.LocalScale.X), 1, 1);
        _rotatableEmpty.LocalEulerAngles = new(0, -AttackDirections.Degrees(Direction), 0);
        if (Duration > 0) mAnimator.SetAnimationLength(SLASH_ANIMATION_NAME, SLASH_SPEED_MULTIPLIER_PARAMETER_NAME, Duration);
    }

    protected override void OnAttackRun() => mAnimator.Play(SLASH_ANIMATION_NAME);
}

[PoolElementDescriptor("Prefabs/Attacks/Attack_Slash", 8)]
public sealed class Attack_Slash : AbstractSlashAttack
{
    private const float SPRAY = 14;                      // units of a picture that lie ahead of its arc

    [Content("carries the drawing, which lies flat")] private SceneObject _picture = null!;

    private AttackSkinReceiver mSkinReceiver = null!;

    protected override void OnAwake()
    {
        base.OnAwake();
        mSkinReceiver = Find<AttackSkinReceiver>()!;
    }

    protected override void OnAttackConfigure(AttackDataPack dataPack)
    {
        base.OnAttackConfigure(dataPack);
        mSkinReceiver.SetAppearance(dataPack, SLASH_ANIMATION_NAME);
        if (mSkinReceiver.Sprites is { Count: > 0 } sprites) PutArcOnFront(sprites[(sprites.Count - 1) / 2]);
    }

    /// <summary>Skins are drawn around different points. Westward blows are mirrored, so that all swing from north to south.</summary>
    private void PutArcOnFront(Sprite fullArc)
    {
        float side = Direction.X < 0 ? -1 : 1;
        float front = fullArc.Corner.X + fullArc.Size.X - SPRAY, middle = fullArc.Corner.Y + fullArc.Size.Y / 2;
        _picture.LocalScale = new(1, 1, side);
        _picture.LocalPosition = new(-front, _picture.LocalPosition.Y, -middle * side);
    }

    protected override void OnAttackRun()
    {
        base.OnAttackRun();
        mSkinReceiver.SetSlashIndex(1);
        HideUntilNextStep();
    }

    public void HideUntilNextStep() => mSkinReceiver.Renderer.Enabled = false;

    /// <summary>The arc appears with the first fixed step, in which it also hits: slash, flash, spark and hit pause fall on one frame.</summary>
    protected override void OnFixedUpdate() => mSkinReceiver.Renderer.Enabled = true;
}

public static class AttackDirections
{
    /// <summary>Over the ground, from east towards north.</summary>
    public static float Degrees(Vector3 direction) => float.RadiansToDegrees(MathF.Atan2(direction.Z, direction.X));
}
