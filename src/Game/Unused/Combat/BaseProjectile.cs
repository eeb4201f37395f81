using vorel.Corvane.Characters;

namespace vorel.Corvane.Projectiles;

public delegate void ProjectileHandler(BaseProjectile projectile);

/// <summary>Flies by itself, without being an attack, until it hits something or leaves its room. It does nothing before it is configured.</summary>
public abstract class BaseProjectile : Behaviour
{
    private PausableBehaviour mPausableBehaviour = null!;
    private ColliderProjector? mColliderProjector;
    private SubArea? mArea;
    private SceneObject? mCreator;
    private bool mIsAlive;

    public event ProjectileHandler? Removed;
    public event ProjectileHandler? RemovedFromArea;

    public bool NeedsToTravel { get; protected set; }
    public float Velocity { get; set; }                          // units a second
    public Vector3 Direction { get; set; }

    protected override void OnCreated()
    {
        mPausableBehaviour = Find<PausableBehaviour>() ?? Object.Add<PausableBehaviour>();
        mColliderProjector = FindBelow<ColliderProjector>();
    }

    protected override void OnDestroyed() => ForgetRooms();

    /// <param name="area">It ends with it.</param>
    /// <param name="creator">It never hits whoever fired it.</param>
    public virtual void Configure(Vector3 position, SubArea area, SceneObject creator)
    {
        (mArea, mCreator, mIsAlive) = (area, creator, true);
        Object.Position = position;
        if (SubAreaManager.Instance.Alive() is { } rooms) rooms.EventSubAreaDidChange += OnSubAreaDidChange;
    }

    public virtual void Shoot(float velocity, Vector3 direction)
    {
        (Velocity, Direction) = (velocity, direction);
        NeedsToTravel = true;
    }

    protected override void OnFixedStep()
    {
        if (mPausableBehaviour.IsPaused || !mIsAlive || !NeedsToTravel) return;
        Object.Position += Direction * (Velocity * Clock.FIXED_DELTA);
        if (mColliderProjector && mArea is not null && !mArea.Bounds.IntersectsXAndZOnly(mColliderProjector.CreatedCollider.Bounds))
        {
            RemovedFromArea?.Invoke(this);
            Remove();
        }
        FixedUpdateInternally();
    }

    protected virtual void FixedUpdateInternally() { }

    protected override void OnContactBegan(Touch touch)
    {
        if (!mIsAlive || touch.OtherObject == mCreator || touch.OtherObject.Find<BaseProjectile>() is not null) return;
        OnCollisionEnterInternally(touch, out bool destroyProjectile);
        if (destroyProjectile) Remove();
    }

    protected override void OnTriggerEntered(Touch touch)
    {
        if (!mIsAlive || touch.OtherObject.Find<ColliderContainer>() is not { } container || container.Owner && container.Owner.Object == mCreator) return;
        OnTriggerEnterInColliderContainer(container, out bool destroyProjectile);
        if (destroyProjectile) Remove();
    }

    protected virtual void OnCollisionEnterInternally(Touch collision, out bool destroyProjectile) => destroyProjectile = false;
    protected virtual void OnTriggerEnterInColliderContainer(ColliderContainer container, out bool destroyProjectile) => destroyProjectile = false;

    private void OnSubAreaDidChange(SubAreaManager rooms, bool _)
    {
        if (!Equals(rooms.CurrentSubArea?.Identification, mArea?.Identification)) Remove();
    }

    private void ForgetRooms()
    {
        if (SubAreaManager.Instance.Alive() is { } rooms) rooms.EventSubAreaDidChange -= OnSubAreaDidChange;
    }

    public void Remove()
    {
        if (!mIsAlive) return;
        mIsAlive = NeedsToTravel = false;
        ForgetRooms();
        RemoveInternally();
        Removed?.Invoke(this);
    }

    protected abstract void RemoveInternally();
}

/// <summary>Tells whom it hits, and leaves the damage to whoever listens. It flies through characters and ends at walls.</summary>
public class BaseEnemyProjectile : BaseProjectile
{
    public delegate void BaseEnemyProjectileDamageHandler(BaseEnemyProjectile projectile, Character damaged);

    [Content("what meets walls")] private Collider? _sceneCollider;

    public event BaseEnemyProjectileDamageHandler? DamageCaused;

    public Collider? SceneCollider => _sceneCollider;
    public AbstractAttackInfo? AttackInfo { get; private set; }

    public void Shoot(float velocity, Vector3 direction, AbstractAttackInfo attackInfo)
    {
        AttackInfo = attackInfo;
        Shoot(velocity, direction);
    }

    protected override void OnCollisionEnterInternally(Touch collision, out bool destroyProjectile)
    {
        var character = collision.OtherObject.Find<Character>();
        destroyProjectile = !character;
        if (character) CauseDamage(character, hitEnemies: false);
    }

    protected override void OnTriggerEnterInColliderContainer(ColliderContainer container, out bool destroyProjectile)
    {
        destroyProjectile = false;
        if (container.Owner) CauseDamage(container.Owner, hitEnemies: false);
    }

    public bool CauseDamage(Character character, bool hitEnemies)
    {
        if (character is MainCharacter || hitEnemies) DamageCaused?.Invoke(this, character);
        return false;
    }

    protected override void RemoveInternally() => Find<PoolElement>()!.OnPoolElementActionFinished();
}
