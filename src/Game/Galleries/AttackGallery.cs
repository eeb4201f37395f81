using vorel.Corvane.Characters;
using static NewConstants.LayerNumbers;

/// <summary>
/// Somebody throws every attack of the game at the hero, and the traps that enemies throw. Home and End choose one, Page Up fires it; play
/// scripts say "do fire Attack_Slash". The hero is healed before each.
/// </summary>
public sealed class AttackGallery : Behaviour
{
    private const float HAND_HEIGHT = 60;                // units

    private static readonly Curve sCloud = Curve.Linear((0, 0.2f), (0.16f, 1), (0.8f, 1), (1, 0));

    [Content("whose attacks they are")] private Character _thrower = null!;

    private readonly OrderedDictionary<string, Action> mShots = [];
    private SceneObject mSpot = null!;                   // where the hero stood: it carries what needs an owner to ride on
    private int mChosen;

    public IEnumerable<string> Names => mShots.Keys;

    private static MainCharacter Hero => MainCharacter.Instance!;
    private SceneObject Thrower => _thrower.Object;
    private Vector3 Target => mSpot.Position;
    private Vector3 Way => (Target - Thrower.Position).NormalizedIgnoringY();
    private Vector3 Hand => Thrower.Position + Way * 40 + Vector3.UnitY * HAND_HEIGHT;

    protected override void OnCreated()
    {
        mSpot = World.NewObject("spot", Object);
        AddBlows();
        AddHazards();
        AddMissiles();
        AddTraps();
        World.State.AddDeed("fire", Fire);
        World.State.Add("attacks", () => new { Chosen = mShots.GetAt(mChosen).Key, Live = CountLive() });
    }

    public int CountLive()
    {
        var attacks = new List<AbstractAttack>();
        World.FindAll(attacks);
        return attacks.Count;
    }

    protected override void OnFrame()
    {
        var input = World.Input;
        if (input.IsActionPressed(InputDeviceActions.ArrowOnlyRight)) mChosen = (mChosen + 1) % mShots.Count;
        if (input.IsActionPressed(InputDeviceActions.ArrowOnlyLeft)) mChosen = (mChosen + mShots.Count - 1) % mShots.Count;
        if (input.IsActionPressed(InputDeviceActions.ArrowOnlyUp)) Fire(mShots.GetAt(mChosen).Key);
    }

    public void Fire(string name)
    {
        if (!mShots.TryGetValue(name, out var shot)) throw new PlayFailure($"the gallery has no \"{name}\"; it has {string.Join(", ", Names)}");
        Log.Info($"gallery: {name}");
        Hero.OnHeartCollected();
        mSpot.Position = Hero.Position;
        shot();
    }

    // ---- the table

    private void Add<T>(Func<AttackDataPack> pack) where T : AbstractAttack => mShots.Add(typeof(T).Name, () => AbstractAttack.Create<T>(pack()));

    private static AttackInfo_Enemy Info(float seconds, float size = 1, float endSize = 1, float travel = 0, float distance = 0) => new(AbstractAttackInfo.DazeTypes.Daze)
    {
        BaseDamage = 10, AttackDuration = seconds, AttackInitialSize = size, AttackEndSize = endSize, BaseAttackTranslation = travel, DistanceOfOwner = distance,
    };

    private void AddBlows()
    {
        Add<Attack_Slash>(() => new(Info(0.2f, 1.25f, travel: 130), Thrower.Position + Way * 180 + Vector3.UnitY * 27, Way, Thrower, ENEMY_ATTACK));
        Add<Attack_SlashArea>(Wave);
        Add<Attack_Shockwave>(Wave);
        Add<Attack_Shockwave_Thunder>(() => new AttackDataPack_AreaAttack(Info(0.25f, 0.1f, 1.35f), Thrower.Position, default, Thrower, ENEMY_ATTACK, "ShockwaveVudOver"));
        mShots.Add("ShockwaveKingCrab", () => AbstractAttack.Create<Attack_Shockwave>(new AttackDataPack_Shockwave(Info(1, 0.5f, 3.5f), Thrower.Position, default, Thrower, ENEMY_ATTACK,
            "ShockwaveKingCrab", AudioID.Boss_Swamp_Crab_ShockwaveRepercurssion)));
        Add<Attack_DiverShockwave>(() => new(Info(0.7f, 0, 1.3f), Thrower.Position, default, Thrower, ENEMY_ATTACK_SCENE));
        Add<Attack_ImmovableInvisible>(Carried);
        Add<Attack_Roll>(Carried);
        Add<Attack_BatCharge>(Carried);
        Add<Attack_ImmovableInvisible_TurretBlowpipeDmg>(Carried);
        Add<Attack_Shock>(Carried);
        Add<Attack_LargeShock>(Carried);
        Add<Attack_ShieldShock>(Carried);
        Add<Attack_BoxCollider>(Box);
        Add<Attack_Superman>(Box);
        Add<Attack_ThornedCrystal>(Box);
        Add<Attack_ThunderStrike>(Box);

        AttackDataPack Wave() => new(Info(0.35f, 0.25f, 1.3f), Thrower.Position, default, Thrower, ENEMY_ATTACK);
        AttackDataPack Carried() => new(Info(0.8f), default, default, mSpot, ENEMY_ATTACK_SCENE);
        AttackDataPack Box() => new AttackDataPack_BoxCollider(Info(0.8f), Target, default, Thrower, ENEMY_ATTACK_SCENE, default, new(400, 100, 300), Vector3.One);
    }

