using vorel.Corvane.Characters;

/// <summary>
/// The hero owns every weapon, armour and lure, and has energy for any special attack. Next page: next weapon; confirm: next armour;
/// back: next kind of roll. A new weapon begins at the start, with the sparring partner back in place.
/// </summary>
public sealed class ArsenalGallery : Behaviour
{
    private static readonly Type[] sRolls =
    [
        typeof(VudOverState_Rolling), typeof(VudOverState_Rolling_Fat), typeof(VudOverState_Rolling_SpikedArmor), typeof(VudOverState_Rolling_SpikedArmor_Fat),
        typeof(VudOverState_Rolling_Ninja), typeof(VudOverState_Rolling_Ninja_Grumbold), typeof(VudOverState_Rolling_Wizard),
    ];

    [Content("whom the hero practises on")] private Character _partner = null!;
    [Content("from the hero to the partner; units")] private Vector3 _distance = new(130, 0, 0);

    private int mHits, mFullLife;

    private static MainCharacter Hero => MainCharacter.Instance!;

    protected override void OnCreated()
    {
        GameStateManager.BeginUnsavedGame();
        foreach (var item in World.Content.Assets<AbstractItem>())
            if (item is AbstractItem_Equipable or Item_Upgrade_Energy) InventoryManager.SetItemOnInventory(new(item, item.MaxAmount));
        InventoryManager.SelectedLure ??= World.Content.Assets<Lure_Hook>().First();
    }

    protected override void OnFirstFrame()
    {
        InventoryManager.OnWeaponChanged += BeginAnew;
        _partner.DamageTook += _ => mHits++;
        World.State.Add("arsenal", () => new
        {
            Weapon = InventoryManager.SelectedWeapon?.Name,
            Armor = InventoryManager.SelectedArmor?.Name,
            Lure = InventoryManager.SelectedLure?.Name,
            Hits = mHits,
        });
    }

    protected override void OnDestroyed() => InventoryManager.OnWeaponChanged -= BeginAnew;

    protected override void OnFrame()
    {
        mFullLife = Math.Max(mFullLife, _partner.CurrentLife);
        if (!Hero.IsFree || Hero.StateMachine.CurrentState is not VudOverState_Idle) return;
        if (!Hero.EnergyBarController.IsSpecialAttackAvailable) Hero.EnergyBarController.CompleteFillSpecialAttackBar();
        if (ControllerManager.TestCommandDown(Commands.TAB_NEXT)) EquipNext(InventoryManager.SelectedWeapon);
        if (ControllerManager.TestCommandDown(Commands.COMMIT_COMMAND)) EquipNext(InventoryManager.SelectedArmor);
        if (ControllerManager.TestCommandDown(Commands.BACK_COMMAND)) LearnNextRoll();
    }

    private void EquipNext<T>(T? current) where T : AbstractItem_Equipable
    {
        List<T> all = [.. World.Content.Assets<T>()];
        if (current is Item_Armor) ForgetRoll();
        InventoryManager.EquipItem(all[(all.IndexOf(current!) + 1) % all.Count]);
    }

    private static void LearnNextRoll()
    {
        int next = (Array.IndexOf(sRolls, Hero.GetStateTypeOfType<VudOverState_Rolling>()) + 1) % sRolls.Length;
        ForgetRoll();
        Hero.AddEquipableStates([new(sRolls[next])]);
    }

    private static void ForgetRoll()
    {
        if (Hero.GetStateTypeOfType<VudOverState_Rolling>() is { } roll && roll != sRolls[0]) Hero.RemoveEquipableStates([new(roll)]);
    }

    private void BeginAnew()
    {
        Hero.Position = Object.Position;
        _partner.Position = Object.Position + _distance;
        _partner.CurrentLife = mFullLife;
        mHits = 0;
        Hero.AttachToCamera(attachInstantly: true);
    }
}
