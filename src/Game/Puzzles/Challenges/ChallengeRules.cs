using vorel.Corvane.Characters;

/// <summary>The hero doesn't strike.</summary>
public sealed class Challenge_AttackLocked : AbstractChallenge
{
    protected override void OnFirstFrame() => MainCharacter.Instance!.LockAttackInput = true;

    public override void HandleOnChallengeQuit() => MainCharacter.Instance!.LockAttackInput = false;
    public override void OnChallengeComplete() => HandleOnChallengeQuit();
}

/// <summary>Any damage fails the challenge.</summary>
public sealed class Challenge_NoTakeHit : AbstractChallenge
{
    protected override void OnFirstFrame() => MainCharacter.Instance!.DamageTook += _ => Report(false);
}

/// <summary>The enemies that stand there from the start fall at the first hit.</summary>
public sealed class Challenge_OneHitKillEnemy : AbstractChallenge
{
    private readonly List<AbstractEnemy> mEnemies = [];

    protected override void OnCreated() => World.FindAll(mEnemies);

    protected override void OnFirstFrame()
    {
        foreach (var enemy in mEnemies) enemy.CurrentLife = enemy.EnemyConfiguration.MaxLife = 1;
    }
}

/// <summary>A line that the hero must not cross while one of its enemies lives.</summary>
public sealed class Challenge_KillEnemyBeforeEnterCollider : AbstractChallenge
{
    [Content] private List<SceneObject> _enemies = [];

    protected override void OnTriggerEntered(Touch touch)
    {
        if (touch.Other.Hero() is not null && _enemies.Exists(enemy => enemy && enemy.Active && enemy.Find<AbstractEnemy>() is { IsDead: false, CurrentLife: > 0 })) Report(false);
    }
}

/// <summary>The hero must use this equipment, and gets his own back afterwards.</summary>
public sealed class Challenge_ForceEquipment : AbstractChallenge
{
    [Content] private AbstractWeapon? _weaponToUseInChallenge;
    [Content] private Item_Armor? _armorToUseInChallenge;
    [Content] private AbstractLure? _lureToUseInChallenge;

    private AbstractItem_Equipable?[] mOwnEquipment = [];

    protected override void OnCreated() => mOwnEquipment = [InventoryManager.SelectedWeapon, InventoryManager.SelectedArmor, InventoryManager.SelectedLure];

    protected override void OnFirstFrame() => World.Settings.Set(GameStateManager.CHALLENGE_MARK, 1);

    protected override void OnDestroyed() => InventoryManager.IsEquipItemBlocked = false;

    public override void OnChallengeStarted()
    {
        Equip([_weaponToUseInChallenge, _armorToUseInChallenge, _lureToUseInChallenge]);
        InventoryManager.IsEquipItemBlocked = true;
    }

    public override void HandleOnChallengeQuit() => ReturnEquips();
    public override void OnChallengeComplete() => ReturnEquips();

    private void ReturnEquips() => Equip(mOwnEquipment);

    private static void Equip(AbstractItem_Equipable?[] items)
    {
        InventoryManager.IsEquipItemBlocked = false;
        foreach (var item in items)
            if (item is not null) InventoryManager.EquipItem(item);
    }
}

/// <summary>A lure is never used up.</summary>
public sealed class Challenge_InfiniteLure : AbstractChallenge
{
    [Content] private AbstractLure _lureToUseInChallenge = null!;

    private bool mWasInfinite;

    protected override void OnCreated() => mWasInfinite = _lureToUseInChallenge.IsInfinite;
    protected override void OnDestroyed() => OnChallengeComplete();

    public override void OnChallengeStarted() => _lureToUseInChallenge.SetInfiniteLure(true);
    public override void OnChallengeComplete() => _lureToUseInChallenge.SetInfiniteLure(mWasInfinite);
}

/// <summary>Takes something from all attacks of whichever weapon the hero holds. Weapons outlive the scene, so they get it back by every road.</summary>
public abstract class AbstractWeakWeaponChallenge : AbstractChallenge
{
    private readonly Stack<Action> mRestores = [];

    /// <summary>Answers with the way to undo it.</summary>
    protected abstract Action Weaken(AbstractAttackInfo attack);

    protected override void OnFirstFrame()
    {
        InventoryManager.EventWillEquipWeapon += WeakenOnly;
        WeakenOnly(InventoryManager.SelectedWeapon);
    }

    protected override void OnDestroyed() => End();

    public override void HandleOnChallengeQuit() => End();
    public override void OnChallengeComplete() => End();

    private void End()
    {
        InventoryManager.EventWillEquipWeapon -= WeakenOnly;
        WeakenOnly(null);
    }

    private void WeakenOnly(AbstractWeapon? weapon)
    {
        while (mRestores.TryPop(out var restore)) restore();
        if (weapon is null) return;
        foreach (var attack in weapon.AttackInfoDic.Values) mRestores.Push(Weaken(attack.AttackInfo));
    }
}

public sealed class Challenge_WeaponWithoutDamage : AbstractWeakWeaponChallenge
{
    protected override Action Weaken(AbstractAttackInfo attack)
    {
        int damage = attack.BaseDamage;
        attack.BaseDamage = 0;
        return () => attack.BaseDamage = damage;
    }
}

public sealed class Challenge_WeaponWithoutDaze : AbstractWeakWeaponChallenge
{
    protected override Action Weaken(AbstractAttackInfo attack)
    {
        var daze = attack.DazeType;
        attack.SetDazeType(AbstractAttackInfo.DazeTypes.None);
        return () => attack.SetDazeType(daze);
    }
}

/// <summary>No hearts drop in its scene.</summary>
public sealed class HeartSpawnBlocker : Behaviour
{
    protected override void OnFirstFrame() => DropItemManager.SetHeartDrop(false);
    protected override void OnDestroyed() => DropItemManager.SetHeartDrop(true);
}
