using Streethaul.Sim;
using Streethaul.Sim.Roads;

namespace Streethaul.Content;

/// <summary>
/// Adds a row of parking places on the right of a road, at an angle to it. Cars turn into them, and back out onto the lane from which they
/// came. Coordinates are metres: x to the right of the road's middle, z along the road.
/// </summary>
static class TownParking
{
    public static readonly Vector3 PlaceSize = new(2.6f, 1, 5.2f);

    /// <summary>Returns the size of a finished parking place, which may be larger than the usual one.</summary>
    public static Vector3 SizeOf(Transform place) =>
        place.Object.GetInParents<RoadSegmentCreator>()?.Parking.lineDatas
            .Find(line => line.LineData.Exists(node => node.Transform == place))?.ParkingLineSettings.PlaceSize
        ?? PlaceSize;

    /// <summary>Only ordinary cars, taxis and police cars may park. The settings of the traffic groups define this mask.</summary>
    public static TrafficGroupMask GroupsThatPark => new() { TrafficMaskGroup = TrafficGroupMask.MaskType.CustomGroup, GroupIndex = 1 };

    /// <summary>Distance in metres from the road's middle to the middle of the lane from which cars turn into the places.</summary>
    public const float LaneOffset = TownPieces.LaneWidth / 2;

    /// <summary>Metres from the end of a place to the middle of the walkway behind it.</summary>
    public const float PlaceToWalkway = 2.8f;

    const float KerbOffset = TownPieces.LaneWidth;

    /// <summary>
    /// Speed in km/h of cars that back out. If they are faster, they get too far while they turn, and touch their neighbours or cars on the
    /// oncoming lane.
    /// </summary>
    const float SpeedOut = 6;

    /// <summary>
    /// Metres from the carriageway to the places. If they were nearer, the front of a car that turns in would touch the car in the place
    /// after its own.
    /// </summary>
    const float RoomToTurn = 1;

    /// <summary>Metres of road before the first place, where cars turn in.</summary>
    const float RoomBefore = 14;

    /// <summary>Metres of road after the last place, where cars drive on.</summary>
    const float RoomAfter = 10;

    /// <summary>Gap in metres between cars that are parked along the road, so that one can pull in and out between two others.</summary>
    const float RoomToPullIn = 3.8f;

    /// <summary>People turn off the walkway beside the road this many metres before the places.</summary>
    const float TurnOffDistance = 6;

    /// <summary>If the places are nearer than this, in metres, people walk straight to them.</summary>
    const float LongestShortcut = 16;

    /// <summary>Direction of a parked car: 60 degrees from that of the road.</summary>
    static readonly Vector3 intoPlace = Vector3.Transform(Vector3.UnitZ, Rotations.Yaw(60));

    /// <summary>Distance in metres between two places along the road. Neighbours share a painted line.</summary>
    static readonly float spacing = PlaceSize.X / intoPlace.X;

    public static float RoadLength(int places) => RoomBefore + places * spacing + RoomAfter;

    public static void AddPlaces(RoadSegmentCreator creator, int places) => AddPlaces(creator, places, RoomBefore - RoadLength(places) / 2);

    /// <param name="firstPlace">Position of the first place along the road. Cars that back out need some 8 m before it.</param>
    public static void AddPlaces(RoadSegmentCreator creator, int places, float firstPlace)
    {
        var settings = SettingsFor(places, firstPlace);
        creator.Parking.tempParkingLineSettings.InstallSettings(settings);
        creator.Parking.parkingSourcePath = creator.createdTrafficNodes[0].GetAnyPath(external: false);
        var place = settings.LineStartPointLocal;
        creator.CreateTempParkingPaths(exitPath: false, [.. PathInto(place, intoPlace).Select(creator.Transform.ToWorld)]);
        // A car that backs out drives on as soon as it nearly faces along the road. Farther back, it would reach those that wait for it.
        var exit = creator.CreateTempParkingPaths(
            exitPath: true,
            [.. PathOutOf(place, intoPlace).SkipLast(1).Select(creator.Transform.ToWorld)])!;
        foreach (var waypoint in exit.WayPoints.SkipLast(1))
            waypoint.BackwardDirection = true;
        // The limit at the place itself also counts for cars that are about to park.
        foreach (var waypoint in exit.WayPoints.Skip(1).SkipLast(1))
            waypoint.SpeedLimit = SpeedOut;
        LeadWalkwayRound(creator, creator.CreateParkingLine()!);
    }

    /// <summary>Returns the settings for a road that leads along z, with its middle at 0.</summary>
    public static ParkingLineSettings SettingsFor(int places, float firstPlace)
    {
        var halfDepth = (PlaceSize.Z * intoPlace.X + PlaceSize.X * intoPlace.Z) / 2;
        return new()
        {
            PlaceCount = places,
            PlaceSize = PlaceSize,
            ParkingPlaceSpacingOffset = spacing - float.Lerp(PlaceSize.X, PlaceSize.Z, intoPlace.Z),
            LineStartPointLocal = new(KerbOffset + RoomToTurn + halfDepth, 0, firstPlace),
            LineDirection = Vector3.UnitZ,
            NodeDirection = intoPlace,
            RotationSnapType = ParkingRotationSnapType.Custom, // in steps of 10 degrees
            InitialPathSpeedLimit = 10,
            RailType = ParkingPathRailType.EnterAndExit,
            TrafficGroupMask = GroupsThatPark,
            ParkingNodeOffset = new(0, 0, PlaceSize.Z / 2 + PlaceToWalkway),
        };
    }