    private void AddHazards()
    {
        Add<Attack_ClawAttack>(() => new(Info(1.5f), Target, default, Thrower, ENEMY_ATTACK));
        Add<Attack_ReleaseGround>(() => new(Info(0), Target, default, Thrower, ENEMY_ATTACK));
        Add<Attack_ReleaseGroundSequence>(() => Row(Info(0.7f, distance: 165), null));
        Add<Attack_LightningStorm>(() => new AttackDataPack_Timer(Info(0, 1.5f), Target, default, Thrower, ENEMY_ATTACK, 0.65f));
        Add<Attack_LightningStormSequence>(() => Row(Info(1, 1.5f, distance: 150), Hero));
        Add<Attack_AbyssalSword>(() => new AttackDataPack_AbyssalSword(Info(0), Target, default, Thrower, ENEMY_ATTACK, null, 0));
        Add<Attack_BombExplosion>(() => new AttackDataPack_Bomb(Info(0.25f, 2), Target - Way * 100, default, Thrower, ENEMY_ATTACK, CustomCameraShake.Properties.EXPLOSION_SHAKE));
        Add<Attack_MushroomPoison>(Cloud);
        Add<Attack_DavedPoison>(Cloud);
        Add<Attack_Flame>(Jet);
        Add<Attack_ElectricTurret>(Jet);
        Add<Attack_RotatoryCrystal>(Jet);

        AttackDataPack Row(AttackInfo_Enemy info, Character? follows) => new AttackDataPack_SequenceAttack(info, Thrower.Position, Way, Thrower, ENEMY_ATTACK, 150, 7, 0.1f, follows);
        AttackDataPack Cloud() => new AttackDatapack_MushroomPoison(Info(3), Target - Way * 100, default, Thrower, ENEMY_ATTACK, sCloud, 160);
        AttackDataPack Jet() => new(Info(2.5f), Hand, Way, Thrower, ENEMY_ATTACK);
    }

    private void AddMissiles()
    {
        Add<Attack_Projectile_VovOza>(Missile);
        Add<Attack_Projectile_ShamanShield>(Missile);
        Add<Attack_Projectile_Spike>(Missile);
        Add<Attack_Knife>(Missile);
        Add<Attack_Projectile_Boss_BronnsHand>(Missile);
        Add<Attack_Projectile_LobsterMage>(Missile);
        Add<Attack_Projectile_CompanionCrystal>(() => new(Info(3, 2.5f, travel: 1500), Hand, Way, Thrower, ENEMY_ATTACK_SCENE));
        Add<Attack_Saw>(Missile);
        Add<Attack_DarkHookSaw>(() => new(Info(3, travel: 1500), Hand.RemoveY(), Way, Thrower, ENEMY_ATTACK));
        Add<Attack_DavedShuriken>(Missile);
        Add<Attack_ExplosivePotion>(Thrown);
        Add<Attack_ExplosivePotionShark>(Thrown);
        Add<Attack_ExplosiveZombieRanged>(Thrown);
        Add<Attack_DarkHookExplosivePotion>(Thrown);
        Add<Attack_ExplosiveMushroomPoison>(Flask);
        Add<Attack_DavedPoisonBomb>(Flask);
        Add<Attack_DavedCapsule>(() => new AttackDatapack_SimulatedMovementAttack(Info(0, 0.5f), Hand, default, Thrower, ENEMY_ATTACK, Target + new Vector3(0, 0, 250)));

        AttackDataPack Missile() => new(Info(3, travel: 1500), Hand, Way, Thrower, ENEMY_ATTACK);
        AttackDataPack Thrown() => new AttackDatapack_SimulatedMovementAttack(Info(0, 2), Hand, default, Thrower, ENEMY_ATTACK, Target);
        AttackDataPack Flask() => new AttackDatapack_SimulatedMovementMushroomPoison(Info(0), Hand, default, Thrower, ENEMY_ATTACK, Target, sCloud, 120);
    }

    private void AddTraps()
    {
        mShots.Add(nameof(Trap_Net), () => SpawnerManager.SpawnProp<Trap_Net>(Hand)!.InitializeNet());
        mShots.Add(nameof(BombFlower_Bomb), ThrowBomb);
        mShots.Add(nameof(Trap_DavedHook), ShootHook);
        mShots.Add(nameof(Buff_Shield), () => _thrower.BuffController.TryAddBuff(typeof(Buff_Shield), new BuffDatapack_Shield(150)));
    }

    private void ThrowBomb()
    {
        var bomb = SpawnerManager.SpawnProp<BombFlower_Bomb>(Hand)!;
        bomb.StartBombTimer(fastExplosion: true, 0);
        bomb.StateMachine.InterpretMessage(PropStateMachine.eStateMachineMessage.ReceiveHit, new StateDataPack_Prop_BombThrow(Way, Hand, Target, 3000, 700, _thrower));
    }

    /// <summary>As the rival does it: the hook is called back after its way out, and the launcher goes a moment later.</summary>
    private void ShootHook()
    {
        var launcher = SpawnerManager.SpawnProp<Trap_DavedHookSpawner>(Thrower.Position + Way * 70)!;
        launcher.StateMachine.InterpretMessage(PropStateMachine.eStateMachineMessage.HookAim);
        launcher.StateMachine.InterpretMessage(PropStateMachine.eStateMachineMessage.HookShot);
        var hook = SpawnerManager.SpawnProp<Trap_DavedHook>(launcher.ExitChainTransform.Position)!;
        hook.Initialize(launcher, _thrower, Way);
        hook.After(0.75f, () => hook.StateMachine.InterpretMessage(PropStateMachine.eStateMachineMessage.HookPullEmpty));
        launcher.After(2, () => launcher.StateMachine.InterpretMessage(PropStateMachine.eStateMachineMessage.Destroyed));
    }
}
