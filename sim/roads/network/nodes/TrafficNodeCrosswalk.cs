namespace Streethaul.Sim.Roads;

/// <summary>The crosswalk over the road at a traffic node. Its two ends stay on the edges of the road.</summary>
public sealed class TrafficNodeCrosswalk : SceneComponent
{
    /// <summary>The end on the side of the inner lanes.</summary>
    public PedestrianNode? pedestrianNode1;

    /// <summary>The end on the side of the external lanes.</summary>
    public PedestrianNode? pedestrianNode2;

    /// <summary>Offset from the road's edge: x outwards, y up, z out of the road piece.</summary>
    public Vector3 CrossWalkOffset { get; set; }

    /// <summary>True if both ends exist and are active.</summary>
    public new bool Enabled =>
        pedestrianNode1.Exists() && pedestrianNode1.Object.IsActive && pedestrianNode2.Exists() && pedestrianNode2.Object.IsActive;

    /// <summary>True if pedestrians may cross.</summary>
    public bool HasConnection => Enabled && pedestrianNode1!.ConnectedTo(pedestrianNode2!);

    public TrafficNode? TrafficNode => Get<TrafficNode>();
    public TrafficNode? MergeNode => TrafficNode?.MergeNode;
    public TrafficNodeCrosswalk? MergeCrosswalk => MergeNode?.TrafficNodeCrosswalk;
}
