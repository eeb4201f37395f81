/*
 * Covers breakable props that show a reaction to damage before they are gone. AbstractTotem puts a
 * clip-driven BREAK state between the last blow and the destroyed state, while its subclasses
 * supply clip names, debris and sounds. Rock_CoinDrop goes directly to its destroyed state and
 * ties its drops to entering states, so its transitions also decide how often it pays.
 */
using static PropStateMachine.eStateMachineMessage;
using PropMessage = PropStateMachine.eStateMachineMessage;

namespace vorel.Corvane.Props;

/// <summary>Flinches at every hit, and falls apart in a clip of its own.</summary>
public abstract class AbstractTotem : BaseGroundProp
{
    private readonly PropStateKey mIdle = new("IDLE"), mHit = new("HIT"), mBreak = new("BREAK"), mBroken = new("DESTROYED");

    protected abstract string HitClip { get; }
    protected abstract string BreakClip { get; }

    public override bool ShouldStopProjectiles => true;
    protected override Interactors DamagedBy => Interactors.CutPropInteractor;
    protected override Interactors HitBy => Interactors.PropInteractor;
    protected override PropEffectType? PropHitEffectToPlay => PropEffectType.HitTotem;
    public override AudioID? GetAudioID_AttackReceiveHit => AudioID.Wood_Hit;
    protected override AudioID AudioID_Destroyed => AudioID.Totem_Break;

    /// <summary>
    /// Destroyed leads to BREAK, and the broken state follows only when that clip ends. BREAK lists
    /// no hit messages, so further blows can't pull the totem back into a flinch.
    /// </summary>
    protected override List<PropState> InitializePropStates(out PropStateKey initialState)
    {
        initialState = mIdle;
        return
        [
            Standing(State(mIdle)),
            Standing(State(mHit, HitClip)).On(WaitTimeFinished, mIdle),
            State(mBreak, BreakClip).On(WaitTimeFinished, mBroken),
            DestroyedState(mBroken),
        ];
    }

    /// <summary>
    /// Gives IDLE and HIT the same three exits, so the totem can flinch again or break while
    /// already flinching. It returns the state so that the caller can chain the clip-end step onto
    /// HIT.
    /// </summary>
    private PropState Standing(PropState state) => state.On(PropMessage.ReceiveDamage, mHit).On(ReceiveHit, mHit).On(Destroyed, mBreak);

    /// <summary>Its drawing has no broken parts: the end of the clip is its broken look.</summary>
    protected override void InternalCompleteObjectProgression()
    {
        // A normalized time of 1 is the end of the clip, so a totem completed this way shows its
        // broken pose without playing the fall.
        foreach (var animator in Animators) animator.Play(BreakClip, normalizedTime: 1);
        base.InternalCompleteObjectProgression();
    }
}

public class SmallTotem01 : AbstractTotem
{
    protected override string HitClip => "Totemhit01";
    protected override string BreakClip => "TotemBroken01";
    protected override PropEffectType? PropDestroyEffectToPlay => PropEffectType.CutTotem01;
}

public class SmallTotem02 : AbstractTotem
{
    protected override string HitClip => "Totemhit02";
    protected override string BreakClip => "TotemBroken02";
    protected override PropEffectType? PropDestroyEffectToPlay => PropEffectType.CutTotem02;
}

/// <summary>A fish on a pole, whose pieces face the way that it faced.</summary>
public abstract class AbstractFishPost : SmallTotem01
{
    /// <summary>
    /// Lets projectiles through, unlike the totem it derives from. The clip names are still those
    /// of SmallTotem01, so a fish post's animator needs Totemhit01 and TotemBroken01.
    /// </summary>
    public override bool ShouldStopProjectiles => false;
    /// <summary>
    /// A negative X scale mirrors the drawing, so at -1 the pieces are flipped and at 1 they are
    /// not.
    /// </summary>
    protected override bool FlipParticle => Object.WorldScale.X < 0;
    protected override AudioID AudioID_Destroyed => AudioID.Puzzle_GroundSpike_Destroyed;
}

public sealed class Fish01 : AbstractFishPost
{
    protected override PropEffectType? PropDestroyEffectToPlay => PropEffectType.Fish01Destroy;
}

public sealed class Fish02 : AbstractFishPost
{
    protected override PropEffectType? PropDestroyEffectToPlay => PropEffectType.Fish02Destroy;
}

/// <summary>Pays for every blow that cracks it, and most for the last one.</summary>
public sealed class Rock_CoinDrop : BaseGroundProp
{
    private const string ANIM_TAKEHIT_NAME = "RockHit";
    private const int NUMBER_HIT_DROP = 4, NUMBER_SHELL_DROP = 6;        // draws from its drop table

    private readonly PropStateKey mWhole = new("NOT_DESTROYED"), mHit = new("HIT"), mBroken = new("DESTROYED");

    public override bool ShouldStopProjectiles => true;
    protected override Interactors DamagedBy => Interactors.BrokenRockInteractor;
    protected override Interactors HitBy => Interactors.PropInteractor;
    protected override PropEffectType? PropHitEffectToPlay => PropEffectType.Stone;
    protected override PropEffectType? PropDestroyEffectToPlay => PropEffectType.Stone;
    public override AudioID? GetAudioID_AttackReceiveHit => AudioID.BigRock_Hit;
    protected override AudioID AudioID_Destroyed => AudioID.BigRock_Break;

    /// <summary>
    /// Drops hang on entering a state: a rock that enters HIT twice and then DESTROYED draws 4 + 4
    /// + 6 = 14 times. WHOLE answers ReceiveDamage but not ReceiveHit, so a blow that does no
    /// damage pays nothing. HIT doesn't list ReceiveDamage either, so a further blow during the
    /// clip brings no second payment, though Destroyed still gets through.
    /// </summary>
    protected override List<PropState> InitializePropStates(out PropStateKey initialState)
    {
        initialState = mWhole;
        return
        [
            State(mWhole)
                .On(PropMessage.ReceiveDamage, mHit)
                .On(Destroyed, mBroken),
            State(mHit, ANIM_TAKEHIT_NAME).OnEnter(() => RollDrops(NUMBER_HIT_DROP))
                .On(WaitTimeFinished, mWhole)
                .On(Destroyed, mBroken),
            DestroyedState(mBroken).OnEnter(() => RollDrops(NUMBER_SHELL_DROP)),
        ];
    }

    /// <summary>
    /// Makes separate draws one after another, so the count sets the number of chances and not an
    /// amount of coins.
    /// </summary>
    private void RollDrops(int rolls)
    {
        for (int i = 0; i < rolls; i++) RollDrop();
    }
}
