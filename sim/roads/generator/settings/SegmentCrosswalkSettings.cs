namespace Streethaul.Sim.Roads;

/// <summary>Crosswalks and walkways of a road piece, in metres. Lists count by the slots of the nodes.</summary>
public sealed class SegmentCrosswalkSettings
{
    public bool addPedestrianNodes = true;

    /// <summary>Width of the walkways between crosswalks.</summary>
    public float pedestrianRouteWidth = 1;
    public NodeShapeType crossWalkNodeShape = NodeShapeType.Circle;
    public float crosswalkNodeWidth = 1;
    public float crosswalkNodeHeight = 1;

    /// <summary>From the edge of the road, in the axes of the node: outwards, up, and out of the piece.</summary>
    public Vector3 customCrossWalkOffset = Vector3.UnitX;

    /// <summary>Each node has its own switches; otherwise the first entry holds for all.</summary>
    public bool customCrossWalk;
    public List<bool> customPedestrianNodesData = [true, true, true, true];
    public List<bool> customCrossWalksData = [true, true, true, true];

    /// <summary>For crossroads.</summary>
    public PedestrianCornerConnectionType pedestrianCornerConnectionType;

    /// <summary>For pieces of three arms: people also walk along the closed side.</summary>
    public bool loopPedestrianConnection = true;

    /// <summary>For custom segments.</summary>
    public bool connectCrosswalks;
    public CrosswalkConnectionType crosswalkConnectionType;

    /// <summary>Spacing of the nodes round a corner.</summary>
    public float lineInterval = 5;
    public float lineNodeChanceSpawn;

    /// <summary>For custom straight roads: walkways on both sides.</summary>
    public bool addAlongLine;
    public float nodeSpacing = 10;

    /// <summary>Moves walkways away from the road.</summary>
    public float lineNodeOffset;

    internal SegmentCrosswalkSettings Clone()
    {
        var clone = (SegmentCrosswalkSettings)MemberwiseClone();
        clone.customPedestrianNodesData = [.. customPedestrianNodesData];
        clone.customCrossWalksData = [.. customCrossWalksData];
        return clone;
    }
}
