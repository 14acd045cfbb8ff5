using System.Text.Json.Nodes;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Samples;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Content.Samples;

/// <summary>Rows of parking places, and stops, beside free pieces of road.</summary>
sealed class ParkingPart : NetworkPart<List<ParkingPart.Record>>
{
    /// <summary>A row of parking places, or a stop. Cars leave the road for it on a path, between two nodes, or at a single node.</summary>
    public sealed record Record(
        string Piece,
        ParkingConnectionSourceType Source,
        string? Path,
        string? From,
        string? To,
        JsonObject? Settings,
        AccessPath? Enter,
        AccessPath? Exit,
        List<Offset>? EnterOffsets = null,
        List<Offset>? ExitOffsets = null,
        RowPlace? Beside = null);

    /// <summary>A path to or from the places. Its points are relative to the piece.</summary>
    public sealed record AccessPath(List<Point> Points, JsonObject? Groups);

    public sealed record Point(Vector3 Place, float SpeedLimit, bool IsBackward = false);

    /// <summary>By how much a point of the path to or from a single place was moved.</summary>
    public sealed record Offset(int Place, int Point, Vector3 By);

    static readonly JsonObject usual = SettingsText.Write(new ParkingLineSettings()),
        everybody = SettingsText.Write(new TrafficGroupMask());

    const string Loss = "parking places";

    /// <summary>Distance in metres that a lane of a turning circle needs from the middle line of a parked car.</summary>
    const float RoomToTurn = 2.2f;

    public override string Key => "parking";

    protected override List<Record>? WriteRecord(EditedNetwork network)
    {
        List<Record> lines = [.. network.Pieces.SelectMany(piece => WriteOf(piece, network))];
        return lines.Count > 0 ? lines : null;
    }

    public static Record[] WriteOf(RoadSegmentCreator piece, EditedNetwork network) =>
        [.. piece.Parking.lineDatas.Select(line => Write(piece, line, network))];

    static Record Write(RoadSegmentCreator piece, ParkingLineData line, EditedNetwork network) => new(
        EditedNetwork.NameOf(piece),
        line.ConnectionSourceType,
        NameOf(line.SourcePath),
        NameOf(line.SourceTrafficNode),
        NameOf(line.TargetTrafficNode),
        SettingsText.WriteChanges(line.ParkingLineSettings, usual),
        Write(line.SavedEnterPath),
        Write(line.SavedExitPath),
        Write(line.EnterPathOffsets),
        Write(line.ExitPathOffsets),
        ParkingAccess.Of(line)?.Find(network) is { } road ? RowPlace.Of(line.ParkingLineSettings, road) : null);

    static List<Offset>? Write(ParkingOffsets offsets) =>
        offsets.All.Any() ? [.. offsets.All.Select(static one => new Offset(one.Place, one.Node, one.Offset))] : null;

    static ParkingOffsets Read(List<Offset>? offsets)
    {
        var read = new ParkingOffsets();
        foreach (var offset in offsets ?? [])
            read[offset.Place, offset.Point] = offset.By;
        return read;
    }

    static string? NameOf(SceneComponent? part) => part.Exists() ? EditedNetwork.NameOf(part) : null;

    static AccessPath? Write(TempParkingPathData? path) => path is null ? null : new(
        [.. path.Nodes.Select(static node => new Point(node.LocalPosition, node.SpeedLimit, node.BackwardDirection))],
        SettingsText.WriteChanges(path.TrafficGroupMask, everybody));

    protected override void ReadRecord(List<Record> record, EditedNetwork network) => Read(record, network);

    public static void Read(IEnumerable<Record> record, EditedNetwork network)
    {
        foreach (var line in record)
        {
            if (network.Find<RoadSegmentCreator>(line.Piece, Loss) is { } piece)
                Read(line, piece, network);
        }
    }

