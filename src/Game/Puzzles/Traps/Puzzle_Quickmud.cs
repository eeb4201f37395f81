/// <summary>Holds the hero like vines, but only a cast at an anchor gets him out.</summary>
public sealed class Puzzle_Quickmud : Puzzle_EntanglingVines
{
    protected override ParticleAlias GetParticleTrapDestroyed => ParticleAlias.QuickmudParticle;
    protected override eStateMachineMessage ImmobilizationCharacterMessage() => eStateMachineMessage.ApplyImmobilizationQuickmud;
    protected override AudioID GetTrapCaughtPlayerAudioID() => AudioID.Puzzle_QuickMud_CaughtPlayer;
    protected override AudioID GetTrapDestroyedAudioID() => AudioID.Puzzle_QuickMud_Destroyed;
    protected override AudioID GetTrapRecoverAudioID() => AudioID.Puzzle_QuickMud_Recover;
}
