/// <summary>What is known of a slot's game, in its files or in its copy. Newer: this build would lose whatever it doesn't know of it.</summary>
public enum GameCondition { Absent, Sound, Damaged, Newer }

/// <param name="States">Of a sound game.</param>
public readonly record struct SlotGame(GameCondition Condition, Dictionary<GameStateManager.SaveNames, AbstractGameState>? States = null);

/// <summary>A state of a newer build is never read: what this build doesn't know of it would be gone with the next save.</summary>
internal sealed class NewerBuildException(string version) : Exception($"the newer build {version} has written it");
