using vorel.Corvane.Characters;

/// <summary>What the hero fights with. Each class fights in its own way: its table names the hero's attack states, and the attack that each one makes.</summary>
public abstract partial class AbstractWeapon : AbstractItem_Equipable
{
    protected const Interactors OF_ALL_WEAPONS = Interactors.PropInteractor | Interactors.CutBushInteractor | Interactors.CutPropInteractor | Interactors.LeverInteractor;
    private const float MINIMUM_POS_TRANSLATION_STUNNING_DURATION = 0.4f;        // seconds

    [Content("how strong it is, and its level", Kind = typeof(AbstractTier))] private ClassReference _tier = new(typeof(Tier1));
    [Content("colours the blade and its attacks")] private Color _tint = Color.White;
    [Content("the drawing whose pictures a plain slash shows, one after the other")] private Figure _slash = null!;

    /// <summary>Before each attack that it makes.</summary>
    public event Action? OnCreatingAttackEvent;

    public Type TierType => _tier.Type!;
    public Color SpriteColor => _tint;
    [Content("for attacks that are recoloured by channel; all zero leaves their own")] public Color GreenChannel { get; private set; }
    [Content("like greenChannel")] public Color BlueChannel { get; private set; }

    public IReadOnlyList<Sprite> SlashSpriteList => field ??= [.. _slash.Parts.Select(part => part.Sprite!)];
    protected override IEnumerable<string> SpriteNames => ["Idle", "Blur", "Trail"];
    public override IReadOnlyList<string> InventorySpritesNames => [$"{Figure.Name}/MenuBig"];

    /// <summary>Where the lure hangs, seen from the grip of a weapon that points up; units.</summary>
    public abstract Vector3 LureWeaponLocalPosition { get; }
    /// <summary>Where the line leaves the weapon in the casting arm, seen from the shoulder.</summary>
    public abstract Vector3 LureCasterLocalPosition { get; }
    /// <summary>The place of the lure on the drawing, which points right.</summary>
    public Vector2 Eyelet => new(LureWeaponLocalPosition.Y, -LureWeaponLocalPosition.X);

    // ---- the special attack

    /// <summary>Seconds that the button is held.</summary>
    public virtual float ChargeSpecialAttackTime => 1;
    /// <summary>Units a second.</summary>
    public virtual float VelocityMaxOfOwnerWhenChargingSpecialAttack => 300;
    public abstract float EnergyCostToSpecialAttack { get; }
    public abstract float EnergyAbsorbedByHit { get; }
    public bool HasSpecialAttack => AttackInfoDic.GetAt(AttackInfoDic.Count - 1).Value.AttackInfo.IsSpecial;

    // ---- the table

    /// <summary>What its attacks can cut, break and switch.</summary>
    protected abstract Interactors GetInteractors();

    /// <summary>The steps of its combo in their order.</summary>
    protected abstract (Type State, AttackConfigurationMainCharacter Attack)[] GetComboAttackInfoDic();

    /// <summary>Empty for a weapon without a special attack.</summary>
    protected abstract (Type State, AttackConfigurationMainCharacter Attack)[] GetSpecialAttackInfoDic();

    /// <summary>Made once and shared: what a challenge changes in an entry holds until it is undone.</summary>
    public OrderedDictionary<Type, AttackConfigurationMainCharacter> AttackInfoDic => field ??= BuildTable();

    private OrderedDictionary<Type, AttackConfigurationMainCharacter> BuildTable()
    {
        var table = new OrderedDictionary<Type, AttackConfigurationMainCharacter>();
        foreach (var (state, attack) in GetComboAttackInfoDic().Concat(GetSpecialAttackInfoDic()))
        {
            attack.AttackInfo.TierType = TierType;
            attack.AttackInfo.IsSpecial = state.IsSubclassOf(typeof(VudOverState_SpecialAttacking));
            table.Add(state, attack);
        }
        return table;
    }

    /// <param name="slashExitPosition">A child of the rod whose parent's y axis points where the hero strikes; it is moved out to the attack's distance.</param>
    /// <param name="direction">On the ground, of length 1.</param>
    public void CreateSlashAttack(Type attackState, SceneObject slashExitPosition, Vector3 direction, SceneObject attackOwner)
    {
        OnCreatingAttackEvent?.Invoke();
        var attack = AttackInfoDic[attackState];
        slashExitPosition.LocalPosition = Vector3.UnitY * attack.AttackInfo.DistanceOfOwner;
        attack.CreateAttack(slashExitPosition.Position, direction, attackOwner, GetAttackSpriteList(attackState), SpriteColor, GreenChannel, BlueChannel);
    }

    /// <summary>Rings have pictures of their own.</summary>
    public virtual IReadOnlyList<Sprite>? GetAttackSpriteList(Type attackState) => AttackInfoDic[attackState].AttackType == typeof(Attack_Slash) ? SlashSpriteList : null;

    /// <summary>Whoever is hit stays stunned until the next step of the combo can reach them.</summary>
    public void UpdateStaggerDuration(MainCharacter mainCharacter)
    {
        foreach (var (state, attack) in AttackInfoDic)
        {
            float stagger = (mainCharacter.GetStateByType(state) as AbstractVudOverState_Attacking)?.CalculateStaggerDuration() ?? 0;
            attack.AttackInfo.PosTranslationStunningDuration = MathF.Max(stagger - attack.AttackInfo.AttackReceiverTranslationDuration, MINIMUM_POS_TRANSLATION_STUNNING_DURATION);
        }
    }

    // ---- what menus say of it

    public string ItemSummaryLocalizationID => $"{ItemNameLocalizationID}_SUMMARY";

    /// <summary>A few words with its level.</summary>
    public string ItemSummary => GameTexts.GetTextFormatted(ItemSummaryLocalizationID, LocalizationSheets.Items, $"{GetWeaponLevel()}");

    /// <summary>1 to 7: tiers come in halves.</summary>
    public int GetWeaponLevel() => (int)MathF.Round(2 * TiersManager.GetTierInformation(TierType).TierNumber) - 1;
}

/// <summary>One entry of a weapon's table: the attack that a state of the hero makes.</summary>
public sealed class AttackConfigurationMainCharacter(Type attackType, AttackInfo_MainCharWeapons attackInfo,
    AttackConfigurationMainCharacter.AttackExitPosition? calculateAttackExitPosition = null, AttackConfigurationMainCharacter.OtherAttackDataPack? refreshAttackDataPack = null)
{
    public delegate Vector3 AttackExitPosition(Vector3 position, Vector3 direction, SceneObject attackOwner);
    public delegate AttackDataPack OtherAttackDataPack(AttackInfo_MainCharWeapons attackInfo, Vector3 position, Vector3 direction, SceneObject attackOwner, int attackLayer);

    public Type AttackType { get; } = attackType;
    public AttackInfo_MainCharWeapons AttackInfo { get; set; } = attackInfo;

    public void CreateAttack(Vector3 position, Vector3 direction, SceneObject attackOwner, IReadOnlyList<Sprite>? spriteList, Color spriteColor, Color greenChannel, Color blueChannel)
    {
        const int LAYER = NewConstants.LayerNumbers.PLAYER_ATTACK;
        position = calculateAttackExitPosition?.Invoke(position, direction, attackOwner) ?? position;
        var pack = refreshAttackDataPack?.Invoke(AttackInfo, position, direction, attackOwner, LAYER)
            ?? new(AttackInfo, position, direction, attackOwner, LAYER, spriteList, spriteColor, greenChannel, blueChannel);
        AbstractAttack.Create(pack, AttackType);
    }
}
