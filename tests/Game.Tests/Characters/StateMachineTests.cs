/*
 * Drives a CharacterStateMachine with small states that write what happens to them into one shared
 * list, which Expect compares as a single line. A test fills Ways (which message leads where) and
 * Deeds (what a state does on entry), starts the machine, sends messages and reads the notes.
 * These tables are static and outlive a test, so the constructor empties them. It also stops the
 * machine that TestCharacter.Place has started, so each test chooses its own first state.
 */
using vorel.Corvane.Characters;
using static CharacterStateMachine.eStateMachineMessage;

namespace Corvane.Game.Tests.Characters;

/// <summary>Messages lead from state to state by a table; what happens is written down in one line.</summary>
public sealed class StateMachineTests : IDisposable
{
    private abstract class Noted(Character character) : AbstractCharacterState(character)
    {
        public static readonly List<string> Notes = [];
        public static readonly Dictionary<(Type State, eStateMachineMessage Message), Type> Ways = [];

        /// <summary>What a state does when it is entered.</summary>
        public static readonly Dictionary<Type, Action<CharacterStateMachine>> Deeds = [];

        /// <summary>
        /// Writes down the message before looking for a way. The lookup uses the exact class, so
        /// Run doesn't inherit the ways of Walk; with no entry the transition gets a null type and
        /// the state stays.
        /// </summary>
        protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack)
        {
            Notes.Add($"{message}@{GetType().Name}");
            return new(Ways.GetValueOrDefault((GetType(), message)));
        }

        /// <summary>
        /// The note comes before the deed, so "+Walk" stands ahead of whatever the deed causes,
        /// even if it throws.
        /// </summary>
        public override void OnStateActivated(AbstractCharacterStateDataPack? dataPack)
        {
            base.OnStateActivated(dataPack);
            Notes.Add($"+{GetType().Name}");
            Deeds.GetValueOrDefault(GetType())?.Invoke(mCharacter.StateMachine);
        }

