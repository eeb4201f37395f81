namespace vorel.Corvane.Props;

/// <summary>Scales a picture so that it keeps its shape before the pitched camera.</summary>
public sealed class DistortedScaleSetter : Behaviour
{
    public const float UPRIGHT_STRETCH = 1.4142f;

    [Content] public float ScaleMultiplier { get; private set; } = 1;

    public static Vector3 Upright(float scale) => new(scale, scale * UPRIGHT_STRETCH, scale);

    protected override void OnAuthored(Action<string> complain) => Object.LocalScale = Upright(ScaleMultiplier);
}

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

/// <summary>Marks a solid box as a wall.</summary>
public sealed class Wall : Behaviour
{
    public BoxCollider? BoxVolume => FindAbove<BoxCollider>();
}
