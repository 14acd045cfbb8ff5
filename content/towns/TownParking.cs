using Streethaul.Sim.Roads;

namespace Streethaul.Content;

/// <summary>
/// A row of parking places on the right of a road. Cars turn into them and leave them backwards. Metres: x to the right of the road's middle, z along it.
/// </summary>
static class TownParking
{
    public static readonly Vector3 PlaceSize = new(2.6f, 1, 5.2f);

    const float Lane = TownPieces.LaneWidth / 2, Kerb = TownPieces.LaneWidth, Middle = Kerb + 0.2f;

    /// <summary>Along the road, before the first place and after the last: to turn in, and to drive on.</summary>
    const float Before = 12, After = 10;

    public static float RoadLength(int places) => Before + places * PlaceSize.X + After;

    public static void AddPlaces(RoadSegmentCreator creator, int places)
    {
        var first = -RoadLength(places) / 2 + Before;
        var x = Middle + PlaceSize.Z / 2;
        creator.Parking.tempParkingLineSettings.InstallSettings(new ParkingLineSettings
        {
            PlaceCount = places,
            PlaceSize = PlaceSize,
            LineStartPointLocal = new(x, 0, first),
            LineDirection = Vector3.UnitZ,
            NodeDirection = Vector3.UnitX,
            InitialPathSpeedLimit = 10,
            RailType = ParkingPathRailType.EnterAndExit,
            ParkingNodeOffset = new(0, 0, PlaceSize.Z / 2 + 1.25f),
        });
        creator.Parking.parkingSourcePath = creator.createdTrafficNodes[0].GetAnyPath(external: false);
        creator.CreateTempParkingPaths(exitPath: false, At(Lane, first - 6), At(Lane + 0.3f, first - 3.5f), At(Lane + 1.4f, first - 1.2f), At(Lane + 2.8f, first - 0.1f));
        var exit = creator.CreateTempParkingPaths(exitPath: true, At(Lane + 2.8f, first), At(Lane + 1.2f, first - 1), At(Lane + 0.2f, first - 3), At(Lane, first - 5))!;
        foreach (var waypoint in exit.WayPoints.SkipLast(2)) waypoint.BackwardDirection = true;
        LeadWalkwayRound(creator, creator.CreateParkingLine()!);

        Vector3 At(float right, float along) => creator.Transform.ToWorld(new(right, 0, along));
    }

    /// <summary>Behind the places, where people get into the cars. The straight way between the ends of the piece would lead through them.</summary>
    static void LeadWalkwayRound(RoadSegmentCreator creator, ParkingLineData line)
    {
        var (start, end) = (EndOnRight(creator.createdTrafficNodes[0]), EndOnRight(creator.createdTrafficNodes[1]));
        start.RemoveConnection(end);
        Join(start, line.PedestrianNodes[0], -1);
        Join(end, line.PedestrianNodes[^1], 1);

        PedestrianNode EndOnRight(TrafficNode node) =>
            creator.Transform.ToLocal(node.GetCrosswalkNode(0)!.Transform.Position).X > 0 ? node.GetCrosswalkNode(0)! : node.GetCrosswalkNode(1)!;

        void Join(PedestrianNode corner, PedestrianNode place, int side)
        {
            var beside = place.Transform.Position + creator.Transform.Forward * (side * PlaceSize.X);
            var node = PedestrianNodeUtils.InstantiateTemplate(creator.Object.Scene, PedestrianNodeUtils.NodeTemplate, beside, creator.CornerNodes);
            node.AddConnection(corner);
            node.AddConnection(place);
        }
    }
}
