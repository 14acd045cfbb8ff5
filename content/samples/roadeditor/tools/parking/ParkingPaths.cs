using Streethaul.Sim.Roads;

namespace Streethaul.Content.Samples;

/// <summary>Creates the usual paths of cars to and from the places of a row.</summary>
static class ParkingPaths
{
    /// <summary>Sine of the smallest angle at which cars turn into a place. At a smaller angle, they pull in as at a bus stop.</summary>
    const float LeastTurnSine = 0.5f;

    /// <summary>Metres along the road on which a car pulls in.</summary>
    const float PullInLength = 9;

    /// <summary>Metres for which the car then drives straight.</summary>
    const float StraightEnd = 0.5f;

    const float RoomBesideStop = 26; // metres of the lane that have to be free before and after a stop
    const float RoomBesideCars = 12; // the same for parked cars

    /// <summary>
    /// The path from the lane into a place along the road: x is metres from the middle of the road, and z is metres from the place. It
    /// leads between the cars on the neighbouring places.
    /// </summary>
    static readonly Vector3[] pullIn =
    [
        .. Enumerable.Range(0, 7).Select(static i => i / 6f).Select(static share => new Vector3(
            float.Lerp(TownParking.LaneOffset, TownBusStop.BayOffset, SmoothStep.Of(share)),
            0,
            (share - 1) * PullInLength - StraightEnd)),
    ];

    static readonly Vector3[] pullOut = [.. pullIn.Reverse().Select(Mirrored)];

    static bool IsForCars(ParkingLineSettings settings) => settings.PlaceTrafficNodeType == TrafficNodeType.Parking;

    /// <summary>Returns how many metres of the lane have to be free on each side of a bay.</summary>
    public static float RoomBesideBay(ParkingLineSettings settings) => IsForCars(settings) ? RoomBesideCars : RoomBesideStop;

    /// <param name="into">Direction of a parked car, for a road that leads along z.</param>
    public static bool IsBay(Vector3 into) => MathF.Abs(into.X) < LeastTurnSine;

    public static PlannedParkingPath PathIn(ParkingLineSettings settings, BesideLane road)
    {
        var path = PathInto(settings, road);
        Vector3[] onRoad = [road.Start, .. road.Follow(0, path[0].Z)];
        settings.NodeCloneCount = onRoad.Length;
        return new(
            settings,
            [.. onRoad.Concat(path.Select(road.ToPiece)).Append(settings.LineStartPointLocal).Select(place => PointAt(place, settings))],
            new(),
            leadsOut: false);
    }

    static Vector3[] PathInto(ParkingLineSettings settings, BesideLane road)
    {
        var place = road.FromPiece(settings.LineStartPointLocal);
        var into = DirectionBeside(road, settings, place);
        if (!IsBay(into))
            return [.. TownParking.PathInto(place, into)];
        return [.. (IsForCars(settings) ? pullIn : TownBusStop.PathIn).Select(point => InBay(point, place))];
    }

    /// <summary>Returns the direction of the cars on a place, as if the road led along z there.</summary>
    public static Vector3 DirectionBeside(BesideLane road, ParkingLineSettings settings, Vector3 place) =>
        Vector3.Transform(settings.NodeDirection, Quaternion.Inverse(road.TurnAt(place.Z)));

    /// <summary>Returns the offset from a place to the walkway behind it, where people get into their cars.</summary>
    public static Vector3 ToWalkwayBehind(ParkingLineSettings settings, BesideLane road)
    {
        var into = DirectionBeside(road, settings, road.FromPiece(settings.LineStartPointLocal));
        return IsBay(into)
            ? new(MathF.CopySign(settings.PlaceSize.X / 2 + TownParking.PlaceToWalkway, into.Z), 0, 0)
            : new(0, 0, settings.PlaceSize.Z / 2 + TownParking.PlaceToWalkway);
    }

    /// <summary>Adapts a point of the path to the distance between the place and the lane.</summary>
    static Vector3 InBay(Vector3 pointAtStop, Vector3 place)
    {
        var share = (pointAtStop.X - TownParking.LaneOffset) / (TownBusStop.BayOffset - TownParking.LaneOffset);
        return new(float.Lerp(TownParking.LaneOffset, place.X, share), 0, place.Z + pointAtStop.Z);
    }

    // ---- paths out ----

    public static PlannedParkingPath PathOut(ParkingLineSettings settings, BesideLane road, ParkingConnectionSourceType source)
    {
        var (path, isBackward) = ReversedPath(settings, road, source);
        Vector3[] onRoad = source switch
        {
            ParkingConnectionSourceType.Path => [],
            ParkingConnectionSourceType.SingleNode => [road.ToPiece(new(-TownParking.LaneOffset, 0, 0))],
            _ => [.. road.Follow(path[^1].Z + settings.GetLocalLineOffset(settings.PlaceCount - 1).Length(), road.Length), road.End],
        };
        settings.NodeSkipLastCount = onRoad.Length;
        var points = path.Select(road.ToPiece).Prepend(settings.LineStartPointLocal)
            .Select(point => PointAt(point, settings, isBackward)).ToList();
        if (isBackward)
            points.Add(points[^1] with { BackwardDirection = false });
        points.AddRange(onRoad.Select(point => PointAt(point, settings)));
        return new(settings, points, new(), leadsOut: true);
    }

    /// <summary>Returns the path back to the lane. Cars leave a bay forwards, and any other place backwards.</summary>
    static (Vector3[] Path, bool IsBackward) ReversedPath(
        ParkingLineSettings settings,
        BesideLane road,
        ParkingConnectionSourceType source)
    {
        var place = road.FromPiece(settings.LineStartPointLocal);
        var into = DirectionBeside(road, settings, place);
        if (IsBay(into))
            return ([.. (IsForCars(settings) ? pullOut : TownBusStop.PathOut).Select(point => InBay(point, place))], false);
        var path = source == ParkingConnectionSourceType.SingleNode ? PathToOtherLane(place, into) : TownParking.PathOutOf(place, into);
        return ([.. path], true);
    }

    /// <summary>
    /// Returns the path to the lane on the other side of the road, so that the car faces the node again. It is the mirrored path of a car
    /// that comes from the other direction.
    /// </summary>
    static IEnumerable<Vector3> PathToOtherLane(Vector3 place, Vector3 into) =>
        TownParking.PathOutOf(Mirrored(place), Mirrored(into), -TownParking.LaneOffset).Select(Mirrored);

    static Vector3 Mirrored(Vector3 v) => v with { Z = -v.Z };

    static TempParkingPathNodeData PointAt(Vector3 place, ParkingLineSettings settings, bool isBackward = false) =>
        new(place, settings.InitialPathSpeedLimit, isBackward, settings.TrafficGroupMask.GetClone());
}
