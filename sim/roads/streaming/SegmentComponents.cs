namespace Streethaul.Sim.Roads;

// A segment is a piece of the road network that comes and goes as a whole: a
// crossroad, a part of one, or the walkways of a square between them.

public struct SegmentComponent
{
    /// <summary>The section of the scene in which the segment lies.</summary>
    public int SectionIndex;

    /// <summary>Hash of its square of the ground.</summary>
    public int SegmentHash;
}

/// <summary>
/// Enabled until the segment's ends are linked with its neighbours. Switched off by <see cref="TrafficNodeResolverSystem"/>.
/// </summary>
public struct SegmentInitTag;

/// <summary>Enabled when the segment is about to go.</summary>
public struct SegmentUnloadTag;

/// <summary>In the segment's buffer: a traffic node of it.</summary>
public struct SegmentTrafficNodeData
{
    public Entity Entity;
}

/// <summary>In the segment's buffer: a pedestrian node with links into other segments.</summary>
public struct SegmentPedestrianNodeData
{
    public Entity Entity;
}