    static void Read(Record record, RoadSegmentCreator piece, EditedNetwork network)
    {
        var settings = new ParkingLineSettings();
        SettingLimits.Read(settings, record.Settings);
        var line = new ParkingLineData
        {
            ParkingLineSettings = settings,
            ConnectionSourceType = record.Source,
            SourcePath = record.Path is { } path ? network.Find<Path>(path, Loss) : null,
            SourceTrafficNode = record.From is { } from ? network.Find<TrafficNode>(from, Loss) : null,
            TargetTrafficNode = record.To is { } to ? network.Find<TrafficNode>(to, Loss) : null,
            SavedEnterPath = Read(record.Enter),
            SavedExitPath = Read(record.Exit),
            EnterPathOffsets = Read(record.EnterOffsets),
            ExitPathOffsets = Read(record.ExitOffsets),
        };
        if (record.Source == ParkingConnectionSourceType.SingleNode && line.SourceTrafficNode is { } end && !ParkingAccess.CanReturnTo(end))
        {
            network.Miss(Loss);
            return;
        }
        if (ParkingAccess.Of(line)?.Find(network) is { } road)
            record.Beside?.Restore(line, road);
        Build(piece, line);
    }

    /// <summary>
    /// Builds the places. For this, the line is opened for editing, which creates its paths again, so that they lead to the current
    /// position of the road.
    /// </summary>
    public static void Build(RoadSegmentCreator piece, ParkingLineData plan)
    {
        piece.Parking.lineDatas.Add(plan);
        piece.EditParkingLine(piece.Parking.lineDatas.Count - 1);
        if ((plan.SourcePath ?? ParkingAccess.LaneBetween(plan.SourceTrafficNode, plan.TargetTrafficNode)) is { } lane)
            FollowLane(lane, piece);
        piece.RecalcuteParkingPaths();
        if (piece.CreateParkingLine() is not { } line)
            return;
        piece.ReattachExitParkingPaths();
        FollowHeight(line, piece);
        // The saved paths are kept. If they were measured again, rounding would move them a little each time.
        line.SavedEnterPath = plan.SavedEnterPath;
        line.SavedExitPath = plan.SavedExitPath;
        if (line.PedestrianNodes.Count > 0)
            AddWalkwayTo(line, piece);
    }

    /// <summary>Puts the points that the paths of all places share back on the lane, in case the lane has been bent.</summary>
    static void FollowLane(Path lane, RoadSegmentCreator piece)
    {
        var settings = piece.Parking.tempParkingLineSettings.ParkingLineSettings;
        IEnumerable<Transform> onLane =
        [
            .. piece.GetTempPath(0)?.Nodes.Take(settings.NodeCloneCount).Skip(1) ?? [],
            .. piece.GetTempPath(1)?.Nodes.TakeLast(settings.NodeSkipLastCount).SkipLast(1) ?? [],
        ];
        foreach (var point in onLane)
            point.Position = PathHelper.GetAttachPoint(lane, point.Position);
    }

    /// <summary>
    /// Lays the places, and the paths to them and back, as high as the road beside them. Otherwise they would stay on the ground when an
    /// end of the road is raised.
    /// </summary>
    static void FollowHeight(ParkingLineData line, RoadSegmentCreator piece)
    {
        const float least = 0.01f; // metres
        var row = line.LineData[0].Transform.Position.Y;
        if (piece.createdTrafficNodes.TrueForAll(end => MathF.Abs(end.Transform.Position.Y - row) < least))
            return;
        Path[] paths =
        [
            .. piece.createdTrafficNodes.Concat(line.LineData).SelectMany(static node => node.Lanes).SelectMany(static lane => lane.paths),
        ];
        Vector3[][] road = [.. paths.Where(IsOfRoad).Select(static lane => lane.WaypointPositionArray)];
        foreach (var place in line.LineData)
            place.Transform.Position = OnRoad(place.Transform.Position);
        foreach (var path in paths.Where(IsOfRow))
        {
            foreach (var point in path.Nodes)
                point.Position = OnRoad(point.Position);
            path.CreatePath();
        }

        bool IsOfRoad(Path path) =>
            piece.createdTrafficNodes.Contains(path.SourceTrafficNode!) && piece.createdTrafficNodes.Contains(path.ConnectedTrafficNode!);

        bool IsOfRow(Path path) => line.LineData.Contains(path.SourceTrafficNode!) || line.LineData.Contains(path.ConnectedTrafficNode!);

        Vector3 OnRoad(Vector3 place)
        {
            var nearest = road.Select(lane => TownHeights.NearestTo(place, lane))
                .MinBy(found => Vector3.DistanceSquared(found.OnGround(), place.OnGround()));
            return place with { Y = nearest.Y };
        }
    }

