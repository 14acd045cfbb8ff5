namespace Streethaul.Sim.Roads.Runtime;

/// <summary>How centre lines become roads. Lengths in metres, speeds in km/h.</summary>
public sealed record RawRoadSettings
{
    /// <summary>The light cycles of all junctions.</summary>
    public SharedLightStateContainer? LightStateContainer { get; init; }

    /// <summary>Lanes in each direction.</summary>
    public int LaneCount { get; init; } = 1;
    public float LaneWidth { get; init; } = 4;

    /// <summary>Width of the strip between the two directions.</summary>
    public float DividerWidth { get; init; }
    public bool AddPedestrianNodes { get; init; } = true;

    /// <summary>Width of crosswalks and walkways.</summary>
    public float WalkwayWidth { get; init; } = 1;

    /// <summary>Offset from the road's edge: x outwards, y up, z out of the piece.</summary>
    public Vector3 CrosswalkOffset { get; init; } = new(1, 0, 0);
    public float StraightNodeSpacing { get; init; } = 10;
    public float IntersectionNodeSpacing { get; init; } = 5;

    /// <summary>If true, points at which a line hardly bends are left out.</summary>
    public bool StripPoints { get; init; } = true;
    public float StripAngle { get; init; } = 3;
    public float StripDistance { get; init; } = 20;

    /// <summary>If true, lines that cross without sharing a point also meet in a junction.</summary>
    public bool FindIntersectionPoints { get; init; } = true;
    public float FindIntersectionInterval { get; init; } = 7;

    /// <summary>Points of different lines that are closer than this meet in one junction.</summary>
    public float IntersectionPointMergeDistance { get; init; } = 5;

    /// <summary>How far the ends of a line are lengthened in the search for crossings.</summary>
    public float LengthenLine { get; init; } = 1;

    /// <summary>
    /// If true, all roads are cut back by half the width of the junction's widest road. Otherwise, each is cut back by half its own width.
    /// </summary>
    public bool EndsBeforeWidestRoad { get; init; }

    /// <summary>If true, roads are cut back further where they meet at a narrow angle.</summary>
    public bool CheckOverlap { get; init; } = true;
    public float OverlapRate { get; init; } = 1.4f;

    /// <summary>In degrees. Roads that meet at a wider angle are never cut back because of an overlap.</summary>
    public float WidestOverlapAngle { get; init; } = 110;

    /// <summary>At most this length of a road is cut off because of an overlap.</summary>
    public float LongestOverlapCut { get; init; } = float.PositiveInfinity;

    /// <summary>
    /// At most this share of a road's length is cut off because of an overlap, so that a road to the border of its tile still reaches it.
    /// </summary>
    public float MostOverlapShare { get; init; } = float.PositiveInfinity;

    /// <summary>
    /// What happens to a road behind two junctions that were merged. If true, it continues to the next junction or to its end. If false, it
    /// ends at its next point; the part behind that is built only if it leads to another junction.
    /// </summary>
    public bool RunsOnBehindMergedCrossings { get; init; }

    /// <summary>Shorter roads between two junctions become part of them.</summary>
    public float MinRoadLength { get; init; } = 6;

    /// <summary>
    /// True for free ends at which a road of another build may continue. If the piece of road up to such an end is too short, its junction
    /// is extended to there instead.
    /// </summary>
    public Predicate<Vector3>? GoesOnAt { get; init; }
    public DeadEndType DeadEndType { get; init; } = DeadEndType.DestroyVehicle;
    public bool DestroyNotConnectedRoute { get; init; }

    /// <summary>For lines without a limit of their own.</summary>
    public float StraightRoadSpeedLimit { get; init; } = 60;

    /// <summary>
    /// How far roads are cut back before a junction, in addition to the half width that <see cref="EndsBeforeWidestRoad"/> chooses.
    /// </summary>
    public float IntersectionOffset { get; init; } = 1;

    /// <summary>For paths that lead straight through a junction.</summary>
    public float StraightSpeedLimit { get; init; } = 60;
    public float TurnSpeedLimit { get; init; } = 30;

    /// <summary>
    /// For junctions of three or more roads: metres by which the middle of left turns is moved, along the axes of the node at which they
    /// start. So two oncoming cars that both turn left can pass each other.
    /// </summary>
    public Vector3 PathCornerOffset { get; init; } = new(1, 0, 1);

    /// <summary>The pool has this many paths, as many traffic nodes, and as many pedestrian nodes. 0 for no pool.</summary>
    public int ObjectPoolSize { get; init; } = 16384;
    public int SegmentPoolSize { get; init; } = 2048;
}

/// <summary>What happens to cars where a road ends.</summary>
public enum DeadEndType
{
    /// <summary>Nothing, because another road may be joined later.</summary>
    Default = 0,
    DestroyVehicle = 1,
    UTurn = 2,
}
