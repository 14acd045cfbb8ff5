/*
 * Turns each piece of road into a PieceRecord and back. Writing compares the piece, its nodes,
 * paths and waypoints with freshly created ones and stores just the differences, plus the geometry
 * of bent roads and free pieces, which can't be derived from settings. Reading must therefore
 * start from the same fresh state before it applies a record, or omitted values would come back
 * different. When a whole network is read, pieces that are still in it are left alone, and the
 * others are created in the order of the record.
 */
using System.Text.Json.Nodes;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Samples;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Content.Samples;

/// <summary>The pieces of road. Many other parts refer to them, so they are read first.</summary>
sealed class PiecesPart : NetworkPart<List<PieceRecord>>
{
    /// <summary>The largest number of pieces whose middles may lie on one spot.</summary>
    const int MostOnOneSpot = 40;
    const float OneSpot = 10; // metres from one middle to the others
    const float SamePoint = 0.01f; // metres

    /// <summary>The settings of a new piece of each kind.</summary>
    readonly Dictionary<RoadSegmentType, JsonObject> newPieces = [];
    /// <summary>
    /// What counts as unchanged when writing. ReadPath also applies newPath, so both directions
    /// share one starting point.
    /// </summary>
    readonly JsonObject newNode = SettingsText.Write(new TrafficNode()), newPath = SettingsText.Write(new Path()), newRoundabout;

    /// <summary>Serves for all comparisons of waypoints, because every component that is created is listed until it is destroyed.</summary>
    readonly PathNode newWaypoint = new();

    public PiecesPart()
    {
        // SetUp comes before the settings are taken, so the values it gives a roundabout count as
        // usual and aren't saved as changes.
        var roundabout = new Roundabout();
        TownPieces.SetUp(roundabout);
        newRoundabout = SettingsText.Write(roundabout);
    }

    /// <summary>Key of this part. Every record has it, even if there are no pieces.</summary>
    public const string Name = "pieces";

    public override string Key => Name;
    /// <summary>
    /// False puts this part into the first pass of NetworkText.Read, before the pieces are joined
    /// and before parts that look up nodes or paths by name.
    /// </summary>
    public override bool RefersToPieces => false;
    public override bool IsEditedInPlace => false;

    // ---- writing ----

    protected override List<PieceRecord> WriteRecord(EditedNetwork network) =>
        [.. network.Pieces.Select(piece => Write(piece, network) with { Source = BuiltPiece.Write(piece, this, network) })];

    /// <summary>
    /// Leaves Source null; WriteRecord adds it for pieces of the network. Nodes are written for
    /// free pieces and bent roads, Paths for free pieces alone and Middle for bent roads alone;
    /// elsewhere they are null and reading skips these steps.
    /// </summary>
    public PieceRecord Write(RoadSegmentCreator piece, EditedNetwork network)
    {
        var isFree = piece.roadSegmentType == RoadSegmentType.CustomSegment;
        return new()
        {
            Number = EditedNetwork.NumberOf(piece),
            Type = piece.roadSegmentType,
            Position = piece.Transform.Position,
            Rotation = piece.Transform.Rotation,
            Settings = SettingsText.WriteChanges(piece, SettingsOfNew(piece.roadSegmentType, network)),
            Roundabout = piece.Get<Roundabout>() is { } roundabout ? SettingsText.WriteChanges(roundabout, newRoundabout) : null,
            Middle = piece.IsCustomStraight ? WritePath(piece, piece.GetTempPath(0)!) : null,
            Nodes = isFree || piece.IsCustomStraight ? [.. piece.createdTrafficNodes.Select(WriteNode)] : null,
            Paths = isFree ? [.. PathsWithin(piece).Select(path => WritePath(piece, path))] : null,
            Lights = LightGroups.Write(piece.trafficLightCrossroad!),
        };
    }

    /// <summary>
    /// Returns the paths between the piece's own nodes. Other paths that start here, such as those to parking places, belong to other
    /// parts.
    /// </summary>
    static IEnumerable<Path> PathsWithin(RoadSegmentCreator piece) =>
        piece.createdTrafficNodes.SelectMany(static node => node.Lanes).SelectMany(static lane => lane.paths)
            .Where(path => path.PathConnectionType == PathConnectionType.TrafficNode
                && piece.createdTrafficNodes.Contains(path.ConnectedTrafficNode!));

