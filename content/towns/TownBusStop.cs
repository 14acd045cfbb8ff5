using Streethaul.Sim.Roads;

namespace Streethaul.Content;

/// <summary>
/// A bay on the right of a road in which buses stop, with a shelter. Metres: x to the right of the road's middle, z along it.
/// </summary>
static class TownBusStop
{
    public const float RoadLength = 60;

    /// <summary>Metres before and after the stop at which the bay has half its width.</summary>
    public const float Taper = 14;

    const float Lane = TownPieces.LaneWidth / 2, Bay = Lane + TownPieces.LaneWidth, Kerb = Bay + TownPieces.LaneWidth / 2;
    const float WalkwayEnd = 11, FromKerb = 1.5f, Shelter = Kerb + 3.4f;

    /// <summary>How far people wait from the middle of the stop: nobody may stand where a bus brushes the kerb.</summary>
    const float Spread = 0.5f;

    /// <summary>Seconds that people wait before they walk on: longer than a bus takes to come.</summary>
    public static readonly Vector2 Patience = new(120, 240);

    /// <summary>Km/h.</summary>
    const float Speed = 25;

    /// <summary>Only buses turn into it.</summary>
    /// <param name="length">Of the road. On a short one buses have to steer hard.</param>
    public static TrafficNode AddBay(RoadSegmentCreator creator, float length = RoadLength)
    {
        var scale = length / RoadLength;
        var innerLanes = (creator.laneCount - 1) * TownPieces.LaneWidth;
        var start = creator.createdTrafficNodes[0];
        var end = creator.createdTrafficNodes[1];
        creator.Parking.tempParkingLineSettings.InstallSettings(new ParkingLineSettings
        {
            PlaceTrafficNodeType = TrafficNodeType.TrafficPublicStop,
            TrafficGroupMask = new()
            {
                TrafficMaskGroup = TrafficGroupMask.MaskType.Allowed,
                TrafficGroupAllowed = TrafficGroupType.PublicTransport
            },
            PlaceSize = new(TownPieces.LaneWidth, 1, 12),
            LineStartPointLocal = new(innerLanes + Bay, 0, 0),
            InitialPathSpeedLimit = Speed,
            ParkingPedestrianNodeType = PedestrianNodeType.TrafficPublicStopStation,
            ParkingPedestrianNodeWeight = 1,
            ParkingNodeOffset = new(Kerb + FromKerb - Bay, 0, 0),
        });
        creator.Parking.parkingConnectionSourceType = ParkingConnectionSourceType.Node;
        creator.Parking.sourceTrafficNode = start;
        creator.Parking.targetTrafficNode = end;
        creator.CreateTempParkingPaths(exitPath: false, At(Lane, -25), At(Lane + 0.5f, -21), At(Bay - 0.5f, -14), At(Bay, -10));
        creator.CreateTempParkingPaths(exitPath: true, At(Bay, 7), At(Bay - 0.5f, 11), At(Lane + 0.5f, 18), At(Lane, 22));
        var line = creator.CreateParkingLine()!;
        line.PedestrianNodes[0].Object.Add<PedestrianNodeStopStationSettings>(s => s.IdleDuration = Patience);
        line.PedestrianNodes[0].MaxPathWidth = Spread;
        LeadWalkwayRound(creator, line.PedestrianNodes[0], innerLanes + Kerb + FromKerb, WalkwayEnd * MathF.Sqrt(scale));
        var shelter = Props.BusStop.Place(
            creator.Object.Scene,
            At(Shelter, 0),
            Rotations.Degrees(MathF.Atan2(-creator.Transform.Right.X, -creator.Transform.Right.Z)));
        shelter.Transform.SetParent(creator.Transform);
        return line.LineData[0];

        Vector3 At(float right, float along) => creator.Transform.ToWorld(new(innerLanes + right, 0, along * scale));
    }

    /// <summary>Those who pass by go between the shelter and those who wait.</summary>
    static void LeadWalkwayRound(RoadSegmentCreator creator, PedestrianNode station, float right, float walkwayEnd)
    {
        var start = TownPieces.EndOnRight(creator, 0);
        var end = TownPieces.EndOnRight(creator, 1);
        start.RemoveConnection(end);
        var before = Add(-walkwayEnd);
        var after = Add(walkwayEnd);
        before.AddConnection(start);
        before.AddConnection(after);
        before.AddConnection(station);
        after.AddConnection(end);
        after.AddConnection(station);

        PedestrianNode Add(float along) => PedestrianNodeUtils.InstantiateTemplate(creator.Object.Scene, PedestrianNodeUtils.NodeTemplate,
            creator.Transform.ToWorld(new(right, 0, along)), creator.CornerNodes);
    }
}
