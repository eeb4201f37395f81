using static BossDarkHookSkinReceiver;
using static CharacterStateMachine.eStateMachineMessage;

/// <summary>The first of the Dark Hooks, and their leader: its life is that of all three, and at two marks of it one more boss joins.</summary>
public sealed partial class Boss_DarkHookSword : Boss_DarkHook
{
    private const int ALL_BOSSES = 3;

    private static readonly Vector3 sCenterArenaPosition = new(790, 0, 690);
    private static readonly float[] sPhasePercentage = [0.8f, 0.45f, 0];         // of the life, at which a phase ends

    [Content("dropped at marks of the life")] private AbstractItem _heartItem = null!;

    private readonly List<Boss_DarkHook> mBosses = [];
    private int mLifeDroppeds;

    public static Boss_DarkHookSword? Instance { get; private set; }

    /// <summary>Those in the fight, in the order of their joining. That is also their order in formations and turns.</summary>
    public IReadOnlyList<Boss_DarkHook> Bosses => mBosses;

    /// <summary>From the last hit on.</summary>
    public bool IsBeaten { get; private set; }

    public override WeaponType OriginalWeapon => WeaponType.Sword;

    protected override Type[] OwnStates =>
    [
        typeof(BossDarkHookState_Aggressive), typeof(BossDarkHookState_Surrounding), typeof(BossDarkHookSwordState_PreComboAttack),
        typeof(BossDarkHookSwordState_ComboAttack2), typeof(BossDarkHookSwordState_ComboAttack3),
        typeof(BossDarkHookSwordState_PreChargedAttack), typeof(BossDarkHookSwordState_ChargedAttack),
        typeof(BossDarkHookSwordState_Hiding), typeof(BossDarkHookSwordState_IntroAnimation1), typeof(BossDarkHookSwordState_IntroAnimation2),
    ];

    public override Type GetInitialState() => typeof(BossDarkHookSwordState_Hiding);

    protected override Snapshot InternalAwake()
    {
        Instance = this;
        mBosses.Add(this);
        ForceFreeFightAttack();
        return base.InternalAwake();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (Instance == this) Instance = null;
    }

    protected override void OnPlaced(Action<string> complain)
    {
        base.OnPlaced(complain);
        if (_enterArenaPositions.Count != 2 * ALL_BOSSES) complain($"\"formation\" needs {2 * ALL_BOSSES} places: three in the north from west to east, then three in the south from east to west");
    }

    protected override Transition AnswerArena(eStateMachineMessage message) => message switch
    {
        ReadyForIntroAnimation1 => GoTo<BossDarkHookSwordState_IntroAnimation1>(),
        ReadyForIntroAnimation2 => GoTo<BossDarkHookSwordState_IntroAnimation2>(),
        StartBattle => GoTo<BossDarkHookState_Aggressive>(),
        _ => base.AnswerArena(message),
    };

    // ---- the shared life

    public void ReceiveDamageFromAnotherDarkHook(int damage, AbstractAttackInfo attackInfo) => ReceiveDamage(damage, attackInfo);

    /// <summary>One hit ends at most one phase and drops at most one heart; the next hit catches up.</summary>
    public void OnSharedLifeLost(Boss_DarkHook bossWhoTookHit)
    {
        float percent = (float)CurrentLife / EnemyConfiguration.MaxLife;
        CheckPhasePercentage(percent, bossWhoTookHit);
        if (CheckLifeDropPercentage(percent)) DropLife(bossWhoTookHit.Object);
    }

    private bool CheckLifeDropPercentage(float percent) =>
        DifficultyManager.INSTANCE.GetBoss_DarkHook_PercentagesToDropLifeRestore() is var marks && mLifeDroppeds < marks.Length && percent < marks[mLifeDroppeds];

    private void DropLife(SceneObject place)
    {
        mLifeDroppeds++;
        DropItemManager.Instance.TryDropItems([new ItemAmount(_heartItem, 1)], place, callDropItemEvent: false);
    }

    private void CheckPhasePercentage(float percent, Boss_DarkHook bossWhoTookHit)
    {
        if (percent > sPhasePercentage[mBosses.Count - 1]) return;
        AbandonPhaseAttack();
        IsBeaten = mBosses.Count == ALL_BOSSES;
        if (IsBeaten) Arena.CreateAndExecuteEndSteps(bossWhoTookHit);
        else DoChangePhaseCinematic(sCenterArenaPosition);
        foreach (var boss in mBosses)
        {
            if (boss != bossWhoTookHit) boss.ChangePhase(null);
            else if (!IsBeaten) boss.ChangePhase(new(boss));
        }
    }

    // ---- a phase change; BossDarkHookState_Death plays its middle

    public Boss_DarkHook AddNextBoss()
    {
        Boss_DarkHook? next = mBosses.Count == 1 ? Arena.FindBelow<Boss_DarkHookPolearm>() : Arena.FindBelow<Boss_DarkHookHammer>();
        if (!next) throw new InvalidOperationException($"\"{Name}\" calls for the next Dark Hook: name the polearm and the hammer as the \"others\" of its arena");
        mBosses.Add(next);
        return next;
    }
}
