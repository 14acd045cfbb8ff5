namespace Streethaul.Sim.Roads;

// A segment is a part of the road network that is loaded as a whole: a junction, a part of one, or the walkways between junctions in one
// square of the ground.

public struct SegmentComponent
{
    /// <summary>The section of the scene in which the segment lies.</summary>
    public int SectionIndex;

    /// <summary>Hash of the ground square in which the segment lies.</summary>
    public int SegmentHash;
}

/// <summary>
/// Enabled until the segment's ends are linked with its neighbours. Disabled by <see cref="TrafficNodeResolverSystem"/>.
/// </summary>
public struct SegmentInitTag;

/// <summary>Enabled when the segment is about to be unloaded.</summary>
public struct SegmentUnloadTag;

public struct SegmentTrafficNodeData
{
    public Entity Entity;
}

/// <summary>One of the segment's pedestrian nodes that have links to other segments.</summary>
public struct SegmentPedestrianNodeData
{
    public Entity Entity;
}
