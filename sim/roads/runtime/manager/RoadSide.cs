namespace Streethaul.Sim.Roads.Runtime;

/// <summary>One side of the road at a joint, where people wait to cross or just pass.</summary>
sealed class RoadSide
{
    public Entity Node;

    /// <summary>What each of the two pieces calls this place.</summary>
    public readonly PedestrianNodeData?[] Names = new PedestrianNodeData?[2];
}
