using static AbstractAttackInfo;

namespace vorel.Corvane.Weapons;

/// <summary>A head that is used up: it makes one attack where it hits, of the tier of the hero's weapon, and comes back.</summary>
public abstract class AbstractLureBehaviourWithAttack<TAttack> : AbstractLureBehaviour where TAttack : AbstractAttack
{
    [Content("one of these is used for each attack")] private AbstractLure _itemLure = null!;

    protected AttackInfo_MainCharWeapons AttackInfo => field ??= CreateAttackInfo();

    protected abstract AttackInfo_MainCharWeapons CreateAttackInfo();
    protected abstract AudioID GetAudioID_UsedLure();

    protected virtual AttackDataPack GetAttackDataPack(Vector3 attackPos, Vector3 attackDirection) =>
        new(AttackInfo, attackPos, attackDirection, Object, NewConstants.LayerNumbers.PLAYER_ATTACK);

    protected sealed override void InternalTryExecuteHookAction(Collider hitCollider, Vector3 collisionPoint, IHookPullable? pullable)
    {
        if (_itemLure.IsInfinite || InventoryManager.AmountOfItem(_itemLure) > 0) Attack(collisionPoint);
        PullHookBack();
    }

    /// <summary>Enemies are met where they are seen, but hit where they stand.</summary>
    private void Attack(Vector3 place)
    {
        if (InventoryManager.SelectedWeapon is { } weapon) AttackInfo.TierType = weapon.TierType;
        AudioManager.Play(GetAudioID_UsedLure(), Object.Position);
        AbstractAttack.Create<TAttack>(GetAttackDataPack(place, (place - Owner.Position).NormalizedIgnoringY()));
        Picture.Enabled = false;
        if (_itemLure.IsInfinite) return;
        InventoryManager.LoseItem(_itemLure, 1);
        SwapLureButton.Instance.Alive()?.UsedLure();
    }
}

[PoolElementDescriptor("Prefabs/Hooks/Lure_Bomb", 1)]
public sealed class LureBehaviour_Bomb : AbstractLureBehaviourWithAttack<Attack_BombExplosion>
{
    protected override AudioID GetAudioID_UsedLure() => AudioID.Attack_Explosion;

    protected override AttackInfo_MainCharWeapons CreateAttackInfo() =>
        new(DazeTypes.Knockdown, Interactors.BombInteractor, Interactors.BrokenRockInteractor, Interactors.LeverRustInteractor, Interactors.LeverInteractor,
            Interactors.PropInteractor, Interactors.CutBushInteractor) { BaseDamage = 180, AttackInitialSize = 2, AttackDuration = 0.25f };

    protected override AttackDataPack GetAttackDataPack(Vector3 attackPos, Vector3 attackDirection) =>
        new AttackDataPack_Bomb(AttackInfo, attackPos.RemoveY(), Vector3.Zero, Owner.Object, NewConstants.LayerNumbers.PLAYER_ATTACK, CustomCameraShake.Properties.EXPLOSION_SHAKE);
}

[PoolElementDescriptor("Prefabs/Hooks/Lure_Saw", 1)]
public sealed class LureBehaviour_Saw : AbstractLureBehaviourWithAttack<Attack_Saw>
{
    protected override AudioID GetAudioID_UsedLure() => AudioID.Default;

    protected override AttackInfo_MainCharWeapons CreateAttackInfo() =>
        new(DazeTypes.Daze, Interactors.CutBushInteractor, Interactors.CutPropInteractor, Interactors.PropInteractor, Interactors.CutBambooInteractor)
        { BaseDamage = 45, BaseAttackTranslation = 4000, AttackDuration = 8 };
}
