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
    /// <summary>Units further south, where the heads of enemies are seen: their feet may stand there.</summary>
    public const float HEADS = 90;

    [Content("carries the drawing, which lies flat")] private SceneObject _picture = null!;

    [Content("for enemies and bubbles, if the hero strikes: like the trigger, but further south")] private BoxCollider _heads = null!;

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
        ReachHeads(isHeros: dataPack.AttackLayer == NewConstants.LayerNumbers.PLAYER_ATTACK);
    }

    /// <summary>The hero strikes also enemies whose faces the arc is seen to cross, and bubbles, which hover; nobody behind him.</summary>
    private void ReachHeads(bool isHeros)
    {
        const int SEEN_NORTH_OF_THEIR_FEET = 1 << NewConstants.LayerNumbers.ENEMY_COMBAT | 1 << NewConstants.LayerNumbers.TRAP_ATTACK_SCENE;
        _heads.Enabled = isHeros;
        TriggerCollider.OverlookedLayers = isHeros ? SEEN_NORTH_OF_THEIR_FEET : 0;
        if (!isHeros) return;
        var (reach, at) = ((BoxCollider)TriggerCollider, TriggerCollider.Object);
        var south = Vector3.Transform(-Vector3.UnitZ, Quaternion.Conjugate(at.Parent!.LocalRotation)) * HEADS / (at.LocalScale * ObjectToScale.LocalScale);
        south.X = MathF.Max(0, south.X);
        (_heads.Object.LocalScale, _heads.Object.Layer, _heads.OverlookedLayers) = (at.LocalScale, at.Layer, ~SEEN_NORTH_OF_THEIR_FEET);
        (_heads.Center, _heads.Size) = (reach.Center + south / 2, reach.Size + Vector3.Abs(south));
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
        mSkinReceiver.Renderer.Enabled = false;
    }

    /// <summary>The arc appears with the first fixed step, in which it also hits: slash, flash, spark and hit pause fall on one frame.</summary>
    protected override void OnFixedUpdate() => mSkinReceiver.Renderer.Enabled = true;
}

public static class AttackDirections
{
    /// <summary>Over the ground, from east towards north.</summary>
    public static float Degrees(Vector3 direction) => float.RadiansToDegrees(MathF.Atan2(direction.Z, direction.X));
}
