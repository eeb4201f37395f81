/*
 * Provides the character that tests move, hit and stun. Build puts together the object with its
 * colliders and helpers; Place inserts it into a world, gives it life, activates it and starts its
 * state machine. Its one state, Standing, records each message and never leads elsewhere, and the
 * character itself counts updates and keeps the blows it took, so tests can read afterwards what
 * reached it.
 */
using vorel.Corvane.Characters;
using vorel.Corvane.Configurations;

namespace Corvane.Game.Tests.Characters;

/// <summary>A character with feet, a body and nothing to do. Tests tell him what he knows.</summary>
public class TestCharacter : CharacterWithLifetime
{
    public sealed class Standing(Character character) : AbstractCharacterState(character)
    {
        protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack)
        {
            ((TestCharacter)mCharacter).Messages.Add((message, pack));
            return Transition.None;
        }
    }

    public List<(eStateMachineMessage Message, AbstractCharacterStateDataPack? Data)> Messages { get; } = [];
    public List<Vector3> Blows { get; } = [];
    public int Updates { get; private set; }

    protected override IReadOnlyList<Type> GetCharacterStates() => [typeof(Standing)];
    public override Type GetInitialState() => typeof(Standing);
    public override Type GetStateToTransitionToOnDied() => typeof(Standing);
    protected override CharacterConfiguration CreateCharacterConfiguration() => new EnemyConfiguration();
    protected override void InternalUpdate() => Updates++;

    /// <summary>
    /// An invulnerable character returns false and records nothing. Otherwise the blow is noted
    /// before the damage, and the result is true even if it kills him, which is when ReceiveDamage
    /// returns false.
    /// </summary>
    public override bool OnHitTook(Vector3 normalizedDirection, AttackHit hit)
    {
        if (IsInvulnerable) return false;
        Blows.Add(normalizedDirection);
        if (!ReceiveDamage(hit.RealDamage, hit.Info)) OnDeath();
        return true;
    }

    /// <summary>
    /// This and the stun time below come straight from the attack, so a test sets exactly how far
    /// and how long.
    /// </summary>
    protected override float GetAttackReceiverTranslation(AbstractAttackInfo atkInfo) => atkInfo.AttackReceiverTranslation;
    protected override float GetStunDurationPosAttackReceiverTranslation(AbstractAttackInfo atkInfo) => atkInfo.PosTranslationStunningDuration;
    protected override IReadOnlyList<int> GetCombatLayersCollision() => [NewConstants.LayerNumbers.PLAYER_ATTACK];
    protected override IReadOnlyList<int> GetSceneLayersCollision() => [];

    /// <summary>Feet 20 wide and deep, body 100 high, awake and at work.</summary>
    public static TestCharacter Place(World world, Vector3 position)
    {
        var o = Build<TestCharacter>();
        o.LocalPosition = position;
        world.Insert(o);
        var character = o.Find<TestCharacter>()!;
        // Life, activation and machine start come after the insertion, in this order, so a test
        // receives him already in Standing.
        character.CurrentLife = 100;
        character.LifetimeController.InvokeOnActivate();
        character.StateMachine.StartMachine(character.GetInitialState());
        return character;
    }

    /// <summary>
    /// The character is added last, when the lifetime controller, the DazeReceiver and both
    /// colliders are already on the object.
    /// </summary>
    public static SceneObject Build<T>() where T : Character, new()
    {
        var o = new SceneObject(typeof(T).Name);
        o.Add<DefaultObjectLifetimeController>();
        o.Add<DazeReceiver>();
        // Centres at half the height put the bottom of both boxes at Y 0, the object's own
        // position. Half of this width, 10, is how far from a wall he stops.
        Part(o, "SceneCollider", NewConstants.LayerNumbers.ENEMY_SCENE).Add<BoxCollider>(box => (box.Size, box.Center) = (new(20, 40, 20), new(0, 20, 0)));
        // A trigger, wider and higher than the feet: 40 across, from 0 to 100.
        Part(o, "CombatCollider", NewConstants.LayerNumbers.ENEMY_COMBAT).Add<BoxCollider>(box => (box.Size, box.Center, box.IsTrigger) = (new(40, 100, 20), new(0, 50, 0), true));
        o.Add<T>();
        return o;
    }

    private static SceneObject Part(SceneObject parent, string name, int layer)
    {
        var part = new SceneObject(name) { Layer = layer };
        part.SetParent(parent);
        part.Add<ColliderContainer>();
        return part;
    }
}
