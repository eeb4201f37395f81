/// <summary>Bushes rustle when somebody with this walks through them.</summary>
public sealed class BushInteractor : Behaviour;
