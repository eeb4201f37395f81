namespace vorel.Corvane.Particles;

/// <summary>A trail on loan. Whoever took it hangs it on what flies, and gives it back by its pool element once it has faded.</summary>
public readonly record struct TrailPayload(TrailRenderer? TrailRenderer, PoolElement? PoolElement);
