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

    /// <summary>To the middle of the bay.</summary>
    public const float Bay = Lane + TownPieces.LaneWidth;

    /// <summary>Metres between several stops of one bay, so that a bus can pull in and out between two others.</summary>
    const float RoomToPullIn = 20;

    const float Lane = TownPieces.LaneWidth / 2, Kerb = Bay + TownPieces.LaneWidth / 2;
    /// <summary>Metres across the bay that are no place for a walkway.</summary>
    const float Gap = TownPieces.LaneWidth + 1;

    const float WalkwayEnd = 11, FromKerb = 1.5f, Shelter = Kerb + 3.4f;

    /// <summary>How far people wait from the middle of the stop: nobody may stand where a bus brushes the kerb.</summary>
    const float Spread = 0.5f;

    /// <summary>Seconds that people wait before they walk on: longer than a bus takes to come.</summary>
    public static readonly Vector2 Patience = new(120, 240);

    /// <summary>Km/h.</summary>
    const float Speed = 25;

    /// <summary>From the lane into the bay and back, seen from the stop.</summary>
    public static readonly Vector3[] WayIn = [new(Lane, 0, -25), new(Lane + 0.5f, 0, -21), new(Bay - 0.5f, 0, -14), new(Bay, 0, -10)],
        WayOut = [new(Bay, 0, 7), new(Bay - 0.5f, 0, 11), new(Lane + 0.5f, 0, 18), new(Lane, 0, 22)];

    /// <summary>Only buses turn into it.</summary>
    /// <param name="length">Of the road. On a short one buses have to steer hard.</param>
    public static TrafficNode AddBay(RoadSegmentCreator creator, float length = RoadLength)
    {
        var scale = length / RoadLength;
        var innerLanes = (creator.laneCount - 1) * TownPieces.LaneWidth;
        var start = creator.createdTrafficNodes[0];
        var end = creator.createdTrafficNodes[1];
        creator.Parking.tempParkingLineSettings.InstallSettings(SettingsFor(new(innerLanes + Bay, 0, 0)));
        creator.Parking.parkingConnectionSourceType = ParkingConnectionSourceType.Node;
        creator.Parking.sourceTrafficNode = start;
        creator.Parking.targetTrafficNode = end;
        creator.CreateTempParkingPaths(exitPath: false, [.. WayIn.Select(At)]);
        creator.CreateTempParkingPaths(exitPath: true, [.. WayOut.Select(At)]);
        var line = creator.CreateParkingLine()!;
        Furnish(creator, line, WalkwayEnd * MathF.Sqrt(scale));
        return line.LineData[0];

        Vector3 At(Vector3 place) => creator.Transform.ToWorld(new(innerLanes + place.X, 0, place.Z * scale));
    }

    /// <summary>For a road that leads along z.</summary>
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
        ParkingPedestrianNodeWeight = 1,
        ParkingNodeOffset = new(Kerb + FromKerb - Bay, 0, 0),
    };

    /// <summary>Gives the stop a shelter, and people a way to it.</summary>
    public static void Furnish(RoadSegmentCreator creator, ParkingLineData line, float walkwayEnd = WalkwayEnd)
    {
        var station = line.PedestrianNodes[0];
        station.Object.Add<PedestrianNodeStopStationSettings>(s => s.IdleDuration = Patience);
        station.MaxPathWidth = Spread;
        var stop = line.LineData[0].Transform.Position;
        var along = Vector3.Transform(line.ParkingLineSettings.LineDirection, creator.Transform.Rotation);
        var right = along.RightOnGround();
        LeadWalkwayRound(creator, station, stop + right * (Kerb + FromKerb - Bay), along * walkwayEnd);
        var shelter = Props.BusStop.Place(
            creator.Object.Scene,
            stop + right * (Shelter - Bay),
            Rotations.Degrees(MathF.Atan2(-right.X, -right.Z)));
        shelter.Transform.SetParent(creator.Transform);
    }

    /// <summary>Those who pass by go between the shelter and those who wait.</summary>
    static void LeadWalkwayRound(RoadSegmentCreator creator, PedestrianNode station, Vector3 middle, Vector3 toEnd)
    {
        var stop = middle - toEnd.RightOnGround().Normalized() * (Kerb + FromKerb - Bay);
        var ends = new WalkwayGap(stop, toEnd, new(Gap, 2 * toEnd.Length())).OpenIn(creator);
        var before = Add(middle - toEnd);
        var after = Add(middle + toEnd);
        LeadOn(before, ends?.Before);
        before.AddConnection(after);
        before.AddConnection(station);
        LeadOn(after, ends?.After);
        after.AddConnection(station);

        static void LeadOn(PedestrianNode node, PedestrianNode? end)
        {
            if (end is not null)
                node.AddConnection(end);
        }

        PedestrianNode Add(Vector3 place) => TownWalkways.Put(place, creator);
    }
}
