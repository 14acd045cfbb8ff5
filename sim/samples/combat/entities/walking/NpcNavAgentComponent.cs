namespace Streethaul.Sim.Samples;

/// <summary>Whether a character has asked for the way to where he goes now.</summary>
public struct NpcNavAgentComponent
{
    /// <summary>1 once he has.</summary>
    public int PathCalculated;
}
