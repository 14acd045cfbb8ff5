namespace Streethaul.Sim.Roads;

/// <summary>
/// Crosswalks and walkways of a road piece, in metres. The lists have an entry for each slot (see <see cref="SegmentSlots"/>).
/// </summary>
public sealed class SegmentCrosswalkSettings
{
    public bool addPedestrianNodes = true;

    /// <summary>Width of the walkways between crosswalks.</summary>
    public float pedestrianRouteWidth = 1;
    public NodeShapeType crossWalkNodeShape = NodeShapeType.Circle;
    public float crosswalkNodeWidth = 1;
    public float crosswalkNodeHeight = 1;

    /// <summary>Offset from the road's edge: x outwards, y up, z out of the piece.</summary>
    public Vector3 customCrossWalkOffset = Vector3.UnitX;

    /// <summary>
    /// If true, each node has its own entry in the two lists. Otherwise, all nodes have pedestrian nodes, and the first entry of
    /// customCrossWalksData applies to all crosswalks.
    /// </summary>
    public bool customCrossWalk;
    public List<bool> customPedestrianNodesData = [true, true, true, true];
    public List<bool> customCrossWalksData = [true, true, true, true];

    /// <summary>How the crosswalks of a junction are connected, unless its type is <see cref="RoadSegmentType.CustomSegment"/>.</summary>
    public PedestrianCornerConnectionType pedestrianCornerConnectionType;

    /// <summary>For junctions with three roads: pedestrians can also walk along the side without a road.</summary>
    public bool loopPedestrianConnection = true;

    /// <summary>Whether the crosswalks of a <see cref="RoadSegmentType.CustomSegment"/> are connected.</summary>
    public bool connectCrosswalks;
    public CrosswalkConnectionType crosswalkConnectionType;

    /// <summary>Distance between the nodes round a corner.</summary>
    public float lineInterval = 5;
    public float lineNodeChanceSpawn;

    /// <summary>If true, a custom straight road gets walkways on both sides.</summary>
    public bool addAlongLine;
    public float nodeSpacing = 10;

    /// <summary>How far walkways are moved away from the road.</summary>
    public float lineNodeOffset;

    internal SegmentCrosswalkSettings Clone()
    {
        var clone = (SegmentCrosswalkSettings)MemberwiseClone();
        clone.customPedestrianNodesData = [.. customPedestrianNodesData];
        clone.customCrossWalksData = [.. customCrossWalksData];
        return clone;
    }
}
