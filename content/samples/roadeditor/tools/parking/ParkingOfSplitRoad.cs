using Streethaul.Sim.Roads;

namespace Streethaul.Content.Samples;

/// <summary>
/// Keeps the parking places and stops beside a road that is split into several parts. Those that fit beside none of the parts are removed.
/// All others keep their positions, and their paths are created again.
/// </summary>
sealed class ParkingOfSplitRoad
{
    /// <summary>Distance in metres within which two ends are the same.</summary>
    const float SameEnd = 0.5f;

    /// <param name="Settings">Settings whose positions are in world coordinates.</param>
    /// <param name="FirstEnd">Number of the end of the road that cars pass first, 0 or 1.</param>
    /// <param name="FirstEndPlace">
    /// Position of this end. Places with a single node for entry and exit are kept only at the part that has this end.
    /// </param>
    sealed record Row(ParkingLineSettings Settings, ParkingConnectionSourceType Source, int FirstEnd, Vector3 FirstEndPlace);

    readonly Row[] rows;

    public ParkingOfSplitRoad(RoadSegmentCreator road) =>
        rows = [.. road.Parking.lineDatas.Select(line => RowOf(line, road)).OfType<Row>()];

    static Row? RowOf(ParkingLineData line, RoadSegmentCreator road)
    {
        var isOnLane = line.ConnectionSourceType == ParkingConnectionSourceType.Path;
        var from = isOnLane ? line.SourcePath?.SourceTrafficNode : line.SourceTrafficNode;
        if (!from.Exists())
            return null;
        var end = road.GetNodeIndex(from);
        var settings = line.ParkingLineSettings.Clone();
        settings.LineStartPointLocal = road.Transform.ToWorld(settings.LineStartPointLocal);
        Turn(settings, road.Transform.Rotation);
        return new(settings, line.ConnectionSourceType, end, from.Transform.Position);
    }

    static void Turn(ParkingLineSettings settings, Quaternion by)
    {
        settings.LineDirection = Vector3.Transform(settings.LineDirection, by);
        settings.NodeDirection = Vector3.Transform(settings.NodeDirection, by);
    }

    /// <param name="parts">The parts of the road. Their ends have the same order as those of the old road.</param>
    public void LayBeside(IReadOnlyCollection<RoadSegmentCreator> parts, RoadEditor editor)
    {
        if (rows.Length == 0)
            return;
        foreach (var part in parts)
        {
            foreach (var row in rows)
                LayBeside(part, row, editor.Network);
        }
        editor.MarkChanged<ParkingPart>();
        var lostPlaces = rows.Sum(static row => row.Settings.PlaceCount)
            - parts.Sum(static part => part.Parking.lineDatas.Sum(static line => line.ParkingLineSettings.PlaceCount));
        if (lostPlaces > 0)
            editor.AfterJoining(() => editor.Say($"{lostPlaces} of the places beside this road had no room left."));
    }

    static void LayBeside(RoadSegmentCreator part, Row row, EditedNetwork network)
    {
        var from = part.createdTrafficNodes[row.FirstEnd];
        if (ParkingAccess.LaneBetween(from, part.createdTrafficNodes[1 - row.FirstEnd]) is not { } lane)
            return;
        if (row.Source == ParkingConnectionSourceType.SingleNode
            && Vector3.Distance(from.Transform.Position, row.FirstEndPlace) > SameEnd)
        {
            return;
        }
        var access = row.Source switch
        {
            ParkingConnectionSourceType.Path => ParkingAccess.OnLane(lane),
            ParkingConnectionSourceType.SingleNode => ParkingAccess.At(from),
            _ => ParkingAccess.AtEndsOf(lane),
        };
        var road = access.Find(network)!;
        var settings = row.Settings.Clone();
        settings.LineStartPointLocal = part.Transform.ToLocal(settings.LineStartPointLocal);
        Turn(settings, Quaternion.Inverse(part.Transform.Rotation));
        if (ParkingPlan.For(access, road, new(lane), settings) is not { } plan)
            return;
        ParkingPlan.MakeRoadFree(road);
        ParkingPart.Build(part, plan.ToLine(network));
    }
}