    /// <summary>
    /// Creates a sample piece in the scene, reads its settings and destroys it again, once per
    /// type; later calls use the stored result. The sample goes through the same EditorPieces.SetUp
    /// as in Read, so a setting that was left out as usual gets the same value when the piece is
    /// created again.
    /// </summary>
    JsonObject SettingsOfNew(RoadSegmentType type, EditedNetwork network)
    {
        if (newPieces.TryGetValue(type, out var known))
            return known;
        var sample = network.Root.Scene.Create(network.Placer.RoadSegmentCreatorTemplate!);
        var creator = sample.Get<RoadSegmentCreator>()!;
        EditorPieces.SetUp(creator, type);
        creator.Create();
        newPieces[type] = SettingsText.Write(creator);
        sample.DestroyNow();
        return newPieces[type];
    }

    NodeRecord WriteNode(TrafficNode node) => new()
    {
        Slot = node.TempCreatorLocalIndex,
        Position = node.Transform.LocalPosition,
        Rotation = node.Transform.LocalRotation,
        Settings = SettingsText.WriteChanges(node, newNode),
        Light = node.TrafficLightHandler?.RelatedLightIndex,
    };

    /// <summary>
    /// A negative source lane is stored as 0, because ReadPaths refuses it, whereas a ToLane of -1
    /// is kept and accepted. For a bent road's middle line the node and lane numbers are written
    /// too, but reading uses just its settings, points and waypoints.
    /// </summary>
    PathRecord WritePath(RoadSegmentCreator piece, Path path) => new()
    {
        From = piece.GetNodeIndex(path.SourceTrafficNode!),
        Lane = Math.Max(path.SourceLaneIndex, 0),
        To = piece.GetNodeIndex(path.ConnectedTrafficNode!),
        ToLane = path.ConnectedLaneIndex,
        Settings = SettingsText.WriteChanges(path, newPath),
        Points = [.. path.Nodes.Select(static point => point.LocalPosition)],
        Waypoints = WriteWaypoints(path),
    };

    Dictionary<int, JsonObject>? WriteWaypoints(Path path)
    {
        // A waypoint normally has the speed limit of its path, so the shared sample takes that
        // limit before each path is compared. On a path with limit 50, a waypoint with 50 isn't
        // saved for its speed, but one with 30 is.
        newWaypoint.SpeedLimit = path.PathSpeedLimit;
        var changed = new Dictionary<int, JsonObject>();
        foreach (var (i, waypoint) in path.WayPoints.Index())
        {
            // PERF: a large network has tens of thousands of waypoints, and hardly any is changed.
            if (!SettingsText.AreEqual(waypoint, newWaypoint)
                && SettingsText.WriteChanges(waypoint, SettingsText.Write(newWaypoint)) is { } changes)
                changed[i] = changes;
        }
        return changed.Count > 0 ? changed : null;
    }

    // ---- reading ----

    protected override void ReadRecord(List<PieceRecord> record, EditedNetwork network)
    {
        CheckRoom(record);
        // Taken before the loop, so it holds just the pieces that were not cleared. If 1 and 3 are
        // still there and the record lists 1, 2 and 3, only 2 is created, and Sort then receives
        // the order 1, 2, 3.
        HashSet<int> kept = [.. network.Pieces.Select(EditedNetwork.NumberOf)];
        foreach (var piece in record.Where(piece => !kept.Contains(piece.Number)))
            BuiltPiece.Read(piece.Source, Read(piece, network));
        if (kept.Count > 0)
            network.Sort([.. record.Select(static piece => piece.Number)]);
    }

    /// <summary>Every end is compared with all others near by, so hundreds of pieces in one place would take minutes.</summary>
    static void CheckRoom(List<PieceRecord> record)
    {
        foreach (var piece in record)
        {
            // The count includes the piece itself, at distance 0, so 40 pieces together pass and
            // 41 are refused.
            if (record.Count(other => Vector3.Distance(other.Position, piece.Position) < OneSpot) > MostOnOneSpot)
                throw new FormatException($"more than {MostOnOneSpot} pieces lie on one spot");
        }
    }

    /// <summary>
    /// Creates one piece, in an order that matters: settings first, then light groups, then the
    /// nodes that join them, then the paths between these nodes. Source isn't handled here;
    /// ReadRecord passes it to BuiltPiece.
    /// </summary>
    public RoadSegmentCreator Read(PieceRecord record, EditedNetwork network)
    {
        // Checked before network.Add, so an unknown kind leaves no half-made piece behind.
        if (!PieceNames.All.ContainsKey(record.Type))
            throw new FormatException($"there are no pieces of the kind {record.Type}");
        var piece = network.Add(record.Number, record.Position, record.Rotation, creator =>
        {
            EditorPieces.SetUp(creator, record.Type);
            SettingLimits.Read(creator, record.Settings);
            if (creator.Get<Roundabout>() is not { } roundabout)
                return;
            SettingLimits.Read(roundabout, record.Roundabout);
        });
        if (record.Lights is { } lights)
            LightGroups.Read(piece.trafficLightCrossroad!, lights);
        if (record.Nodes is { } nodes)
            ReadNodes(piece, nodes);
        // Comes after the nodes are placed; the offset paths are created once the middle line has
        // its final points.
        if (record.Middle is { } middle && piece.GetTempPath(0) is { } line)
        {
            ReadPath(line, middle);
            piece.CreateOffsetPaths();
        }
        if (record.Paths is { } paths)
            ReadPaths(piece, paths);
        EditorPieces.Finish(piece);
        EditedNetwork.SetName(piece);
        return piece;
    }

