namespace Streethaul.Sim.Roads.Runtime;

/// <summary>One side of the road where two road pieces meet. Pedestrians wait there to cross, or walk past.</summary>
sealed class RoadSide
{
    public Entity Node;

    /// <summary>The node of each of the two pieces at this place.</summary>
    public readonly PedestrianNodeData?[] Records = new PedestrianNodeData?[2];
}
