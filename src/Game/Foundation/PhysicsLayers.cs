/// <summary>What the layers of colliders are for. Content names them like this, code like <see cref="NewConstants.LayerNumbers"/>.</summary>
public enum PhysicsLayers
{
    Default = 0,
    /// <summary>What stands in the way and is tall: hooks and missiles end there. Props that can be struck lie here too.</summary>
    Scenery = 8,
    /// <summary>Where the hero's feet are: what walls stop, and what zones wait for.</summary>
    Hero = 9,
    Enemy = 10,
    /// <summary>What attacks hit: the body above the feet.</summary>
    HeroBody = 11,
    EnemyBody = 12,
    Hook = 13,
    Hatch = 14,
    EnemyAttack = 15,
    HeroAttack = 16,
    /// <summary>Hurts whoever comes near, and pushes with solid parts.</summary>
    TrapAttack = 17,
    Item = 18,
    /// <summary>Zones that only notice: open gates, sensors, goals.</summary>
    Zone = 19,
    /// <summary>What nobody walks through, but what one can throw over: water, bog, low ropes.</summary>
    Ground = 20,
    Boss = 21,
    /// <summary>Traps that catch feet: spikes in the ground, closing gates.</summary>
    TrapAttackOnFeet = 22,
    EnemyAttackOnFeet = 23,
    Roll = 24,
    /// <summary>The hook's own feet, which walls stop.</summary>
    HookFeet = 25,
    Shield = 26,
    /// <summary>Only cameras look at these two.</summary>
    Mask = 27,
    MaskIcon = 28,
}

public static class NewConstants
{
    public static class LayerNumbers
    {
        public const int DEFAULT_LAYER = (int)PhysicsLayers.Default;
        public const int SCENARIO_SCENE = (int)PhysicsLayers.Scenery;
        public const int PLAYER_SCENE = (int)PhysicsLayers.Hero;
        public const int ENEMY_SCENE = (int)PhysicsLayers.Enemy;
        public const int PLAYER_COMBAT = (int)PhysicsLayers.HeroBody;
        public const int ENEMY_COMBAT = (int)PhysicsLayers.EnemyBody;
        public const int HOOK = (int)PhysicsLayers.Hook;
        public const int HATCH = (int)PhysicsLayers.Hatch;
        public const int ENEMY_ATTACK = (int)PhysicsLayers.EnemyAttack;
        public const int PLAYER_ATTACK = (int)PhysicsLayers.HeroAttack;
        public const int TRAP_ATTACK = (int)PhysicsLayers.TrapAttack;
        public const int COLLECTABLE_ITEM = (int)PhysicsLayers.Item;
        public const int META = (int)PhysicsLayers.Zone;
        public const int TILE_MAP = (int)PhysicsLayers.Ground;
        public const int BOSS_SCENE = (int)PhysicsLayers.Boss;
        public const int TRAP_ATTACK_SCENE = (int)PhysicsLayers.TrapAttackOnFeet;
        public const int ENEMY_ATTACK_SCENE = (int)PhysicsLayers.EnemyAttackOnFeet;
        public const int ROLL = (int)PhysicsLayers.Roll;
        public const int HOOK_SCENE = (int)PhysicsLayers.HookFeet;
        public const int SHIELD = (int)PhysicsLayers.Shield;
        public const int CULLING_MASK = (int)PhysicsLayers.Mask;
        public const int CULLING_MASK_ICON = (int)PhysicsLayers.MaskIcon;
    }
}

/// <summary>Which layers take no notice of each other. All other pairs do.</summary>
public static class PhysicsLayerTable
{
    private static readonly (PhysicsLayers Layer, PhysicsLayers[] Ignores)[] sStrangers =
    [
        // Nobody hurts himself or his kind. Blows meet bodies or feet, never both: each would count twice. Only traps meet the hero's
        // feet, too, since their solid parts push him; he can't be hurt again so soon.
        (PhysicsLayers.HeroAttack, [PhysicsLayers.Hero, PhysicsLayers.HeroBody, PhysicsLayers.Enemy, PhysicsLayers.Boss]),
        (PhysicsLayers.Roll, [PhysicsLayers.Hero, PhysicsLayers.HeroBody, PhysicsLayers.Enemy, PhysicsLayers.Boss]),
        (PhysicsLayers.Hook, [PhysicsLayers.Hero, PhysicsLayers.HeroBody]),
        (PhysicsLayers.EnemyAttack, [PhysicsLayers.Enemy, PhysicsLayers.EnemyBody, PhysicsLayers.Boss, PhysicsLayers.Hero]),
        (PhysicsLayers.EnemyAttackOnFeet, [PhysicsLayers.Enemy, PhysicsLayers.EnemyBody, PhysicsLayers.Boss, PhysicsLayers.HeroBody]),
        (PhysicsLayers.TrapAttack, [PhysicsLayers.Enemy, PhysicsLayers.Boss]),
        (PhysicsLayers.TrapAttackOnFeet, [PhysicsLayers.HeroBody, PhysicsLayers.EnemyBody]),

        // Bodies are there to be hit; feet and walls are the business of feet.
        (PhysicsLayers.HeroBody, [PhysicsLayers.Hero, PhysicsLayers.Enemy, PhysicsLayers.Boss, PhysicsLayers.EnemyBody, PhysicsLayers.Scenery]),
        (PhysicsLayers.EnemyBody, [PhysicsLayers.Hero, PhysicsLayers.Enemy, PhysicsLayers.Boss, PhysicsLayers.EnemyBody, PhysicsLayers.Scenery]),

        // Drops wait for the hero and his hook, and fly over everything.
        (PhysicsLayers.Item,
        [
            PhysicsLayers.Item, PhysicsLayers.Default, PhysicsLayers.Scenery, PhysicsLayers.Ground, PhysicsLayers.Zone, PhysicsLayers.Enemy, PhysicsLayers.EnemyBody,
            PhysicsLayers.Boss, PhysicsLayers.HeroAttack, PhysicsLayers.EnemyAttack, PhysicsLayers.TrapAttack, PhysicsLayers.TrapAttackOnFeet, PhysicsLayers.EnemyAttackOnFeet,
        ]),

        // Water and bog stop feet only.
        (PhysicsLayers.Ground,
        [
            PhysicsLayers.HeroBody, PhysicsLayers.EnemyBody, PhysicsLayers.Hook, PhysicsLayers.HookFeet, PhysicsLayers.EnemyAttack, PhysicsLayers.HeroAttack,
            PhysicsLayers.TrapAttack, PhysicsLayers.TrapAttackOnFeet, PhysicsLayers.EnemyAttackOnFeet, PhysicsLayers.Roll, PhysicsLayers.Shield,
        ]),
    ];

    public static void Apply(LayerTable table)
    {
        foreach (var (layer, ignored) in sStrangers)
            foreach (var other in ignored) table.SetMeets((int)layer, (int)other, false);
        for (int other = 0; other < LayerTable.COUNT; other++)
        {
            table.SetMeets((int)PhysicsLayers.Mask, other, false);
            table.SetMeets((int)PhysicsLayers.MaskIcon, other, false);
        }
    }
}
