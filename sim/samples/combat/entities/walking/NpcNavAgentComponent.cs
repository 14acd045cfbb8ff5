namespace Streethaul.Sim.Samples;

/// <summary>Whether a character has requested the route to its present target.</summary>
public struct NpcNavAgentComponent
{
    /// <summary>1 after the request.</summary>
    public int PathCalculated;
}
