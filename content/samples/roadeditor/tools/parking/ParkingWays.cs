using Streethaul.Sim.Roads;

namespace Streethaul.Content.Samples;

/// <summary>Lays the ways on which cars usually get into the places of a line, and out of them.</summary>
static class ParkingWays
{
    /// <summary>Sine of the least angle at which cars turn into a place. At a smaller one they pull over as into a bus stop.</summary>
    const float LeastTurn = 0.5f;

    /// <summary>Metres along the road on which a car pulls in, and how straight it then stands for.</summary>
    const float PullIn = 9, Straight = 0.5f;

    /// <summary>Metres of the lane before a bay and after it.</summary>
    const float BesideStop = 26, BesideCars = 12;

    /// <summary>From the lane to a place along the road, seen from there: between the cars on the places beside it.</summary>
    static readonly Vector3[] pullIn =
    [
        .. Enumerable.Range(0, 7).Select(static i => i / 6f).Select(static share => new Vector3(
            float.Lerp(TownParking.Lane, TownBusStop.Bay, share * share * (3 - 2 * share)),
            0,
            (share - 1) * PullIn - Straight)),
    ];

    static readonly Vector3[] pullOut = [.. pullIn.Reverse().Select(Mirrored)];

    static bool IsForCars(ParkingLineSettings settings) => settings.PlaceTrafficNodeType == TrafficNodeType.Parking;

    /// <summary>Metres of the lane that a bay takes on either side.</summary>
    public static float RoomBesideBay(ParkingLineSettings settings) => IsForCars(settings) ? BesideCars : BesideStop;

    /// <param name="into">How cars stand beside a road that leads along z.</param>
    public static bool IsBay(Vector3 into) => MathF.Abs(into.X) < LeastTurn;

    public static PlannedWay LayIn(ParkingLineSettings settings, BesideLane road)
    {
        var way = WayInto(settings, road);
        Vector3[] onRoad = [road.Start, .. road.Follow(0, way[0].Z)];
        settings.NodeCloneCount = onRoad.Length;
        return new(
            settings,
            [.. onRoad.Concat(way.Select(road.ToPiece)).Append(settings.LineStartPointLocal).Select(place => PointAt(place, settings))],
            new(),
            leadsOut: false);
    }

    static Vector3[] WayInto(ParkingLineSettings settings, BesideLane road)
    {
        var place = road.FromPiece(settings.LineStartPointLocal);
        var into = DirectionBeside(road, settings, place);
        if (!IsBay(into))
            return [.. TownParking.WayInto(place, into)];
        return [.. (IsForCars(settings) ? pullIn : TownBusStop.WayIn).Select(point => InBay(point, place))];
    }

    /// <summary>How the cars on a place stand, as if the road led along z there.</summary>
    public static Vector3 DirectionBeside(BesideLane road, ParkingLineSettings settings, Vector3 place) =>
        Vector3.Transform(settings.NodeDirection, Quaternion.Inverse(road.TurnAt(place.Z)));

    /// <summary>From a place to where people get into the car: behind the places, seen from the road.</summary>
    public static Vector3 ToWalkwayBehind(ParkingLineSettings settings, BesideLane road)
    {
        var into = DirectionBeside(road, settings, road.FromPiece(settings.LineStartPointLocal));
        return IsBay(into)
            ? new(MathF.CopySign(settings.PlaceSize.X / 2 + TownParking.Walkway, into.Z), 0, 0)
            : new(0, 0, settings.PlaceSize.Z / 2 + TownParking.Walkway);
    }

    /// <summary>As far from the lane as the place.</summary>
    static Vector3 InBay(Vector3 pointAtStop, Vector3 place)
    {
        var share = (pointAtStop.X - TownParking.Lane) / (TownBusStop.Bay - TownParking.Lane);
        return new(float.Lerp(TownParking.Lane, place.X, share), 0, place.Z + pointAtStop.Z);
    }

    // ---- the way out ----

    public static PlannedWay LayOut(ParkingLineSettings settings, BesideLane road, ParkingConnectionSourceType source)
    {
        var (way, isBackward) = WayOutOf(settings, road, source);
        Vector3[] onRoad = source switch
        {
            ParkingConnectionSourceType.Path => [],
            ParkingConnectionSourceType.SingleNode => [road.ToPiece(new(-TownParking.Lane, 0, 0))],
            _ => [.. road.Follow(way[^1].Z + settings.GetLocalLineOffset(settings.PlaceCount - 1).Length(), road.Length), road.End],
        };
        settings.NodeSkipLastCount = onRoad.Length;
        var points = way.Select(road.ToPiece).Prepend(settings.LineStartPointLocal)
            .Select(point => PointAt(point, settings, isBackward)).ToList();
        if (isBackward)
            points.Add(points[^1] with { BackwardDirection = false });
        points.AddRange(onRoad.Select(point => PointAt(point, settings)));
        return new(settings, points, new(), leadsOut: true);
    }

    /// <summary>Back to the lane. From a bay one drives on, from any other place one reverses.</summary>
    static (Vector3[] Way, bool IsBackward) WayOutOf(
        ParkingLineSettings settings,
        BesideLane road,
        ParkingConnectionSourceType source)
    {
        var place = road.FromPiece(settings.LineStartPointLocal);
        var into = DirectionBeside(road, settings, place);
        if (IsBay(into))
            return ([.. (IsForCars(settings) ? pullOut : TownBusStop.WayOut).Select(point => InBay(point, place))], false);
        var way = source == ParkingConnectionSourceType.SingleNode ? WayBehind(place, into) : WayInto(settings, road);
        return ([.. way.Reverse()], true);
    }

    /// <summary>
    /// On to the lane that leads back to the node, so that the car looks there. It is the way in of a road that comes from behind.
    /// </summary>
    static IEnumerable<Vector3> WayBehind(Vector3 place, Vector3 into) =>
        TownParking.WayInto(Mirrored(place), Mirrored(into), -TownParking.Lane).Select(Mirrored);

    static Vector3 Mirrored(Vector3 v) => v with { Z = -v.Z };

    static TempParkingPathNodeData PointAt(Vector3 place, ParkingLineSettings settings, bool isBackward = false) =>
        new(place, settings.InitialPathSpeedLimit, isBackward, settings.TrafficGroupMask.GetClone());
}
