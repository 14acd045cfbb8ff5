/*
 * Declares plain data holders whose public fields are filled from outside: none of them has a
 * method, so no value is computed, checked or kept in step with its feature here. Two inherit the
 * fields or the type of another holder, MotorwayData from RoadData and GardenData from
 * LandcoverData, so a change to a base reaches them too.
 */
using System.Numerics;

namespace Streethaul.Tiles;

// Components that can be attached to the scene object of a feature to show its data in a debugger. The game itself doesn't use them.

public sealed class TileGizmos : SceneComponent;
public sealed class BuildingData : SceneComponent;
public sealed class GroundData : SceneComponent;
public sealed class LanduseData : SceneComponent;
public sealed class MeshClusterData : SceneComponent;
public sealed class WaterData : SceneComponent;
/// <summary>
/// Not sealed because GardenData derives from it, so a type test for LandcoverData also matches
/// gardens.
/// </summary>
public class LandcoverData : SceneComponent;
public sealed class GardenData : LandcoverData;

public sealed class RoadNameData : SceneComponent
{
    public string roadNameEN = "";
    public Vector3[] roadNamePoints = [], roadNameDisplayPoints = [];
    public Vector3 roadNameMiddlePoint;
    public bool debugShowPoints;
}

public sealed class JunctionData : SceneComponent
{
    public float distanceToLine;
    public long id;
    public JunctionType type;
    public Vector3 intersectionPoint, junctionDirection;
    /// <summary>
    /// These start at 0, which is also a valid index, so a 0 doesn't show whether the value was
    /// ever set.
    /// </summary>
    public int roadCount, tipIndex, bottomIndex, leftIndex, rightIndex;
    public Vector3 tipDirection, bottomDirection, leftDirection, rightDirection;
    public RoadJunctionConnection tipConnection, bottomConnection, leftConnection, rightConnection;
    public bool shouldSmooth;
    public Vector3[] smoothTPoints = [];
    public Vector3 leftProjectionPoint, leftAlignmentPoint, tipAlignmentPoint, bottomAlignmentPoint;
}

public class RoadData : SceneComponent
{
    public int id, appearanceIndex, roadSplitMinusIndex, pointsAddedAfterSmoothing;
    public string objClass = "", type = "", subType = "", lyr = "", roadName = "", RoadType = "";
    public float roadDistance, leftSideDistance, rightSideDistance;
    public Bounds featureBounds;
    public List<int> subdivisionMembership = [];
    public List<LineSplit> roadSplits = [];
    public Vector3[] pointList = [], roadWaypointPoints = [];
    public Vector2[] UVs = [];
    public List<Edge> leftEdgeList = [], rightEdgeList = [], leftLimitEdgeList = [], rightLimitEdgeList = [], perpendiculars = [];
    public Edge[] roadSegments = [];
    public Edge bufferedStartEdge, bufferedEndEdge;
    /// <summary>
    /// Null until assigned, unlike the lists and arrays above, which start empty and can be
    /// enumerated at once.
    /// </summary>
    public RoadSpawns? leftSpawns, rightSpawns, extendedLeftSpawns, extendedRightSpawns;
    public SidePieces middleLanes = new(), leftPavements = new(), rightPavements = new();
    public bool[] edgeCrossCheck_Left = [], edgeCrossCheck_Right = [];
    public Vector3 pavementElevation;

    /// <summary>
    /// The switches of this line start on, those of the next two lines start off.
    /// </summary>
    public bool debugShowLanes = true, debugSpawnPoints = true, debugShowPavement = true, debugShowRoadWaypoints = true;
    public bool debugShowEdges, debugShowDirection, debugShowLeftDirection, debugShowRightDirection;
    public bool debugBufferedStartEndEdges, debugShowNewIntersectionPoints, debugShowExtendedSpawns;
}

public sealed class MotorwayData : RoadData
{
    public bool debugShowBarriers = true;
    public SidePieces leftBarriers = new(), rightBarriers = new();
    /// <summary>
    /// Starts one unit up, at (0, 1, 0), whereas the inherited pavementElevation starts at zero.
    /// </summary>
    public Vector3 barrierElevation = Vector3.UnitY;
}
