/// <summary>Where one attack begins, whose it is, and how it looks. Families of attacks add what else they must know.</summary>
/// <param name="direction">On the ground, of length 1.</param>
/// <param name="attackLayer">Decides whom it can hit: one of <see cref="NewConstants.LayerNumbers"/>.</param>
public class AttackDataPack(AbstractAttackInfo atkInfo, Vector3 position, Vector3 direction, SceneObject? attackOwner, int attackLayer)
{
    /// <summary>In the colours of a weapon.</summary>
    public AttackDataPack(AbstractAttackInfo atkInfo, Vector3 position, Vector3 direction, SceneObject? attackOwner, int attackLayer,
        IReadOnlyList<Sprite>? spriteList, Color spriteColor, Color greenChannel, Color blueChannel) : this(atkInfo, position, direction, attackOwner, attackLayer) =>
        (SpriteList, SpriteColor, GreenChannel, BlueChannel) = (spriteList, spriteColor, greenChannel, blueChannel);

    public AbstractAttackInfo AtkInfo { get; } = atkInfo;
    public Vector3 Position { get; } = position;
    public Vector3 Direction { get; } = direction;
    public SceneObject? AttackOwner { get; } = attackOwner;
    public int AttackLayer { get; } = attackLayer;

    public IReadOnlyList<Sprite>? SpriteList { get; }

    // Those that are all zero leave the template's own.
    public Color SpriteColor { get; }
    public Color GreenChannel { get; }
    public Color BlueChannel { get; }
}
