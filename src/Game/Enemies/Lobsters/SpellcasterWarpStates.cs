using vorel.Corvane.Characters;
using vorel.Corvane.VelocityProviders;

// How the illusionist splits and warps. He plans the places for all, and hands each copy its own.

/// <summary>Neither hits nor the hook touch him meanwhile.</summary>
public abstract class AbstractLobstermanSpellcasterState_Intangible(Character character) : AbstractEnemyState_Waiting(character)
{
    private AbstractEnemy_Lobster_Spellcaster Caster => (AbstractEnemy_Lobster_Spellcaster)mEnemy;

    public override bool IsHitInvulnerable() => true;

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated_Overridable(null);
        Caster.HookInteractionState = HookInteractionStates.Ignore;
    }

    protected override void OnStateDeactivated_Overridable() => Caster.HookInteractionState = HookInteractionStates.Attach;
}

// ---- the split

/// <summary>Only the master has it. His copies appear as it ends.</summary>
public sealed class LobstermanSpellcasterState_PreSplit(Character character) : AbstractLobstermanSpellcasterState_Intangible(character)
{
    private const int POSITION_OFFSET = 100;                     // units

    private static readonly Vector3 sParticleOffset = new(0, 70, 50);

    private readonly List<Vector3> mFinalPositions = [];         // the last is his own

    private Enemy_Lobster_Spellcaster_Ilusionist Master => (Enemy_Lobster_Spellcaster_Ilusionist)mEnemy;

    protected override string GetAnimationName() => "PreSplit";
    protected override bool HasSpriteToChange() => true;
    protected override AudioID EnterSound => AudioID.Enemies_Desert_Lobster_Mage_PreSplit;
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => StateOf<LobstermanSpellcasterState_Split>();
    protected override AbstractCharacterStateDataPack GetDatapackToSendOnWaitTimeFinished() => new StateDataPack_Enemy_ToSplit(mFinalPositions[^1]);

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated_Overridable(dataPack);
        Master.HasSplitted = true;
        Master.StartWarpScheduler();
        SpreadPositions(Master.NumberOfCopies + 1);
        ParticleRetriever.Emit(ParticleAlias.AttackSplit_LobsterMage, mEnemy.Position + sParticleOffset);
    }

    private void SpreadPositions(int count)
    {
        mFinalPositions.Clear();
        for (int i = 0; i < count; i++)
        {
            var direction = PositionCheck.Turned(Vector3.UnitX, 360f / count * i);
            mFinalPositions.Add(PositionCheck.GetValidPositionAroundPoint(mEnemy.Position, POSITION_OFFSET, mEnemy, direction, PathStatus.Complete, PathStatus.Partial));
        }
        mFinalPositions.Shuffle(RandomSource.Range(0, int.MaxValue));
    }

    protected override void OnStateDeactivated_Overridable()
    {
        base.OnStateDeactivated_Overridable();
        if (!Master.HasSplitted) return;                         // his room goes to sleep
        for (int i = 0; i < Master.NumberOfCopies; i++) Master.SpawnCopy().Alive()?.StartSplit(new(mFinalPositions[i]));
    }
}

/// <summary>All glide apart.</summary>
public sealed class LobstermanSpellcasterState_Split(Character character) : AbstractLobstermanSpellcasterState_Intangible(character)
{
    protected override string GetAnimationName() => "Split";
    protected override float GetAnimationCrossfadeFixedTransitionDuration() => 0;
    protected override bool HasSpriteToChange() => true;
    protected override AudioID EnterSound => AudioID.Enemies_Desert_Lobster_Mage_Split;
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => StateOf<AbstractEnemyState_WaitAndDecide>();

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated_Overridable(dataPack);
        if (dataPack is not StateDataPack_Enemy_ToSplit split) return;
        var glide = new FixedTimeProvider(GetAnimationLength(applyMultiplier: false), mEnemy.Position, split.PositionToGo);
        mEnemy.MoveToPosition(glide, null, enforceDirection: false, applyDistortionInVelocity: false);
    }
}

// ---- the warp

/// <summary>All vanish, and are carried to new places around the hero as it ends.</summary>
public sealed class LobstermanSpellcasterState_PreWarp(Character character) : AbstractLobstermanSpellcasterState_Intangible(character)
{
    private const int DISTANCE_FROM_HERO = 300, DISTANCE_BETWEEN_COPIES_ON_WARP = 100;       // units
    private const int TRIES_TO_FIND_VALID_POSITION = 10;
    private const string CLIP = "PreSplit", FAST_CLIP = "PreSplit_Fast";

    private StateDataPack_Enemy_WarpInfo? mWarpInfoPack;
    private Vector3 mPositionToGo;

    private bool IsFast => mWarpInfoPack is { FastMode: true };

    protected override string GetAnimationName() => IsFast ? FAST_CLIP : CLIP;
    protected override IEnumerable<string> ClipsToCheck => [CLIP, FAST_CLIP];
    protected override AudioID EnterSound => AudioID.Enemies_Desert_Lobster_Mage_WarpOut;
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => StateOf<LobstermanSpellcasterState_Warp>();

    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) =>
        message == eStateMachineMessage.WarpStarted ? Transition.None : base.Answer(message, pack);

    protected override void OnStateActivated_Before_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        mWarpInfoPack = dataPack as StateDataPack_Enemy_WarpInfo;
        RefreshAnimationName();
    }

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated_Overridable(dataPack);
        mEnemy.CancelMoveToPosition();                           // a lunge would draw him back to where he was
        if (mEnemy is not Enemy_Lobster_Spellcaster_Ilusionist master)
        {
            mPositionToGo = mWarpInfoPack?.WarpPosition ?? mEnemy.Position;
            return;
        }
        List<Vector3> taken = [];
        master.OrderCopies(copy => copy.StartPreWarpState(new(TakePlace(taken), IsFast)));
        mPositionToGo = TakePlace(taken);
    }

    /// <summary>Where the hero can walk to, and apart from the others if there is room.</summary>
    private static Vector3 TakePlace(List<Vector3> taken)
    {
        Vector3 place = default;
        for (int i = 0; i < TRIES_TO_FIND_VALID_POSITION; i++)
        {
            place = PositionCheck.GetValidPositionAroundPoint(Hero.Position, DISTANCE_FROM_HERO, Hero, PathStatus.Complete);
            if (!taken.Exists(other => Vector3.Distance(other, place) < DISTANCE_BETWEEN_COPIES_ON_WARP)) break;
        }
        taken.Add(place);
        return place;
    }

    protected override void OnStateDeactivated_Overridable()
    {
        mEnemy.Position = mEnemy.World.Navigation.NearestGround(mPositionToGo);
        base.OnStateDeactivated_Overridable();
    }
}

/// <summary>All show again.</summary>
public sealed class LobstermanSpellcasterState_Warp(Character character) : AbstractLobstermanSpellcasterState_Intangible(character)
{
    protected override string GetAnimationName() => "Split";
    protected override AudioID EnterSound => AudioID.Enemies_Desert_Lobster_Mage_WarpIn;
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => StateOf<LobstermanSpellcasterState_WaitAndDecide>();

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated_Overridable(dataPack);
        if (mEnemy is Enemy_Lobster_Spellcaster_Ilusionist master) master.StartWarpScheduler();
    }
}
