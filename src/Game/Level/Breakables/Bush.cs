/*
 * Drives plants that shake when struck or brushed against and, where an interactor can damage
 * them, get cut down. Bush holds the state table and the collision path; the subclasses mostly
 * swap clips, colours, sounds and interactors through overridden properties. Touches reach
 * TryShakeOnCollision, which sends the same ReceiveHit message that the table answers for blows,
 * so both shake through one state. BushQuest can also be taken away directly, outside that table.
 */
using static PropStateMachine.eStateMachineMessage;

namespace vorel.Corvane.Props;

/// <summary>Shakes when it is hit or brushed against; a blade cuts it down.</summary>
public class Bush : BaseGroundProp
{
    private const string ANIM_SHAKE_NAME = "Shake";

    private readonly PropStateKey mIdle = new("IDLE"), mHit = new("HIT"), mCut = new("CUTTED");

    /// <summary>
    /// Read by both the HIT state and the authoring check, so an override changes the clip that is
    /// played and the clip that is demanded together.
    /// </summary>
    protected virtual string ShakeClip => ANIM_SHAKE_NAME;

    public override bool ShouldStopProjectiles => false;
    protected override Interactors DamagedBy => Interactors.CutBushInteractor;
    protected override Interactors HitBy => Interactors.PropInteractor;
    protected override PropEffectType? PropHitEffectToPlay => PropEffectType.NormalBush;
    protected override PropEffectType? PropDestroyEffectToPlay => PropEffectType.Cutted;
    protected override Color? PropHitEffectColor => PaintedColor;
    protected override Color? PropDestroyEffectColor => PaintedColor;
    /// <summary>
    /// Follows AudioID_Destroyed, so overriding that one property changes the blow, the rustle and
    /// the cut together: DryShrub gets DryShrub_Cut_Or_Hit for the three of them.
    /// </summary>
    public override AudioID? GetAudioID_AttackReceiveHit => AudioID_Destroyed;
    protected override AudioID AudioID_Destroyed => AudioID.Bush_Cut_Or_Hit;

    /// <summary>
    /// IDLE and HIT both lead to CUTTED on Destroyed, so a bush can be cut in the middle of a
    /// shake. HIT also lists itself for ReceiveHit, so a new touch during the clip is answered too.
    /// </summary>
    protected override List<PropState> InitializePropStates(out PropStateKey initialState)
    {
        initialState = mIdle;
        return
        [
            State(mIdle)
                .On(ReceiveHit, mHit)
                .On(Destroyed, mCut),
            State(mHit, ShakeClip)
                .On(WaitTimeFinished, mIdle)
                .On(ReceiveHit, mHit)
                .On(Destroyed, mCut),
            DestroyedState(mCut),
        ];
    }

    /// <summary>Leaves fly away from the blade.</summary>
    protected override Vector3 HitNormal(AbstractAttack attack, Vector3 hitPoint) => hitPoint - attack.TriggerCollider.Bounds.Center;

    // Grass is walked through, bushes are walked against.
    protected override void OnTriggerEntered(Touch touch) => TryShakeOnCollision(touch.Other, isHeard: true);
    protected override void OnContactBegan(Touch touch) => TryShakeOnCollision(touch.Other, isHeard: true);

    protected void TryShakeOnCollision(Collider other, bool isHeard)
    {
        // The guard comes before the sound and the message, so a cut bush, or a collider without a
        // BushInteractor, causes neither.
        if (GetIsDestroyed() || other.GetComponentInAllLevels<BushInteractor>() is null) return;
        if (isHeard && GetAudioID_AttackReceiveHit is { } rustle) PlaySound(rustle);
        StateMachine.InterpretMessage(ReceiveHit);
    }

    protected override void OnAuthored(Action<string> complain)
    {
        base.OnAuthored(complain);
        AskForClip(ShakeClip, 0, complain);
        // TryShakeOnCollision gives up when GetIsDestroyed is true, hence this check. BigBush,
        // whose DamagedBy is default, must therefore be authored as destroyable.
        if (!IsDestroyable && DamagedBy == default) complain("a bush without life counts as cut and never shakes: set isDestroyable, even if nothing can damage it");
    }
}

public sealed class Bush_Grass : Bush;

/// <summary>One that a quest counts.</summary>
public sealed class BushQuest : Bush
{
    protected override string ShakeClip => "PropBush_02_Shake";

    /// <summary>
    /// Plays no clip and sends no state message. The callback runs while the object is still
    /// active, and the object is switched off last.
    /// </summary>
    public void DestroyPlayAnimation(Action? cutProp)
    {
        EnableAnimators(false);
        cutProp?.Invoke();
        Object.Active = false;
    }
}

public sealed class DryShrub : Bush
{
    protected override AudioID AudioID_Destroyed => AudioID.DryShrub_Cut_Or_Hit;
}

public sealed class SmallTree_Swamp : Bush
{
    /// <summary>
    /// Shares the swamp bush's constant, so a new colour there recolours this tree's particles as
    /// well.
    /// </summary>
    protected override Color? PropHitEffectColor => BigBush_Swamp.COLOR_BUSH_PARTICLES;
    protected override Color? PropDestroyEffectColor => BigBush_Swamp.COLOR_BUSH_PARTICLES;
}

public class Mushroom : Bush
{
    protected override PropEffectType? PropHitEffectToPlay => null;
    protected override PropEffectType? PropDestroyEffectToPlay => PropEffectType.MushroomCutted;
    protected override Color? PropDestroyEffectColor => null;
    protected override AudioID AudioID_Destroyed => AudioID.Mushroom_Cut_Or_Hit;
}

public sealed class Mushroom_DesertDungeon : Mushroom
{
    protected override PropEffectType? PropDestroyEffectToPlay => PropEffectType.DesertDungeonMushroomCutted;
}

/// <summary>Too big to be cut.</summary>
public class BigBush : Bush
{
    /// <summary>
    /// No interactor is named as damaging, while the inherited HitBy still lets blows shake it.
    /// </summary>
    protected override Interactors DamagedBy => default;

    protected override Vector3 HitNormal(AbstractAttack attack, Vector3 hitPoint) => DEFAULT_HIT_NORMAL;

    /// <summary>
    /// Silences solid contacts only; a trigger entry still goes through Bush's handler and rustles.
    /// </summary>
    protected override void OnContactBegan(Touch touch) => TryShakeOnCollision(touch.Other, isHeard: false);
}

public sealed class BigBush_Desert : BigBush
{
    protected override PropEffectType? PropHitEffectToPlay => PropEffectType.Stone;
    protected override Color? PropHitEffectColor => null;
}

public sealed class BigBush_Swamp : BigBush
{
    internal static readonly Color COLOR_BUSH_PARTICLES = Color.Parse("#2e4615");

    protected override Color? PropHitEffectColor => COLOR_BUSH_PARTICLES;
}

public sealed class BigBush_Swamp_Variant : BigBush
{
    internal static readonly Color COLOR_BUSH_PARTICLES = Color.Parse("#8c3d86");

    protected override Color? PropHitEffectColor => COLOR_BUSH_PARTICLES;
}
