/*
 * Defines scenery in two families: one that breaks for good, and one that only answers blows. Each
 * family's abstract base supplies the state table, and the concrete props choose interactors,
 * effects and sounds by overriding properties. Bell stands apart with a table of its own, since a
 * blow must move it into a swinging state and back. Rock_StatueFire adds a looping sound whose
 * handle has to be stopped both on sleep and on destruction.
 */
using static PropStateMachine.eStateMachineMessage;

namespace vorel.Corvane.Props;

// ---- what breaks

/// <summary>Stands until the right attack breaks it.</summary>
public abstract class AbstractPropObstacle_Destroyable : BaseGroundProp
{
    private readonly PropStateKey mWhole = new("NOT_DESTROYED"), mBroken = new("DESTROYED");

    protected override Color? PropDestroyEffectColor => PaintedColor;

    /// <summary>
    /// A single one-way step: Destroyed moves the prop from whole to broken. ReceiveHit isn't
    /// listed, so a blow that doesn't break it leaves the state alone, and a subclass needs no hit
    /// clip.
    /// </summary>
    protected override List<PropState> InitializePropStates(out PropStateKey initialState)
    {
        initialState = mWhole;
        return [State(mWhole).On(Destroyed, mBroken), DestroyedState(mBroken)];
    }
}

/// <summary>Breaks under a blade, or when the hero rolls into it.</summary>
public abstract class AbstractPropContainer : AbstractPropObstacle_Destroyable
{
    public override bool ShouldStopProjectiles => false;
    /// <summary>
    /// The flags are combined, so either interactor is enough to damage it. HitBy is a separate set
    /// for blows that merely land.
    /// </summary>
    protected override Interactors DamagedBy => Interactors.CutPropInteractor | Interactors.RollInteractor;
    protected override Interactors HitBy => Interactors.PropInteractor;
    public override AudioID? GetAudioID_AttackReceiveHit => AudioID.Wood_Hit;
    protected override AudioID AudioID_Destroyed => AudioID.CrateOrBarrel_Break;
}

public class Barrel : AbstractPropContainer
{
    protected override PropEffectType? PropDestroyEffectToPlay => PropEffectType.BarrelDestroy;
}

public sealed class BarrelCity : Barrel
{
    /// <summary>
    /// Changes the debris alone; interactors and sounds still come from the container base.
    /// </summary>
    protected override PropEffectType? PropDestroyEffectToPlay => PropEffectType.BarrelCityDestroy;
}

public sealed class BarrelCityLiquid : Barrel
{
    protected override PropEffectType? PropDestroyEffectToPlay => PropEffectType.BarrelLiquidCityDestroy;
}

public class Crate : AbstractPropContainer
{
    protected override PropEffectType? PropDestroyEffectToPlay => PropEffectType.CrateDestroy;
}

public sealed class CrateCity : Crate
{
    protected override PropEffectType? PropDestroyEffectToPlay => PropEffectType.CrateCityDestroy;
}

public sealed class Vase : AbstractPropContainer
{
    protected override PropEffectType? PropDestroyEffectToPlay => PropEffectType.VaseDestroy;
    /// <summary>
    /// Null takes away the wooden knock inherited from the containers; breaking still has its own
    /// sound.
    /// </summary>
    public override AudioID? GetAudioID_AttackReceiveHit => null;
    protected override AudioID AudioID_Destroyed => AudioID.Vase_Break;
}

public sealed class FruitBag : AbstractPropObstacle_Destroyable
{
    public override bool ShouldStopProjectiles => false;
    /// <summary>
    /// Uses for damage the interactor that its neighbours list under HitBy, so what would merely
    /// knock on a crate damages the bag.
    /// </summary>
    protected override Interactors DamagedBy => Interactors.PropInteractor;
    protected override PropEffectType? PropDestroyEffectToPlay => PropEffectType.FruitBagDestroy;
    public override AudioID? GetAudioID_AttackReceiveHit => AudioID.Bush_Cut_Or_Hit;
    protected override AudioID AudioID_Destroyed => AudioID.Bush_Cut_Or_Hit;
}

public sealed class SmallSkull : AbstractPropObstacle_Destroyable
{
    public override bool ShouldStopProjectiles => false;
    /// <summary>
    /// Unlike the containers, it leaves out RollInteractor, so rolling isn't among the things that
    /// damage it.
    /// </summary>
    protected override Interactors DamagedBy => Interactors.CutPropInteractor;
    protected override Interactors HitBy => Interactors.PropInteractor;
    protected override PropEffectType? PropDestroyEffectToPlay => PropEffectType.SmallSkull;
    protected override AudioID AudioID_Destroyed => AudioID.SmallRock_Break;
}

public sealed class Mushroom_DarkForest : AbstractPropObstacle_Destroyable
{
    public override bool ShouldStopProjectiles => false;
    /// <summary>
    /// Shares its damaging interactor with Bush rather than with the crates, so a change to what
    /// cuts bushes reaches this mushroom too.
    /// </summary>
    protected override Interactors DamagedBy => Interactors.CutBushInteractor;
    protected override Interactors HitBy => Interactors.PropInteractor;
    protected override PropEffectType? PropDestroyEffectToPlay => PropEffectType.Cutted;
    public override AudioID? GetAudioID_AttackReceiveHit => AudioID.Mushroom_Cut_Or_Hit;
    protected override AudioID AudioID_Destroyed => AudioID.Mushroom_Cut_Or_Hit;
}

