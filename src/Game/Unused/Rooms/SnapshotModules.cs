public sealed class ActivateObjectModule(SceneObject o) : ISnapshotModule
{
    public void Recover() => o.Active = true;
}

public sealed class SpriteModule(SpriteRenderer picture) : ISnapshotModule
{
    private readonly Sprite? mSprite = picture.Sprite;

    public void Recover() => picture.Sprite = mSprite;
}

/// <summary>The two don't touch each other.</summary>
public sealed class IgnoreCollisionModule(Collider one, Collider other) : ISnapshotModule
{
    public void Recover() => World.Current.Physics.Ignore(one, other);
}

/// <summary>Full life, on the difficulty of that moment.</summary>
public sealed class RestoreLifeModule(AbstractEnemy enemy) : ISnapshotModule
{
    public void Recover() => enemy.CurrentLife = enemy.EnemyConfiguration.MaxLife;
}

public sealed class CustomRestoreLifeModule(AbstractEnemy enemy, Func<int> life) : ISnapshotModule
{
    public void Recover() => enemy.CurrentLife = life();
}