        public override void OnStateDeactivated() => Notes.Add($"-{GetType().Name}");
    }

    private sealed class Idle(Character character) : Noted(character) { public override bool IsIdle => true; }
    private class Walk(Character character) : Noted(character);
    private sealed class Run(Character character) : Walk(character);
    private sealed class Jump(Character character) : Noted(character);

    /// <summary>
    /// Refuses entry, sends the machine on to Jump and swaps the data pack for its own.
    /// </summary>
    private sealed class Closed(Character character) : Noted(character)
    {
        public override bool TestStateEligibility(ref AbstractCharacterStateDataPack? dataPack, out Type? replacingStateType)
        {
            replacingStateType = typeof(Jump);
            dataPack = new StateDataPack_Enemy_ToStunned(2);
            return false;
        }
    }

    /// <summary>
    /// Refuses entry and names itself as the replacement, which can never be resolved.
    /// </summary>
    private sealed class Shut(Character character) : Noted(character)
    {
        public override bool TestStateEligibility(ref AbstractCharacterStateDataPack? dataPack, out Type? replacingStateType)
        {
            replacingStateType = typeof(Shut);
            return false;
        }
    }

    /// <summary>
    /// Notes only its ticks: neither override calls the base, so no + or - appears for it. On
    /// leaving it sends a message, to show that this one doesn't reach the next state.
    /// </summary>
    private sealed class Ticking(Character character) : Noted(character)
    {
        public override void OnStateActivated(AbstractCharacterStateDataPack? dataPack) => Every(0.1f, () => Notes.Add("tick"));
        public override void OnStateDeactivated() => mCharacter.StateMachine.InterpretMessage(InputRoll);
    }

    /// <summary>
    /// Fails while its timed actions are being collected.
    /// </summary>
    private sealed class Broken(Character character) : Noted(character)
    {
        protected override List<FrameStampedAction> GetFrameStampedActions() => throw new InvalidOperationException("a missing clip");
    }

    private readonly HeadlessGame mGame = GameHost.InScene("gallery foundation");
    private readonly CharacterStateMachine mMachine;
    private readonly Character mCharacter;

    public StateMachineTests()
    {
        Noted.Notes.Clear();
        Noted.Ways.Clear();
        Noted.Deeds.Clear();
        mCharacter = TestCharacter.Place(mGame.World, default);
        mMachine = mCharacter.StateMachine;
        mMachine.StopMachine();
        // The order matters: Run comes before its base Walk for the lookup test, and Jump before
        // Idle, so Idle isn't simply the first in the list.
        foreach (var state in new[] { typeof(Jump), typeof(Idle), typeof(Run), typeof(Walk), typeof(Closed) }) mMachine.AddState(state, mCharacter);
    }

    public void Dispose() => mGame.Dispose();

    private static void Expect(string notes) => Assert.Equal(notes, string.Join(' ', Noted.Notes));

    [Fact]
    public void A_state_is_fully_entered_before_it_hears_anything()
    {
        mMachine.InterpretMessage(Died);                          // lost: the machine doesn't run
        Noted.Ways[(typeof(Idle), InputMove)] = typeof(Walk);
        Noted.Ways[(typeof(Walk), InputRoll)] = typeof(Jump);
        // Both messages are sent while Walk is still being entered, so they wait until "entered"
        // is noted. InputRoll then leads to Jump, and InputFish is answered by Jump, the state
        // current by then, not by Walk.
        Noted.Deeds[typeof(Walk)] = machine =>
        {
            machine.InterpretMessage(InputRoll);
            machine.InterpretMessage(InputFish);
            Noted.Notes.Add("entered");
        };
        mMachine.StartMachine(typeof(Idle));
        mMachine.InterpretMessage(InputMove);
        Expect("+Idle InputMove@Idle -Idle +Walk entered InputRoll@Walk -Walk +Jump InputFish@Jump");
        Assert.Equal((typeof(Jump), typeof(Walk)), (mMachine.CurrentStateType, mMachine.PreviousStateType));
    }

    [Fact]
    public void Neither_timers_nor_messages_outlive_a_stopped_machine()
    {
        mMachine.AddState(typeof(Ticking), mCharacter);
        mMachine.StartMachine(typeof(Ticking));
        mCharacter.After(0.5f, () => Noted.Notes.Add("late"));
        // Time for one tick, at 0.1 s. The second would be due at 0.2 s, and "late" has 0.35 s
        // left.
        mGame.Run(0.15f);
        mCharacter.PausableBehaviour.Pause(true);
        mGame.Run(1);
        mCharacter.PausableBehaviour.Pause(false);
        ((TestCharacter)mCharacter).LifetimeController.InvokeOnSleep();
        // If sleep had kept the old timers, the second that follows would bring more ticks and
        // "late". Had the message from Ticking survived, "InputRoll@Idle" would be noted.
        mMachine.StartMachine(typeof(Idle));
        mGame.Run(1);
        // Destroying the object leaves Idle, hence "-Idle", and drops this timer before it first
        // runs.
        mCharacter.Every(0.1f, () => Noted.Notes.Add("destroyed"));
        mCharacter.Object.Destroy();
        mGame.Run(1);
        Expect("tick +Idle -Idle");
    }

    [Fact]
    public void An_error_does_not_make_the_character_deaf()
    {
        Noted.Ways[(typeof(Idle), InputMove)] = typeof(Walk);
        // The error strikes with one message already waiting. That one and the later InputFish
        // must still be answered by Walk, and the single report names InputMove, the message being
        // handled when it broke.
        Noted.Deeds[typeof(Walk)] = machine =>
        {
            machine.InterpretMessage(InputRoll);
            throw new InvalidOperationException("a broken state");
        };
        mMachine.StartMachine(typeof(Idle));
        mMachine.InterpretMessage(InputMove);
        mMachine.InterpretMessage(InputFish);
        Expect("+Idle InputMove@Idle -Idle +Walk InputRoll@Walk InputFish@Walk");
        Assert.Contains("InputMove", Assert.Single(mGame.TakeErrors()));
    }

    [Fact]
    public void A_state_that_can_not_be_made_is_reported_and_he_lives_on()
    {
        mMachine.AddState(typeof(Broken), mCharacter);
        mMachine.StartMachine(typeof(Broken));
        // The state counts as entered in spite of the error.
        Expect("+Broken");
        Assert.Contains("Erro ID 2 - InvalidOperationException - a missing clip", Assert.Single(mGame.TakeErrors()));
    }

    [Fact]
    public void A_state_may_send_the_character_elsewhere_and_a_missing_one_changes_nothing()
    {
        AbstractCharacterStateDataPack? data = null;
        int changes = 0;
        // Counts the changes and keeps the last pack. Closed is never entered, so its detour to
        // Jump is one change, carrying the pack that Closed put in.
        mMachine.OnStateDidChange += (_, pack) => (data, changes) = (pack, changes + 1);
        mMachine.StartMachine(typeof(Closed));
        Assert.Equal((typeof(Jump), 1), (mMachine.CurrentStateType, changes));
        Assert.IsType<StateDataPack_Enemy_ToStunned>(data);

        // An unknown type and null are each logged as an error, and Jump is neither left nor
        // entered again.
        mMachine.SetState(typeof(string), null);
        mMachine.SetState(null, null);
        Assert.Equal(2, Log.TakeErrors().Length);
        Expect("+Jump");
        Assert.Equal(typeof(Jump), mMachine.CurrentStateType);
    }

    [Fact]
    public void States_that_lead_to_each_other_for_ever_are_an_error_not_the_end_of_the_game()
    {
        mMachine.AddState(typeof(Shut), mCharacter);
        mMachine.StartMachine(typeof(Jump));
        mMachine.SetState(typeof(Shut), null);
        // Jump is left before Shut refuses, so the machine enters it again rather than stay
        // without a state.
        Expect("+Jump -Jump +Jump");
        Assert.Contains("Shut refuses", Assert.Single(mGame.TakeErrors()));

        Noted.Ways[(typeof(Idle), InputMove)] = typeof(Walk);
        Noted.Ways[(typeof(Walk), InputRoll)] = typeof(Idle);
        // Each of the two sends the message that leads to the other as soon as it is entered, so
        // the chain would never run dry by itself.
        Noted.Deeds[typeof(Idle)] = machine => machine.InterpretMessage(InputMove);
        Noted.Deeds[typeof(Walk)] = machine => machine.InterpretMessage(InputRoll);
        mMachine.SetState(typeof(Idle), null);
        Assert.Contains("without end", Assert.Single(mGame.TakeErrors()));
    }

    [Fact]
    public void Who_loses_his_state_goes_idle()
    {
        mMachine.StartMachine(typeof(Run));
        // Removing the current state leaves it properly first. Idle, the one state here that sets
        // IsIdle itself, then takes over.
        mMachine.RemoveState(typeof(Run));
        Expect("+Run -Run +Idle");
    }

    [Fact]
    public void A_state_is_found_by_its_class_or_by_its_base()
    {
        Assert.IsType<Walk>(mMachine.GetStateByType(typeof(Walk)));          // though the one that derives from it came first
        mMachine.RemoveState(typeof(Walk));
        Assert.IsType<Run>(mMachine.GetStateByType(typeof(Walk)));
        // A type without a state is accepted here; only asking for it throws.
        mMachine.InitializeStateOfTypeBuffer([typeof(string), typeof(Walk)]);
        Assert.Throws<KeyNotFoundException>(() => mMachine.GetStateByType(typeof(string)));
    }

    [Fact]
    public void Timed_actions_run_once_at_their_frame_and_only_those_of_one_frame_at_a_time()
    {
        var state = (Noted)mMachine.GetStateByType(typeof(Idle));
        foreach (int frame in new[] { 4, 2, 4, 12 }) state.AddFramestampedAction(frame, () => Noted.Notes.Add(frame.ToString()));
        mMachine.StartMachine(typeof(Idle));
        // Drops "+Idle", so only the timed actions are left to compare.
        Noted.Notes.Clear();
        mGame.World.Step(0.1f);                                  // six frames at once
        mMachine.OnUpdate();
        // Frames 4 and 2 are both past, but one update runs the actions of a single frame: both of
        // 4 now, 2 in the next.
        Expect("4 4");
        mMachine.OnUpdate();                                     // frame 12 is due when it is over
        Expect("4 4 2");
        mMachine.OnUpdate();
        Expect("4 4 2 12");
    }
}
