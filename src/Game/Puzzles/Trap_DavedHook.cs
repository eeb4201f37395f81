/// <summary>A hook on a chain that catches the hero and drags him off.</summary>
public abstract class Trap_DavedHook : TrapImmobilization;

/// <summary>Where those chains begin.</summary>
public abstract class Trap_DavedHookSpawner : Trap;
