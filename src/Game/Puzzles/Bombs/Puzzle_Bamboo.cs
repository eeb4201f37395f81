using vorel.Corvane.Props;
using PropMessage = PropStateMachine.eStateMachineMessage;

/// <summary>Blocks the way until a real blade or a saw has felled its stalks. Other blows only shake it, and the hero is told why.</summary>
public class Puzzle_Bamboo : BaseGroundProp
{
    private const string CUT_CLIP = "CuttingBamboo03";

    private static readonly DialogProperties[] sBambooDialogs = [new("WARNING_BAMBOO", null)];
    private static bool sHasShowedDialogRecently;

    private readonly PropStateKey mNoHit = new("NO_HIT"), mOneHit = new("ONE_HIT"), mTwoHit = new("TWO_HIT"), mCutted = new("CUTTED");

    static Puzzle_Bamboo() => ProcessState.OnReset(() => sHasShowedDialogRecently = false);

    /// <summary>One warning silences all bamboos: a blow hits several at once.</summary>
    public override bool HasShowedDialogRecently { get => sHasShowedDialogRecently; set => sHasShowedDialogRecently = value; }

    public override bool ShouldStopProjectiles => true;
    public override AudioID? GetAudioID_AttackReceiveHit => AudioID.Default;
    protected override Interactors DamagedBy => Interactors.CutBambooInteractor;
    protected override Interactors HitBy => Interactors.PropInteractor;
    protected override PropEffectType? PropHitEffectToPlay => PropEffectType.PlantWall;
    protected override PropEffectType? PropDestroyEffectToPlay => PropEffectType.PlantWall;

    protected override List<PropState> InitializePropStates(out PropStateKey initialState)
    {
        initialState = mNoHit;
        return
        [
            State(mNoHit, "CuttingBamboo00").On(PropMessage.ReceiveDamage, DamagedState).On(PropMessage.Destroyed, mCutted),
            State(mOneHit, "CuttingBamboo01").On(PropMessage.ReceiveDamage, DamagedState).On(PropMessage.Destroyed, mCutted),
            State(mTwoHit, "CuttingBamboo02").On(PropMessage.Destroyed, mCutted),
            DestroyedState(mCutted, CUT_CLIP),
        ];
    }

    private PropStateKey? DamagedState() => PropLife switch
    {
        1 => mTwoHit,
        2 => mOneHit,
        _ => null,
    };

    protected override bool InternalOnHitByAttack(Interactors interactor, AbstractAttack attack, AbstractAttackInfo info, Vector3 hitPoint)
    {
        if (!base.InternalOnHitByAttack(interactor, attack, info, hitPoint)) return false;
        bool cuts = interactor == Interactors.CutBambooInteractor;
        PlaySound(cuts ? AudioID.Puzzle_Bamboo_Cut : AudioID.Puzzle_Bamboo_CouldNotCut);
        if (!cuts) TryDamageDialog(attack.Owner, sBambooDialogs);
        return true;
    }

    /// <summary>Its stalks are felled by the clip.</summary>
    protected override void InternalCompleteObjectProgression()
    {
        base.InternalCompleteObjectProgression();
        Animators[0].Play(CUT_CLIP, normalizedTime: 1);
    }
}

// Quests count destroyed props by class.
public sealed class Puzzle_Bamboo_Quest : Puzzle_Bamboo;
public class Puzzle_BreakableRock : Rock;

public sealed class Puzzle_BreakableRock_Quest : Puzzle_BreakableRock;
