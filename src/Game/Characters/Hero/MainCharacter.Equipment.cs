namespace vorel.Corvane.Characters;

// What he wears changes his numbers, and what he can do: an armour may roll in its own way, and each weapon strikes in its own.
public sealed partial class MainCharacter
{
    private static readonly Type[] sAttackArguments = [typeof(Character), typeof(Type), typeof(AttackInfo_MainCharWeapons)];

    /// <summary>In the order of the combo; the big blow is among them.</summary>
    public List<Type> StatesAttackWeaponEquipped { get; private set; } = [];
    public Type? StateSpecialAttackWeaponEquipped { get; private set; }
    /// <summary>Seconds.</summary>
    public float ChargeTimeSpecialAttackWeaponEquipped { get; private set; }

    private void SubscribeToEquipment()
    {
        InventoryManager.EventWillEquipArmor += HandleArmorWillEquipped;
        InventoryManager.EventWillEquipWeapon += HandleWeaponWillEquipped;
        InventoryManager.EventWillEquipLure += HandleLureWillEquipped;
        InventoryManager.EventWillEquipSet += HandleSetWillEquipped;
    }

    private void UnsubscribeFromEquipment()
    {
        InventoryManager.EventWillEquipArmor -= HandleArmorWillEquipped;
        InventoryManager.EventWillEquipWeapon -= HandleWeaponWillEquipped;
        InventoryManager.EventWillEquipLure -= HandleLureWillEquipped;
        InventoryManager.EventWillEquipSet -= HandleSetWillEquipped;
    }

    private void PutOnEquipment()
    {
        AddEquipableBuffsAndStates(InventoryManager.SelectedArmor);
        AddEquipableBuffsAndStates(InventoryManager.SelectedWeapon);
        AddEquipableBuffsAndStates(InventoryManager.SelectedLure);
        EnchantmentManager.Instance.CheckAndApplyEnchantment(InventoryManager.SelectedArmor);
        EnchantmentManager.Instance.CheckAndApplyEnchantment(InventoryManager.SelectedWeapon);
        if (InventoryManager.SelectedWeapon is { } weapon) InitializeComboLink(weapon);
        if (GameStateManager.ActiveGameState is not null) InventoryManager.RefreshEquipSet();
    }

    // ---- buffs and states of one thing

    public void AddEquipableBuffsAndStates(AbstractItem_Equipable? item)
    {
        if (item is null) return;
        foreach (var buff in item.EquipableBuffConfigs) BuffController.TryAddBuff(buff.Buff.Type!, new BuffDatapack_PercentagePower(buff.PercentagePower));
        AddEquipableStates(item.StatesToAdd);
        UpdateMaximumVelocity();
    }

    public void RemoveEquipableBuffsAndStates(AbstractItem_Equipable? item)
    {
        if (item is null) return;
        foreach (var buff in item.EquipableBuffConfigs) BuffController.TryRemoveBuff(buff.Buff.Type!);
        RemoveEquipableStates(item.StatesToAdd);
    }

    /// <summary>Each takes the place of what he does without it.</summary>
    public void AddEquipableStates(IEnumerable<ClassReference> states)
    {
        foreach (var reference in states)
        {
            var state = reference.Type!;
            if (StateMachine.ContainsState(state)) continue;
            foreach (var common in sBaseStates)
                if (state.IsSubclassOf(common)) StateMachine.RemoveState(common);
            StateMachine.AddState(state, this);
        }
    }

    public void RemoveEquipableStates(IEnumerable<ClassReference> states)
    {
        foreach (var reference in states)
        {
            var state = reference.Type!;
            StateMachine.RemoveState(state);
            foreach (var common in sBaseStates)
                if (state.IsSubclassOf(common) && !StateMachine.ContainsState(common)) StateMachine.AddState(common, this);
        }
    }

    // ---- something else is put on: the old thing is still the selected one

    private void HandleArmorWillEquipped(Item_Armor armor)
    {
        RemoveEquipableBuffsAndStates(InventoryManager.SelectedArmor);
        AddEquipableBuffsAndStates(armor);
        UpdateSpecialAttackChargeTime(null);
    }

