namespace Streethaul.Sim.Roads;

/// <summary>The pedestrian crossing over the road at a traffic node. It keeps its two ends on the two edges of the road.</summary>
public sealed class TrafficNodeCrosswalk : SceneComponent
{
    /// <summary>The end on the side of the inner lanes.</summary>
    public PedestrianNode? pedestrianNode1;

    /// <summary>The end on the side of the external lanes.</summary>
    public PedestrianNode? pedestrianNode2;

    /// <summary>From the edges of the road, in the node's axes: outwards, up, and out of the segment.</summary>
    public Vector3 CrossWalkOffset { get; set; }

    /// <summary>Both ends are there.</summary>
    public new bool Enabled =>
        pedestrianNode1.Exists() && pedestrianNode1.Object.IsActive && pedestrianNode2.Exists() && pedestrianNode2.Object.IsActive;

    /// <summary>People may cross.</summary>
    public bool HasConnection => Enabled && pedestrianNode1!.ConnectedTo(pedestrianNode2!);

    public TrafficNode? TrafficNode => Get<TrafficNode>();
    public TrafficNode? MergeNode => TrafficNode?.MergeNode;
    public TrafficNodeCrosswalk? MergeCrosswalk => MergeNode?.TrafficNodeCrosswalk;
}
