using Streethaul.Sim.Roads;

namespace Streethaul.Content;

/// <summary>
/// Adds a bus bay with a shelter on the right of a road. Coordinates are metres: x to the right of the road's middle, z along the road.
/// </summary>
static class TownBusStop
{
    public const float RoadLength = 60;

    /// <summary>Distance in metres before and after the stop at which the bay has half its width.</summary>
    public const float Taper = 14;

    /// <summary>Distance in metres from the road's middle to the middle of the bay.</summary>
    public const float BayOffset = LaneOffset + TownPieces.LaneWidth;

    /// <summary>Distance in metres between two stops of one bay, so that a bus can pull in and out between two others.</summary>
    const float RoomToPullIn = 20;

    // Distances in metres from the road's middle.
    const float LaneOffset = TownPieces.LaneWidth / 2;
    const float KerbOffset = BayOffset + TownPieces.LaneWidth / 2;
    const float ShelterOffset = KerbOffset + 3.8f;

    /// <summary>Width in metres across the bay that is kept free of walkways.</summary>
    const float GapWidth = TownPieces.LaneWidth + 1;

    const float WalkwayEnd = 11;

    /// <summary>Metres from the kerb to the people who wait. The shelter begins at 2.8 metres.</summary>
    const float WaitingFromKerb = 2.4f;

    /// <summary>Metres from the kerb to the people who walk past those who wait.</summary>
    const float PassingFromKerb = 1.3f;

    // Size in metres of the strip along the kerb in which people wait.
    const float WaitingWidth = 0.4f; // on a wider one, a bus that brushes the kerb would hit them
    const float WaitingLength = 6; // on a shorter one, they would push each other towards the kerb

    /// <summary>Metres from his place at which somebody stops. With the usual distance, people would stand beside the strip.</summary>
    const float NearPlace = 0.7f;

    /// <summary>Seconds that people wait before they give up. A bus comes more often than that.</summary>
    public static readonly Vector2 Patience = new(120, 240);

    /// <summary>Speed limit in km/h.</summary>
    const float Speed = 25;

    /// <summary>The path from the lane into the bay. A bus stops where z is 0.</summary>
    public static readonly Vector3[] PathIn =
    [
        new(LaneOffset, 0, -25), new(LaneOffset + 0.5f, 0, -21), new(BayOffset - 0.5f, 0, -14), new(BayOffset, 0, -10),
    ];

    /// <summary>The path from the bay back to the lane.</summary>
    public static readonly Vector3[] PathOut =
    [
        new(BayOffset, 0, 7), new(BayOffset - 0.5f, 0, 11), new(LaneOffset + 0.5f, 0, 18), new(LaneOffset, 0, 22),
    ];

    /// <summary>Adds a bay that only buses use.</summary>
    /// <param name="length">Length of the road in metres. On a short one, buses have to steer hard.</param>
    public static void AddBay(RoadSegmentCreator creator, float length = RoadLength)
    {
        var scale = length / RoadLength;
        var innerLanes = (creator.laneCount - 1) * TownPieces.LaneWidth;
        var start = creator.createdTrafficNodes[0];
        var end = creator.createdTrafficNodes[1];
        creator.Parking.tempParkingLineSettings.InstallSettings(SettingsFor(new(innerLanes + BayOffset, 0, 0)));
        creator.Parking.parkingConnectionSourceType = ParkingConnectionSourceType.Node;
        creator.Parking.sourceTrafficNode = start;
        creator.Parking.targetTrafficNode = end;
        creator.CreateTempParkingPaths(exitPath: false, [.. PathIn.Select(At)]);
        creator.CreateTempParkingPaths(exitPath: true, [.. PathOut.Select(At)]);
        Furnish(creator, creator.CreateParkingLine()!, WalkwayEnd * MathF.Sqrt(scale));

        Vector3 At(Vector3 place) => creator.Transform.ToWorld(new(innerLanes + place.X, 0, place.Z * scale));
    }

    /// <summary>Returns the settings for a road that leads along z.</summary>
    public static ParkingLineSettings SettingsFor(Vector3 stop) => new()
    {
        PlaceTrafficNodeType = TrafficNodeType.TrafficPublicStop,
        TrafficGroupMask = new()
        {
            TrafficMaskGroup = TrafficGroupMask.MaskType.Allowed,
            TrafficGroupAllowed = TrafficGroupType.PublicTransport
        },
        PlaceSize = new(TownPieces.LaneWidth, 1, 12),
        ParkingPlaceSpacingOffset = RoomToPullIn,
        LineStartPointLocal = stop,
        InitialPathSpeedLimit = Speed,
        ParkingPedestrianNodeType = PedestrianNodeType.TrafficPublicStopStation,
        ParkingPedestrianNodeWeight = TownWalkways.WeightOfStop,
        ParkingNodeOffset = new(KerbOffset + WaitingFromKerb - BayOffset, 0, 0),
    };

    /// <summary>Adds a shelter, and a walkway that leads people to the stop.</summary>
    public static void Furnish(RoadSegmentCreator creator, ParkingLineData line, float walkwayEnd = WalkwayEnd)
    {
        var station = line.PedestrianNodes[0];
        station.Object.Add<PedestrianNodeStopStationSettings>(s => s.IdleDuration = Patience);
        station.PedestrianNodeShapeType = NodeShapeType.Rectangle;
        station.MaxPathWidth = WaitingWidth;
        station.Height = WaitingLength;
        station.CustomAchieveDistance = NearPlace;
        var stop = line.LineData[0].Transform.Position;
        var along = Vector3.Transform(line.ParkingLineSettings.LineDirection, creator.Transform.Rotation);
        station.Transform.Rotation = Rotations.Look(along);
        var right = along.RightOnGround();
        LeadWalkwayRound(creator, station, stop + right * (KerbOffset + PassingFromKerb - BayOffset), along * walkwayEnd);
        var shelter = Props.BusStop.Place(
            creator.Object.Scene,
            stop + right * (ShelterOffset - BayOffset),
            Rotations.Degrees(MathF.Atan2(-right.X, -right.Z)));
        shelter.Transform.SetParent(creator.Transform);
    }

    /// <summary>Leads the walkway between the kerb and the people who wait, so that others can pass.</summary>
    static void LeadWalkwayRound(RoadSegmentCreator creator, PedestrianNode station, Vector3 middle, Vector3 toEnd)
    {
        var stop = middle - toEnd.RightOnGround().Normalized() * (KerbOffset + PassingFromKerb - BayOffset);
        var ends = new WalkwayGap(stop, toEnd, new(GapWidth, 2 * toEnd.Length())).OpenIn(creator);
        var before = Add(middle - toEnd);
        var after = Add(middle + toEnd);
        ConnectIfAny(before, ends?.Before);
        before.AddConnection(after);
        before.AddConnection(station);
        ConnectIfAny(after, ends?.After);
        after.AddConnection(station);

        static void ConnectIfAny(PedestrianNode node, PedestrianNode? end)
        {
            if (end is not null)
                node.AddConnection(end);
        }

        PedestrianNode Add(Vector3 place) => TownWalkways.Put(place, creator);
    }
}