    private void HandleWeaponWillEquipped(AbstractWeapon weapon)
    {
        RemoveEquipableBuffsAndStates(InventoryManager.SelectedWeapon);
        AddEquipableBuffsAndStates(weapon);
        UpdateSpecialAttackChargeTime(weapon);
        foreach (var attack in StatesAttackWeaponEquipped) StateMachine.RemoveState(attack);
        InitializeComboLink(weapon);
    }

    private void HandleLureWillEquipped(AbstractLure lure)
    {
        RemoveEquipableBuffsAndStates(InventoryManager.SelectedLure);
        AddEquipableBuffsAndStates(lure);
        UpdateSpecialAttackChargeTime(null);
    }

    /// <summary>What a whole set can do takes the place of what its parts can.</summary>
    private void HandleSetWillEquipped(EquipSet? set)
    {
        var old = InventoryManager.SelectedEquipSet;
        if (set is null && old is null) return;
        ClassReference[] armor = InventoryManager.SelectedArmor?.StatesToAdd ?? [], weapon = InventoryManager.SelectedWeapon?.StatesToAdd ?? [];
        RemoveEquipableStates(armor);
        RemoveEquipableStates(weapon);
        RemoveEquipableStates(old?.StatesToAdd ?? []);
        if (set is not null)
        {
            AddEquipableStates(set.StatesToAdd);
            return;
        }
        AddEquipableStates(armor);
        AddEquipableStates(weapon);
    }

    // ---- the blows of a weapon

    /// <param name="weapon">The selected one, unless another is about to be.</param>
    public void UpdateSpecialAttackChargeTime(AbstractWeapon? weapon)
    {
        if ((weapon ?? InventoryManager.SelectedWeapon) is { } charged)
            ChargeTimeSpecialAttackWeaponEquipped = charged.ChargeSpecialAttackTime * (1 + BuffControllerMainCharacter.LoadChargeAttackPercentage);
    }

    /// <summary>Each blow is told which one follows.</summary>
    public void InitializeComboLink(AbstractWeapon weapon)
    {
        StatesAttackWeaponEquipped = [.. weapon.AttackInfoDic.Keys];
        StateSpecialAttackWeaponEquipped = null;
        for (int i = 0; i < StatesAttackWeaponEquipped.Count; i++)
        {
            var attack = StatesAttackWeaponEquipped[i];
            bool isSpecial = IsSpecial(attack);
            if (isSpecial)
            {
                StateSpecialAttackWeaponEquipped = attack;
                UpdateSpecialAttackChargeTime(weapon);
            }
            int next = isSpecial ? -1 : StatesAttackWeaponEquipped.FindIndex(i + 1, state => !IsSpecial(state));
            var attackInfo = weapon.AttackInfoDic[attack]?.AttackInfo;
            if (attackInfo is null) StateFailures.Warn("MainCharacter - InitializeComboLink - weapon.AttackInfoDic CurrentAttack null");
            StateMachine.AddState(attack, sAttackArguments, [this, next < 0 ? null : StatesAttackWeaponEquipped[next], attackInfo]);
        }
        weapon.UpdateStaggerDuration(this);
    }

    private static bool IsSpecial(Type attack) => attack.IsSubclassOf(typeof(VudOverState_SpecialAttacking));

    /// <summary>Null if he doesn't know exactly that state.</summary>
    public AbstractVudOverState? GetStateByType(Type stateType)
    {
        if (StateMachine.ContainsState(stateType)) return StateMachine.GetStateByType(stateType) as AbstractVudOverState;
        StateFailures.Warn($"MainCharacter - GetStateByType - states.Length == 0 - {stateType.Name} - {StateMachine.GetStates().Count()}");
        return null;
    }

    /// <summary>The one state of that kind: how he rolls now, for example. Null for none, or for several.</summary>
    public Type? GetStateTypeOfType<T>() where T : AbstractVudOverState
    {
        Type? found = null;
        foreach (var state in StateMachine.GetStateTypes())
        {
            if (!state.IsAssignableTo(typeof(T))) continue;
            if (found is not null) return null;
            found = state;
        }
        return found;
    }
}
