// STUB: the sap and its altars are to come.
public sealed class Puzzle_MagicSap : Behaviour;
