/// <summary>
/// What a message tells besides its name. The sender makes a new one each time; the state that is entered reads it, and takes its own
/// defaults when it gets none or one of another kind.
/// </summary>
public abstract class AbstractCharacterStateDataPack;
