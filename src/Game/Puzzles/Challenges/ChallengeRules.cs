using vorel.Corvane.Characters;

/// <summary>The hero doesn't strike.</summary>
public sealed class Challenge_AttackLocked : AbstractChallenge
{
    protected override void OnFirstFrame()
    {
        var hero = MainCharacter.Instance!;
        Manager.Change(isLocked => hero.AttackLock.SetLock(this, isLocked), true, before: false);
    }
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

    public override void OnChallengeStarted()
    {
        Manager.AtEnd(ReturnEquips);
        Equip([_weaponToUseInChallenge, _armorToUseInChallenge, _lureToUseInChallenge]);
        InventoryManager.IsEquipItemBlocked = true;                      // until ReturnEquips, however the attempt ends
    }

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

    /// <summary>Giving up ends it only with the scene: a bomb may still be in the air.</summary>
    public override void OnChallengeStarted() => Manager.Change(_lureToUseInChallenge.SetInfiniteLure, true, _lureToUseInChallenge.IsInfinite, ChallengeEnd.Completed);
}

/// <summary>Takes something from all attacks of whichever weapon the hero holds.</summary>
public abstract class AbstractWeakWeaponChallenge : AbstractChallenge
{
    private Action? mRestore;

    /// <summary>Answers with the way to undo it.</summary>
    protected abstract Action Weaken(AbstractAttackInfo attack);

    protected override void OnFirstFrame()
    {
        InventoryManager.EventWillEquipWeapon += WeakenOnly;
        Manager.AtEnd(() => WeakenOnly(null), ChallengeEnd.Destroyed);
        Manager.AtEnd(() => InventoryManager.EventWillEquipWeapon -= WeakenOnly, ChallengeEnd.Destroyed);
        Manager.Change(WeakenOnly, InventoryManager.SelectedWeapon, before: null);
    }

    private void WeakenOnly(AbstractWeapon? weapon)
    {
        mRestore?.Invoke();
        mRestore = null;
        if (weapon is null) return;
        foreach (var attack in weapon.AttackInfoDic.Values) mRestore = Weaken(attack.AttackInfo) + mRestore;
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
public sealed class HeartSpawnBlocker : AbstractChallenge
{
    protected override void OnFirstFrame() => Manager.Change(DropItemManager.SetHeartDrop, false, before: true, ChallengeEnd.Destroyed);
}
