namespace vorel.Corvane.Props;

/// <summary>Lets the events of clips switch particles, by their place in the list.</summary>
public sealed class ParticleAnimationEvents : Behaviour
{
    [Content] public ParticleEmitter[] AllParticles { get; private set; } = [];

    public void PlayParticle(int index) => AllParticles[index].Play();
    public void PlayParticleWithChildren(int index) => AllParticles[index].Play(withChildren: true);
    public void StopParticle(int index) => AllParticles[index].Stop();
    public void ClearParticle(int index) => AllParticles[index].Clear();
}

/// <summary>The game ends when the hero walks into it.</summary>
public sealed class TriggerEndGame : Behaviour
{
    [Content] public EndGame End { get; set; } = null!;

    protected override void OnTriggerEntered(Touch touch)
    {
        if (touch.Other.HeroFeet() is not { } hero) return;
        End.Begin();
        hero.Object.Active = false;
        hero.StateMachine.InterpretMessage(eStateMachineMessage.InputInteract);
    }
}
