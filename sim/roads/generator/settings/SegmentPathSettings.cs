namespace Streethaul.Sim.Roads;

/// <summary>Which lanes of a node turn.</summary>
public sealed class CustomTurnData
{
    /// <summary>Number of lanes from which cars can turn left.</summary>
    public int LeftTurnCount = 1;

    /// <summary>Number of lanes from which cars can turn right.</summary>
    public int RightTurnCount = 1;

    /// <summary>To how many lanes of the other road each of these lanes leads on the left.</summary>
    public int LaneLeftTurnConnectionCount = 1;

    /// <summary>To how many lanes of the other road each of these lanes leads on the right.</summary>
    public int LaneRightTurnConnectionCount = 1;

    internal CustomTurnData Clone() => (CustomTurnData)MemberwiseClone();
}

/// <summary>Shape and speed of the paths in a road piece, and which lanes turn. Speeds in km/h.</summary>
public sealed class SegmentPathSettings
{
    public int wayPointStraightRoadCount = 2;
    public float straightRoadPathSpeedLimit = 60;
    public int straightRoadPriority;
    public TurnCurveType turnCurveType = TurnCurveType.BezierCube;
    public int wayPointTurnCurveCount = 10;
    public float turnRoadPathSpeedLimit = 30;
    public int turnRoadPriority = -1;

    /// <summary>
    /// Metres by which the middle of left turns is moved, along the axes of the node at which they start. So two oncoming cars that both
    /// turn left can pass each other.
    /// </summary>
    public Vector3 pathCorner1Offset = new(1, 0, 1);

    /// <summary>A larger factor makes U-turns longer.</summary>
    public float stretchFactor = 1;

    /// <summary>Widens U-turns by this angle, in degrees.</summary>
    public float stretchAngle;

    /// <summary>If true, and two paths from the same node cross each other, one of them is removed.</summary>
    public bool cleanupSelfIntersection = true;
    public bool inverseCleanup;

    /// <summary>If true, each node has its own entry in customTurnDatas. Otherwise, the first entry applies to all nodes.</summary>
    public bool customNodeTurnSettings;
    public List<CustomTurnData> customTurnDatas = [new(), new(), new(), new()];
    public bool customNodeUTurnSettings;
    public bool[] customUTurnDatas = new bool[4];

    internal SegmentPathSettings Clone()
    {
        var clone = (SegmentPathSettings)MemberwiseClone();
        clone.customTurnDatas = [.. customTurnDatas.Select(turns => turns.Clone())];
        clone.customUTurnDatas = [.. customUTurnDatas];
        return clone;
    }
}