/// <summary>Only bombs and heavy weapons break it.</summary>
public class Rock : AbstractPropObstacle_Destroyable
{
    public override bool ShouldStopProjectiles => true;
    /// <summary>
    /// Narrower than HitBy below: an ordinary blow gives stone chips and a knock, while damage
    /// needs BrokenRockInteractor.
    /// </summary>
    protected override Interactors DamagedBy => Interactors.BrokenRockInteractor;
    protected override Interactors HitBy => Interactors.PropInteractor;
    protected override PropEffectType? PropHitEffectToPlay => PropEffectType.Stone;
    protected override PropEffectType? PropDestroyEffectToPlay => PropEffectType.RockExplosion;
    public override AudioID? GetAudioID_AttackReceiveHit => AudioID.BigRock_Hit;
    protected override AudioID AudioID_Destroyed => AudioID.BigRock_Break;
}

// ---- what only answers a hit

/// <summary>Hits chip it, and nothing more.</summary>
public abstract class AbstractPropObstacle_NotDestroyable : BaseGroundProp
{
    public override bool ShouldStopProjectiles => true;
    protected override Interactors HitBy => Interactors.PropInteractor;
    protected override PropEffectType? PropHitEffectToPlay => PropEffectType.Stone;

    /// <summary>
    /// The key is created and assigned in one expression, so the initial state and the sole entry
    /// in the table share the same key. With no transitions listed, blows give their effect and
    /// sound without changing state. ShouldAnimatorStartEnabled also decides whether that state
    /// loops.
    /// </summary>
    protected override List<PropState> InitializePropStates(out PropStateKey initialState) =>
        [State(initialState = new("NOT_DESTROYED")).Looping(ShouldAnimatorStartEnabled)];
}

public sealed class Ensign : AbstractPropObstacle_NotDestroyable
{
    /// <summary>
    /// Turns on the looping of the base's only state, so the ensign keeps moving while it stands.
    /// </summary>
    protected override bool ShouldAnimatorStartEnabled => true;
    public override AudioID? GetAudioID_AttackReceiveHit => AudioID.BigRock_Hit;
}

public sealed class MoonwhaleHouse : AbstractPropObstacle_NotDestroyable
{
    protected override bool ShouldAnimatorStartEnabled => true;
    public override AudioID? GetAudioID_AttackReceiveHit => AudioID.Wood_Hit;
}

public sealed class Trunk : AbstractPropObstacle_NotDestroyable
{
    public override AudioID? GetAudioID_AttackReceiveHit => AudioID.Wood_Hit;
}

/// <summary>Every blow sets it swinging.</summary>
public sealed class Bell : BaseGroundProp
{
    private readonly PropStateKey mHanging = new("HANGING"), mSwinging = new("SWINGING");

    public override bool ShouldStopProjectiles => true;
    public override AudioID? GetAudioID_AttackReceiveHit => AudioID.Metal_Hit;
    protected override Interactors HitBy => Interactors.PropInteractor;
    protected override bool ShouldAnimatorStartEnabled => true;

    /// <summary>
    /// A blow during the swing targets SWINGING again, and the bell returns to HANGING only when
    /// the Ring clip has run out. Destroyed has no entry, so nothing in this table ends the cycle.
    /// </summary>
    protected override List<PropState> InitializePropStates(out PropStateKey initialState)
    {
        initialState = mHanging;
        return
        [
            State(mHanging, "Idle").Looping().On(ReceiveHit, mSwinging),
            State(mSwinging, "Ring").On(ReceiveHit, mSwinging).On(WaitTimeFinished, mHanging),
        ];
    }
}

/// <summary>
/// Sounds like Rock when struck but belongs to the other family, so it inherits neither
/// BrokenRockInteractor nor the broken state.
/// </summary>
public class Rock_NotDestroyable : AbstractPropObstacle_NotDestroyable
{
    public override AudioID? GetAudioID_AttackReceiveHit => AudioID.BigRock_Hit;
}

/// <summary>Its fire is heard while the hero is in its room.</summary>
public sealed class Rock_StatueFire : Rock_NotDestroyable
{
    /// <summary>
    /// Kept from activation onwards because a loop doesn't end by itself and both stops need its
    /// handle.
    /// </summary>
    private SoundHandle mAudioFire;

    protected override bool ShouldAnimatorStartEnabled => true;

    /// <summary>
    /// Each activation overwrites the handle, so it relies on OnSleep having stopped the previous
    /// loop; otherwise that one could no longer be reached from here.
    /// </summary>
    protected override void OnActivate() => mAudioFire = PlaySound(AudioID.FireStatue_Loop);

    protected override void OnSleep()
    {
        mAudioFire.Stop(AudioManager.STOP_FADE_OUT_LENGHT);
        base.OnSleep();
    }

    /// <summary>
    /// A statue destroyed while awake may not have passed through OnSleep, so the loop is faded out
    /// here too.
    /// </summary>
    protected override void OnDestroyed()
    {
        mAudioFire.Stop(AudioManager.STOP_FADE_OUT_LENGHT);
        base.OnDestroyed();
    }
}
