namespace Streethaul.Sim.Roads.Runtime;

/// <summary>One side of the road at a joint, where pedestrians wait to cross or walk past.</summary>
sealed class RoadSide
{
    public Entity Node;

    /// <summary>The node of each of the two pieces at this place.</summary>
    public readonly PedestrianNodeData?[] Records = new PedestrianNodeData?[2];
}
