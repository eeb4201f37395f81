using static GameState;
using static vorel.Corvane.Props.ScriptedSequence;

/// <summary>A lesson that begins when the hero steps into its trigger, once in a game.</summary>
public abstract class AbstractLessonTrigger : AbstractLesson
{
    /// <summary>From the hero's step into it until it is seen.</summary>
    protected bool HasBegun { get; private set; }

    protected abstract TutorialIDs ID { get; }
    protected virtual bool IsDue => true;

    /// <summary>The lesson counts as seen when this ends.</summary>
    protected abstract IEnumerator<Wait> Teach();

    protected override void OnTriggerEntered(Touch touch)
    {
        if (!HasBegun && touch.Other.Hero() && !HasSeen(ID) && IsDue) Begin();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        HasBegun = false;
    }

    protected void Begin()
    {
        HasBegun = true;
        Run(TeachToTheEnd());
    }

    private IEnumerator<Wait> TeachToTheEnd()
    {
        yield return Wait.For(Run(Teach()));
        StopPointing();
        MarkSeen(ID);
    }
}

/// <summary>The hero stands still while the camera shows him something.</summary>
public abstract class AbstractCinematicLesson : AbstractLessonTrigger
{
    [Content("the camera goes there")] private SceneObject _shown = null!;
    [Content("of the camera's way")] private CustomCurve? _curve;

    public override bool IsTeaching => HasBegun && !HasSeen(ID) && !OnScreenController.IsShowing;
    protected virtual float Delay => 0.3f;               // seconds
    protected virtual float Rest => 0.5f;                // seconds, when the camera comes back

    protected abstract IEnumerator<Wait> Explain();

    protected sealed override IEnumerator<Wait> Teach()
    {
        yield return Wait.Seconds(Delay);
        yield return Wait.Until(static () => OnScreenController.IsShowing);      // he may be on his way into the room
        TakeControl(this);
        Hero.StateMachine.InterpretMessage(eStateMachineMessage.StartCinematics);
        yield return Wait.Seconds(1);
        ShowPlace(_shown.Position, _curve);
        yield return Wait.For(Run(Explain()));
        ShowHero();
        yield return Wait.Seconds(Rest);
        Hero.StateMachine.InterpretMessage(eStateMachineMessage.EndCinematics);
        GiveControlBack(this);
    }
}

public sealed class DungeonGateTutorial : AbstractCinematicLesson
{
    [Content("of the sheet Other")] private DialogProperties[] _dialog = [];

    protected override TutorialIDs ID => TutorialIDs.DungeonGate;

    protected override IEnumerator<Wait> Explain()
    {
        yield return Wait.Seconds(2);
        yield return Say(_dialog);
        yield return Wait.Seconds(1);
    }
}

public sealed class TimedHatchTutorial : AbstractCinematicLesson
{
    [Content("of the sheet Other")] private DialogProperties[] _preDialog = [], _posDialog = [];

    protected override TutorialIDs ID => TutorialIDs.TimedHatch;

    protected override IEnumerator<Wait> Explain()
    {
        yield return Wait.Seconds(2);
        yield return Say(_preDialog);
        yield return Wait.Seconds(3);
        yield return Say(_posDialog);
    }
}

/// <summary>A parasite waits with mounting its eel until the hero is looking.</summary>
public sealed class ParasiteTutorial_Trigger : AbstractCinematicLesson
{
    [Content] private SceneObject _parasite = null!;

    protected override TutorialIDs ID => TutorialIDs.Parasite;
    protected override float Delay => 0;
    protected override float Rest => 0;

    private Enemy_Parasite_Regular_Tutorial? Parasite => _parasite.Alive()?.Find<Enemy_Parasite_Regular_Tutorial>();

    protected override void OnFirstFrame()
    {
        if (HasSeen(ID)) Parasite.Alive()?.EnableParasiting();
    }

    protected override IEnumerator<Wait> Explain()
    {
        yield return Wait.Seconds(1.4f);
        Parasite.Alive()?.EnableParasiting();
        Parasite.Alive()?.SendStateMessage(eStateMachineMessage.OnEnterFrustumWhileSurrounding);
        yield return Wait.Seconds(3);
    }
}
