using Streethaul.Sim;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;

namespace Streethaul.Content;

/// <summary>
/// Stops cars before ground that a long vehicle needs: in their lane, or before a turn that leads onto that ground. Cars can leave if they
/// are already on that ground, in the junction or just behind it, or ahead of the vehicle in its own lane. If they had to wait there, they
/// would block the vehicle, and it would wait for them.
/// </summary>
sealed class ClosedTurns(ChosenTurns chosenTurns)
{
    /// <summary>Metres between the middles of the long vehicle and of a car that touch each other side by side.</summary>
    const float Beside = 2.35f;

    /// <summary>Metres behind a turn within which a car that has left it may still be in the long vehicle's way.</summary>
    const float BehindTurn = 15;

    /// <summary>Metres of a lane that a car needs to wait between the junction behind it and the long vehicle.</summary>
    const float RoomForCar = 10;

    /// <summary>Obstacles for cars, at the places where they have to wait.</summary>
    public List<CarHashData> Barriers { get; } = [];

    /// <param name="own">The paths on which the long vehicle is.</param>
    public void Find(PathGraphSystem.Singleton graph, CityTraffic traffic, List<int> own, Entity vehicle)
    {
        Barriers.Clear();
        if (traffic.KeptFree is not { Count: > 0 } needed)
            return;
        foreach (var path in traffic.FindPaths(needed[0], Vector3.Distance(needed[0], needed[^1]) + BehindTurn))
            if (!own.Contains(path)
                && !Follows(graph, path, own)
                && PlaceToWait(graph, path, needed) is { } place
                && !HoldsUpBlockingCar(graph, path, place, needed))
                Barriers.Add(BarrierAt(graph, path, place, vehicle));
    }

    /// <summary>Where cars on this path have to wait; null if they don't have to.</summary>
    Vector3? PlaceToWait(PathGraphSystem.Singleton graph, int path, List<Vector3> needed)
    {
        var start = graph.GetStartPosition(path);
        if (graph.GetIntersectedPaths(path).Length > 0)
            return chosenTurns.Contains(path) && LeadsOnto(graph, path, needed) ? start : null;
        return FirstOn(graph, path, needed) is { } place
            && (Vector3.Distance(start, place) > RoomForCar || !BeginsAtJunction(graph, path)) ? place : null;
    }

    /// <summary>The first point of the path that the long vehicle needs.</summary>
    static Vector3? FirstOn(PathGraphSystem.Singleton graph, int path, List<Vector3> needed)
    {
        var start = graph.GetStartPosition(path);
        Vector3? first = null;
        foreach (var place in needed)
        {
            var on = graph.GetClosestPoint(path, place);
            if (Touches(on, place) && (first is null || Vector3.Distance(start, on) < Vector3.Distance(start, first.Value)))
                first = on;
        }
        return first;
    }

    static bool BeginsAtJunction(PathGraphSystem.Singleton graph, int path)
    {
        foreach (var before in graph.GetConnectedByPaths(path))
            if (graph.GetIntersectedPaths(before).Length > 0)
                return true;
        return false;
    }

    /// <summary>
    /// Whether a car that would have to wait at the barrier already stands on the needed ground. If it had to wait, it would never get out
    /// of the way.
    /// </summary>
    bool HoldsUpBlockingCar(PathGraphSystem.Singleton graph, int path, Vector3 barrier, List<Vector3> needed)
    {
        graph.GetClosestPoint(path, barrier, out var segment);
        var direction = graph.GetDirection(path, segment);
        foreach (var car in chosenTurns.Cars)
            if ((car.Lane == path || car.Next == path) && Vector3.Dot(car.Middle - barrier, direction) < 0)
                foreach (var place in needed)
                    if (Touches(car.Middle, place) || Touches(car.Middle + car.ToFront, place))
                        return true;
        return false;
    }

    /// <summary>Whether the path follows one of the others, either directly or with one path between them.</summary>
    static bool Follows(PathGraphSystem.Singleton graph, int path, List<int> others, int between = 1)
    {
        foreach (var before in graph.GetConnectedByPaths(path))
            if (others.Contains(before) || between > 0 && Follows(graph, before, others, between - 1))
                return true;
        return false;
    }

    static bool LeadsOnto(PathGraphSystem.Singleton graph, int turn, List<Vector3> needed)
    {
        var end = graph.GetEndPosition(turn);
        foreach (var place in needed)
        {
            if (IsOn(graph, turn, place))
                return true;
            if (Vector3.DistanceSquared(place, end) < BehindTurn * BehindTurn)
                foreach (var lane in graph.GetConnectedPaths(turn))
                    if (IsOn(graph, lane, place))
                        return true;
        }
        return false;
    }

    static bool IsOn(PathGraphSystem.Singleton graph, int path, Vector3 place) => Touches(graph.GetClosestPoint(path, place), place);

    static bool Touches(Vector3 car, Vector3 vehicle) => Vector3.DistanceSquared(car.OnGround(), vehicle.OnGround()) < Beside * Beside;

    static CarHashData BarrierAt(PathGraphSystem.Singleton graph, int path, Vector3 place, Entity vehicle) =>
        TrafficGuestComponent.StandingOn(graph, path, place) with
        {
            MainEntity = vehicle,
            States = State.IsIdle | State.IsKeptFree,
            Bounds = new BoundsComponent { Extents = new(1, 1, 0.5f) },
        };
}
