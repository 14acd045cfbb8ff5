/*
 * Runs a build in fixed steps around one shared result list. Paths are copied into lines, points
 * are added at crossings if the settings ask for it, and waypoints that meet become knots where
 * the lines are cut. Junctions are then built at the knots, which links the ends of pieces to
 * junction nodes. Only after that is each cut piece judged by its length and links: it gets its
 * lanes, gives way to its junctions or is dropped. A plan takes the same path but leaves out the
 * lanes.
 */
namespace Streethaul.Sim.Roads.Runtime;

/// <summary>
/// Turns the centre lines of streets into road pieces: finds where the lines meet, cuts them there, and joins the pieces by junctions.
/// Each build has its own object with all data. So builds can run side by side, and a failed one leaves nothing behind.
/// </summary>
public sealed class RawRoadBuild
{
    /// <summary>
    /// Lines and junctions draw their ids from one counter, so none share a number: three paths
    /// take 100, 200 and 300, and the first junction gets 400.
    /// </summary>
    const int IdStep = 100;

    internal readonly RawRoadSettings Settings;
    internal readonly RuntimeGenerationUtils Generator;
    readonly RuntimeGenerationPool? pool;
    readonly RoadSceneUtils.BaseSettings nodeSettings;
    readonly RoadSceneUtils.StraightSegmentSettings straightSettings;
    readonly RuntimeGenerationUtils.GenerationSettings crossroadSettings;
    readonly RuntimeGenerationUtils.GenerationSettings jointSettings;
    readonly RoadEnds deadEnds;
    readonly List<PathData> centreLines = [];
    readonly List<RuntimeSegmentCustom> result = [];
    /// <summary>
    /// Null in a normal build. If set, it collects the line settings of each straight piece, and no
    /// lanes are made.
    /// </summary>
    Dictionary<RuntimeSegmentCustom, RoadSceneUtils.BaseSettings>? planned;
    int lastId;

    /// <summary>Can run on any thread, but a pool serves one build at a time. The roads aren't added to the running city.</summary>
    public static List<RuntimeSegmentCustom> Run(
        RawRoadSettings settings,
        List<RoadSceneUtils.RawPathData> paths,
        RuntimeGenerationPool? pool = null) =>
        new RawRoadBuild(settings, pool).Run(paths);

    /// <summary>
    /// Only cuts the lines and places the junctions. Straight pieces keep their centre lines and get no lanes.
    /// <paramref name="lineSettings"/> gets the settings of each piece's line.
    /// </summary>
    internal static List<RuntimeSegmentCustom> Plan(RawRoadSettings settings, List<RoadSceneUtils.RawPathData> paths,
        out Dictionary<RuntimeSegmentCustom, RoadSceneUtils.BaseSettings> lineSettings)
    {
        // The caller's dictionary is the one the build fills while it runs. A piece that is
        // removed later keeps its entry, so look up pieces from the returned list rather than
        // walking the dictionary.
        lineSettings = [];
        return new RawRoadBuild(settings, pool: null) { planned = lineSettings }.Run(paths);
    }

    RawRoadBuild(RawRoadSettings settings, RuntimeGenerationPool? pool)
    {
        Settings = settings;
        this.pool = pool;
        Generator = new RuntimeGenerationUtils(pool);
        deadEnds = new RoadEnds(this);
        nodeSettings = new RoadSceneUtils.BaseSettings
        {
            LaneCount = settings.LaneCount,
            LaneWidth = settings.LaneWidth,
            DividerWidth = settings.DividerWidth,
            AddPedestrianNodes = settings.AddPedestrianNodes,
            AddCrosswalk = settings.AddPedestrianNodes,
            CrosswalkWidth = settings.WalkwayWidth,
            CrosswalkOffset = settings.CrosswalkOffset,
        };
        straightSettings = new RoadSceneUtils.StraightSegmentSettings(nodeSettings)
        {
            AddPedestrianAlongLine = true,
            PedestrianNodeSpacing = settings.StraightNodeSpacing,
        };
        crossroadSettings = new RuntimeGenerationUtils.GenerationSettings
        {
            StraightSpeedLimit = settings.StraightSpeedLimit,
            TurnSpeedLimit = settings.TurnSpeedLimit,
            NodeSpacing = settings.IntersectionNodeSpacing,
            NodeWidth = settings.WalkwayWidth,
            PathCornerOffset = settings.PathCornerOffset,
        };
        jointSettings = new RuntimeGenerationUtils.GenerationSettings
        {
            StraightSpeedLimit = settings.StraightSpeedLimit,
            TurnSpeedLimit = settings.TurnSpeedLimit,
            NodeSpacing = settings.StraightNodeSpacing,
            NodeWidth = settings.WalkwayWidth,
        };
    }

    List<RuntimeSegmentCustom> Run(List<RoadSceneUtils.RawPathData> paths)
    {
        var lines = CreateLines(paths);
        // Has to come before the search for meetings, which compares existing waypoints only and
        // would miss lines that cross between them.
        if (Settings.FindIntersectionPoints)
            new LineCrossings(Settings).AddTo(lines);
        var knots = new Knots();
        LineMeetings.Find(lines, Settings, knots);

        var pieces = new RoadPieces(this, knots);
        foreach (var line in lines)
            if (line.IsIntersected)
                pieces.Cut(line);
            else if (!Settings.DestroyNotConnectedRoute)
                AddWhole(line);

        // All junctions must exist before the first piece is finished, because finishing reads the
        // links that they set and may move their nodes.
        var crossroads = new KnotCrossroads(this);
        foreach (var knot in knots.WithPieces)
            crossroads.BuildAt(knot);
        foreach (var piece in pieces.All)
            Finish(piece);

        // Centre lines go back to the pool last, since finishing still measures and uses them. A
        // plan has no pool, so its pieces can keep theirs.
        if (pool is not null)
            centreLines.ForEach(Recycle);
        return result;
    }

