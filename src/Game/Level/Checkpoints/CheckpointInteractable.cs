namespace vorel.Corvane.Props;

// STUB: the checkpoint is to come.
public abstract class CheckpointInteractable : BaseGroundProp;