    static void ReadNodes(RoadSegmentCreator piece, List<NodeRecord> nodes)
    {
        // A bent road has exactly two ends. Free pieces may have any number of nodes.
        if (piece.IsCustomStraight && nodes.Count != 2)
            throw new FormatException($"piece {EditedNetwork.NumberOf(piece)} has {nodes.Count} ends");
        piece.EnsureTrafficNodes(nodes.Count);
        for (var i = 0; i < nodes.Count; i++)
        {
            var node = piece.createdTrafficNodes[i];
            node.TempCreatorLocalIndex = nodes[i].Slot;
            node.Transform.LocalPosition = nodes[i].Position;
            node.Transform.LocalRotation = nodes[i].Rotation;
            SettingLimits.Read(node, nodes[i].Settings);
            node.ClearEmptyLanes();
            node.Resize();
            // Null leaves the node's light as it is.
            if (nodes[i].Light is { } group)
                piece.trafficLightCrossroad?.AddLight(node, group);
        }
    }

    void ReadPaths(RoadSegmentCreator piece, List<PathRecord> paths)
    {
        piece.ClearAutoPaths();
        foreach (var record in paths)
        {
            // Lanes count from 0, so MostLanes itself is already too high.
            var hasLanes = record.Lane is >= 0 and < SettingLimits.MostLanes && record.ToLane is >= -1 and < SettingLimits.MostLanes;
            if (!hasLanes || piece.TryToGetNode(record.From) is not { } from || piece.TryToGetNode(record.To) is not { } to)
            {
                throw new FormatException(
                    $"piece {EditedNetwork.NumberOf(piece)} has a path from {record.From} to {record.To}, where no nodes or lanes are");
            }
            var path = piece.CreatePath(PathDirectionType.Forward, from, to);
            path.ConnectedLaneIndex = record.ToLane;
            ReadPath(path, record);
            from.AddPath(path, record.Lane);
        }
        // Done once after the loop, when all paths of the piece exist.
        piece.UpdateCrosswalk(includeConnection: true);
        FreePieces.AddLightPosts(piece);
    }

    /// <summary>
    /// Serves new paths of free pieces and the existing middle line of a bent road, so it can't
    /// assume a fresh path: it resets the settings and adjusts the number of points.
    /// </summary>
    void ReadPath(Path path, PathRecord record)
    {
        if (record.Points.Count < 2)
            throw new FormatException("a path needs two points");
        // Counts neighbouring points less than 1 cm apart along the whole path; 40 such pairs
        // pass, 41 are refused.
        var repeated = record.Points.Zip(record.Points.Skip(1)).Count(static pair => Vector3.Distance(pair.First, pair.Second) < SamePoint);
        if (repeated > MostOnOneSpot)
            throw new FormatException($"more than {MostOnOneSpot} points of a path lie on one spot");
        // The record holds differences only, so the path first gets the settings of a new one.
        SettingsText.Read(path, newPath);
        SettingLimits.Read(path, record.Settings);
        while (path.Nodes.Count < record.Points.Count)
            path.AddNode();
        // Surplus points go from the end, without building the path each time, since CreatePath
        // below does that once.
        while (path.Nodes.Count > record.Points.Count)
            path.RemoveNodeAt(path.Nodes.Count - 1, autoRecreatePath: false);
        for (var i = 0; i < record.Points.Count; i++)
            path.Nodes[i].LocalPosition = record.Points[i];
        // Waypoints must exist before their settings can be read, and the speed limits are reset
        // first, because a later reset would undo limits saved for single waypoints.
        path.CreatePath(createNewWaypoints: true);
        path.ResetSpeedLimit();
        foreach (var (i, settings) in record.Waypoints ?? [])
        {
            // Waypoint numbers refer to the path just built from the points; with 5 waypoints, 0
            // to 4 are valid.
            if (i < 0 || i >= path.WayPoints.Count)
                throw new FormatException($"a path has no waypoint {i}");
            SettingLimits.Read(path.WayPoints[i], settings);
        }
    }
}