    static void AddWalkwayTo(ParkingLineData line, RoadSegmentCreator piece)
    {
        if (line.ParkingLineSettings.PlaceTrafficNodeType == TrafficNodeType.TrafficPublicStop)
            TownBusStop.Furnish(piece, line);
        else if (line.ParkingLineSettings.PlaceTrafficNodeType == TrafficNodeType.Parking)
            TownParking.LeadWalkwayRound(piece, line);
        KeptPieces.MarkNeighbours(piece);
    }

    public override IEnumerable<TownMistake> FindMistakes(EditedNetwork network) =>
        FindTurnsOverPlaces(network).Concat(FindSharedGround(network));

    /// <summary>Finds open ends at which cars would hit parked ones when they turn round.</summary>
    static IEnumerable<TownMistake> FindTurnsOverPlaces(EditedNetwork network)
    {
        Path[] turns = [.. network.Paths.Where(Town.IsOfDeadEnd)];
        return from piece in network.Pieces
               from line in piece.Parking.lineDatas
               let place = line.LineData.Find(place => turns.Any(turn => Touches(turn, place, line.ParkingLineSettings.PlaceSize.Z)))
               where place is not null
               select new TownMistake(
                   place.Transform.Position,
                   $"Cars that turn round at this open end would hit parked ones of {piece.Object.Name}. "
                   + "Move the places away from the end, or join it to another road.");
    }

    /// <summary>Finds rows whose cars would stand in each other. Roads can be moved so after their places were built.</summary>
    static IEnumerable<TownMistake> FindSharedGround(EditedNetwork network)
    {
        (string Road, ParkedArea[] Places)[] rows =
        [
            .. from piece in network.Pieces
               from line in piece.Parking.lineDatas
               select (piece.Object.Name, ParkedArea.Of(line.ParkingLineSettings, piece).ToArray()),
        ];
        return from i in Enumerable.Range(0, rows.Length)
               from other in rows.Skip(i + 1)
               from place in rows[i].Places.Where(place => Array.Exists(other.Places, place.Overlaps)).Take(1)
               let roads = rows[i].Road == other.Road ? other.Road : $"{rows[i].Road} and {other.Road}"
               select new TownMistake(
                   place.Middle,
                   $"Cars parked at {roads} would stand in each other. Move one row with tool 4, Parking, or remove it.");
    }

    static bool Touches(Path turn, TrafficNode place, float length)
    {
        var half = place.Transform.Forward * (length / 2);
        return new[] { place.Transform.Position - half, place.Transform.Position, place.Transform.Position + half }
            .Any(part => Vector3.Distance(PathHelper.GetAttachPoint(turn, part), part) < RoomToTurn);
    }

    static TempParkingPathData? Read(AccessPath? path)
    {
        if (path is null)
            return null;
        if (path.Points.Count < 2)
            throw new FormatException("a path to parking places needs two points");
        var groups = new TrafficGroupMask();
        SettingLimits.Read(groups, path.Groups);
        return new(
            [.. path.Points.Select(point =>
                new TempParkingPathNodeData(point.Place, point.SpeedLimit, point.IsBackward, groups.GetClone()))],
            groups);
    }
}