    /// <summary>Adjusts the distance between places whose cars were turned, so that neighbours share a painted line again.</summary>
    public static void ShareLines(ParkingLineSettings settings)
    {
        var size = settings.PlaceSize;
        var along = MathF.Min(MathF.Abs(Vector3.Dot(settings.LineDirection, settings.NodeDirection)), 1);
        var across = MathF.Sqrt(1 - along * along);
        var spacing = size.X < size.Z * across ? size.X / across : size.Z + RoomToPullIn;
        settings.ParkingPlaceSpacingOffset = spacing - float.Lerp(size.X, size.Z, along);
    }

    /// <summary>
    /// Returns a path into a place. It turns a little farther on than the line on which the car will stand. Drivers head for the next
    /// waypoint before they have reached the last one, so on that line they would cut the corner and touch the car in the place before
    /// theirs.
    /// </summary>
    /// <param name="into">Direction of a parked car. It can't be that of the road.</param>
    public static IEnumerable<Vector3> PathInto(Vector3 place, Vector3 into)
    {
        const float past = 1.5f, turn = 4, straight = 3;
        return BendInto(place + Vector3.UnitZ * past, into, LaneOffset, turn, straight);
    }

    /// <summary>Returns a path that bends late, so that a car is out of its place before it turns.</summary>
    /// <param name="into">Direction of a parked car. It can't be that of the road.</param>
    /// <param name="lane">Distance in metres from the road's middle to the middle of the lane.</param>
    public static IEnumerable<Vector3> PathOutOf(Vector3 place, Vector3 into, float lane = LaneOffset)
    {
        const float turn = 5, straight = 1.5f;
        return BendInto(place, into, lane, turn, straight).Reverse();
    }

    /// <param name="turn">Metres before the corner at which the bend begins on the lane.</param>
    /// <param name="straight">Metres from the corner towards the place at which it ends.</param>
    static IEnumerable<Vector3> BendInto(Vector3 place, Vector3 into, float lane, float turn, float straight)
    {
        const float steps = 5;
        var corner = place - into * ((place.X - lane) / into.X);
        for (var i = 0; i <= steps; i++)
            yield return Bezier.CalculateCubeBezierPoint(
                i / steps,
                corner - Vector3.UnitZ * turn,
                corner,
                corner + into * straight);
    }

    /// <summary>
    /// Leads the walkway behind the places, where people get into their cars, because beside the road it would lead through them. Places
    /// that interrupt no walkway are joined to the nearest one.
    /// </summary>
    public static void LeadWalkwayRound(RoadSegmentCreator creator, ParkingLineData line)
    {
        var along = Vector3.Transform(line.ParkingLineSettings.LineDirection, creator.Transform.Rotation);
        var row = line.LineData[^1].Transform.Position - line.LineData[0].Transform.Position;
        var size = line.ParkingLineSettings.PlaceSize;
        foreach (var place in line.PedestrianNodes)
            place.MaxPathWidth = TownPieces.WalkwayWidth;
        var gap = new WalkwayGap(
            line.LineData[0].Transform.Position + row / 2,
            along,
            new(size.Z + size.X, row.Length() + size.Z));
        if (gap.OpenIn(creator) is var (before, after))
        {
            Join(before, line.PedestrianNodes[0], -1);
            Join(after, line.PedestrianNodes[^1], 1);
        }
        else if (TownWalkways.Of(creator).FindTurnOff(line.PedestrianNodes[0].Transform.Position) is { } turnOff)
            line.PedestrianNodes[0].AddConnection(turnOff);

        void Join(PedestrianNode corner, PedestrianNode place, int side)
        {
            var beside = place.Transform.Position + along * (side * size.X);
            var node = TownWalkways.Put(beside, creator);
            node.AddConnection(LeadAlongRoad(corner, beside, along, creator));
            node.AddConnection(place);
        }
    }

    /// <summary>Leads the walkway beside the road until it is near the places. Otherwise people would walk across the lawn.</summary>
    static PedestrianNode LeadAlongRoad(PedestrianNode corner, Vector3 beside, Vector3 along, RoadSegmentCreator creator)
    {
        var distance = Vector3.Dot(beside - corner.Transform.Position, along);
        if (MathF.Abs(distance) < LongestShortcut)
            return corner;
        var turnOff = TownWalkways.Put(corner.Transform.Position + along * (distance - MathF.Sign(distance) * TurnOffDistance), creator);
        turnOff.AddConnection(corner);
        return turnOff;
    }
}
