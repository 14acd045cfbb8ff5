namespace Streethaul.Sim.Roads.Runtime;

/// <summary>How centre lines become roads. Lengths in metres, speeds in km/h.</summary>
public sealed record RawRoadSettings
{
    /// <summary>The light cycles of every crossroad.</summary>
    public SharedLightStateContainer? LightStateContainer { get; init; }

    /// <summary>Lanes in each direction.</summary>
    public int LaneCount { get; init; } = 1;
    public float LaneWidth { get; init; } = 4;

    /// <summary>Between the two directions.</summary>
    public float DividerWidth { get; init; }
    public bool AddPedestrianNodes { get; init; } = true;

    /// <summary>How broad people spread where they cross.</summary>
    public float LineWidth { get; init; } = 1;

    /// <summary>x: beyond the road's edge, y: up, z: outwards along the road.</summary>
    public Vector3 CrosswalkOffset { get; init; } = new(1, 0, 0);
    public float StraightNodeSpacing { get; init; } = 10;
    public float IntersectionNodeSpacing { get; init; } = 5;

    /// <summary>Leaves out points at which a line hardly bends.</summary>
    public bool StripPoints { get; init; } = true;
    public float StripAngle { get; init; } = 3;
    public float StripDistance { get; init; } = 20;

    /// <summary>Looks for crossings of lines that share no point.</summary>
    public bool FindIntersectionPoints { get; init; } = true;
    public float FindIntersectionInterval { get; init; } = 7;

    /// <summary>Points of different lines that lie closer meet in one crossroad.</summary>
    public float IntersectionPointMergeDistance { get; init; } = 5;

    /// <summary>How much longer a line's ends are taken when crossings are looked for.</summary>
    public float LengthenLine { get; init; } = 1;

    /// <summary>Roads end before the widest one of their crossroad. Otherwise each leaves only as much room as it needs itself.</summary>
    public bool EndsBeforeWidestRoad { get; init; }

    /// <summary>Cuts roads back further where they meet at a narrow angle.</summary>
    public bool CheckOverlap { get; init; } = true;
    public float OverlapRate { get; init; } = 1.4f;

    /// <summary>Degrees between two roads from which on they don't count as overlapping, and metres that are cut off at most.</summary>
    public float WidestOverlap { get; init; } = 110;
    public float LongestOverlap { get; init; } = float.PositiveInfinity;

    /// <summary>Of a road's length at most, so that one that leads to the border of its tile still gets there.</summary>
    public float MostOverlap { get; init; } = float.PositiveInfinity;

    /// <summary>
    /// Behind two crossings that become one, a road runs on to the next crossing or to its end. Otherwise it is
    /// cut at its next point, and what follows is left out unless there is another crossing.
    /// </summary>
    public bool RunsOnBehindMergedCrossings { get; init; }

    /// <summary>Shorter roads between two crossroads become part of them.</summary>
    public float MinPathLength { get; init; } = 6;

    /// <summary>
    /// Tells free ends at which roads of another build may join. A road that is too
    /// short to be one gets there all the same, as a part of its crossroad.
    /// </summary>
    public Predicate<Vector3>? GoesOnAt { get; init; }
    public DeadEndType DeadEndType { get; init; } = DeadEndType.DestroyVehicle;
    public bool DestroyNotConnectedRoute { get; init; }

    /// <summary>Of lines that bring no limit.</summary>
    public float StraightRoadSpeedLimit { get; init; } = 60;

    /// <summary>How far roads end before a crossroad, beyond their half width.</summary>
    public float IntersectionOffset { get; init; } = 1;

    /// <summary>Of paths across a crossroad.</summary>
    public float StraightSpeedLimit { get; init; } = 60;
    public float TurnSpeedLimit { get; init; } = 30;

    /// <summary>Moves the middle of left turns, in the frame of the node at which they start.</summary>
    public Vector3 PathCornerOffset { get; init; } = new(1, 0, 1);

    /// <summary>Spare records of each kind; 0 for none.</summary>
    public int ObjectPoolSize { get; init; } = 16384;
    public int SegmentPoolSize { get; init; } = 2048;
}

/// <summary>What happens to cars where a road ends.</summary>
public enum DeadEndType
{
    /// <summary>Nothing: another road may join later.</summary>
    Default = 0,
    DestroyVehicle = 1,
    UTurn = 2,
}
