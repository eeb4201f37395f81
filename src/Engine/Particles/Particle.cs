namespace Corvane.Engine;

/// <summary>One piece in flight. Read and changed in place: see <see cref="ParticleEmitter.Living"/>.</summary>
public struct Particle
{
    /// <summary>In the world; seen from the emitter's object when that carries its particles along.</summary>
    public Vector3 Position;
    public Vector3 Velocity;
    /// <summary>Seconds from birth to death.</summary>
    public float Lifetime;
    /// <summary>Seconds left; 0 ends it.</summary>
    public float Remaining;
    /// <summary>1 is the picture's own size.</summary>
    public float Size;
    /// <summary>Degrees, against the clock.</summary>
    public float Turn;
    public float Spin;
    public Color Color;
    internal int Picture;

    /// <summary>0 at birth, 1 at death.</summary>
    public readonly float Age => 1 - Remaining / Lifetime;
}

/// <summary>Where particles spread, so that a ring looks round to the camera that shows it.</summary>
public enum ParticlePlane
{
    /// <summary>Like a picture that stands before the game's pitched camera.</summary>
    Upright,
    /// <summary>Over the ground, as the game's camera sees it.</summary>
    Ground,
    /// <summary>Over the ground in true units, as far north as east: for what shows the reach of a collider.</summary>
    TrueGround,
    /// <summary>For cameras that look straight ahead: interfaces.</summary>
    Interface,
}