    List<RoadLine> CreateLines(List<RoadSceneUtils.RawPathData> paths)
    {
        List<RoadLine> lines = [];
        foreach (var path in paths)
        {
            // Counted before the check below, so a path that is skipped still uses up an id, and
            // the id of a line tells its place in the input.
            lastId += IdStep;
            if (path.Waypoints.Count < 2)
                continue;
            // A limit of 0 means that the path has none of its own. The setting is in km/h and is
            // divided by 3.6 to get metres per second: 54 becomes 15.
            var centreLine = CreateCentreLine(path.SpeedLimit == 0 ? Settings.StraightRoadSpeedLimit / 3.6f : path.SpeedLimit);
            // The points are copied, so stripping or inserting some later leaves the caller's list
            // as it was.
            centreLine.Waypoints.AddRange(path.Waypoints);
            if (Settings.StripPoints)
                RoadUtils.StripPoints(centreLine.Waypoints, Settings.StripAngle, Settings.StripDistance, iterations: 2, minDistance: 0.25f);
            lines.Add(new RoadLine(lastId, centreLine, path.StraightSegmentSettings ?? nodeSettings));
        }
        return lines;
    }

    /// <summary>
    /// A line that meets no other skips the knots and the check for short pieces, and is completed
    /// at once under the line's own id.
    /// </summary>
    void AddWhole(RoadLine line)
    {
        var straight = CreateStraight(line, line.CentreLine);
        straight.CrossroadID = line.Id;
        result.Add(straight);
        Complete(straight);
    }

    internal RuntimeSegmentCustom CreateStraight(RoadLine line, PathData centreLine)
    {
        var straight = Generator.GetTempStraight(centreLine, line.Settings);
        planned?.Add(straight, line.Settings);
        return straight;
    }

    void Complete(RuntimeSegmentCustom straight)
    {
        if (planned is not null)
            return;
        Generator.GenerateStraightSegmentFromTempPath(straight, straightSettings);
        deadEnds.SetDeadEnd(straight);
    }

    void Finish(RuntimeSegmentCustom piece)
    {
        // These are the nodes on the junctions' side, not the piece's own; null means that the end
        // is free.
        var start = piece.Nodes[0].ConnectedExternalNode;
        var end = piece.Nodes[1].ConnectedExternalNode;
        var isShort = RoadUtils.GetLineLength(piece.TempPath!.Waypoints) < Settings.MinRoadLength;
        if (isShort && start is not null && end is not null)
        {
            Collapse(piece, start, end);
            Remove(piece);
        }
        else if (isShort
            && (start ?? end) is { } crossroad
            && piece.Nodes[start is null ? 0 : 1].Position is var free
            && Settings.GoesOnAt?.Invoke(free) == true)
        {
            // Exactly one end has a junction here. Its arm is stretched to the free end, where the
            // road goes on, and so replaces the short piece.
            crossroad.Position = free;
            Rebuild(crossroad.Owner!);
            Remove(piece);
        }
        else if (Settings.DestroyNotConnectedRoute && start is null && end is null)
            Remove(piece);
        else
            Complete(piece);
    }

    /// <summary>Joins both junctions in the middle of a piece that is too short for a road.</summary>
    void Collapse(RuntimeSegmentCustom piece, TrafficNodeData start, TrafficNodeData end)
    {
        // With ends at x = 0 and x = 4, both junction arms are moved to x = 2 and touch there.
        var middle = (piece.Nodes[0].Position + piece.Nodes[1].Position) / 2;
        start.Position = middle;
        end.Position = middle;
        Rebuild(start.Owner!);
        Rebuild(end.Owner!);
    }

    void Rebuild(RuntimeSegmentCustom crossroad)
    {
        // Only the contents are recycled. The junction object stays in the result with its id and
        // its moved end nodes, from which it is generated anew.
        pool?.RecycleSegment(crossroad, onlyInternalObjects: true);
        Generator.GenerateAutoCrossroad(crossroad, SettingsFor(crossroad.NodeCount));
    }

    /// <summary>Moves the last piece into the gap, so that no others have to move.</summary>
    void Remove(RuntimeSegmentCustom piece)
    {
        // The piece must be in the result, or the index is -1 and this throws. Removing B from A,
        // B, C, D leaves A, D, C, so the order of the result carries no meaning.
        result[result.IndexOf(piece)] = result[^1];
        result.RemoveAt(result.Count - 1);
        pool?.RecycleSegment(piece, onlyInternalObjects: false);
    }

    /// <summary>
    /// Two roads form a bend, with the node spacing of straight roads and no corner offset; three
    /// or more form a real junction.
    /// </summary>
    internal RuntimeGenerationUtils.GenerationSettings SettingsFor(int roadCount) => roadCount < 3 ? jointSettings : crossroadSettings;

    internal PathData CreateCentreLine(float speedLimit)
    {
        // Only the speed limit is set here, so a path from the pool must already be empty; that is
        // why it is cleared before it is given back.
        var centreLine = pool?.PopPath() ?? new PathData();
        centreLine.SpeedLimit = speedLimit;
        centreLines.Add(centreLine);
        return centreLine;
    }

    void Recycle(PathData centreLine)
    {
        centreLine.Clear();
        pool?.PushPath(centreLine);
    }

    internal void AddResult(RuntimeSegmentCustom segment)
    {
        segment.CrossroadID = lastId += IdStep;
        result.Add(segment);
    }
}
