using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

static partial class TrafficObstacleUtils
{
    /// <summary>
    /// Finds cars on neighbouring paths that block the car on its way to the next waypoints. Such paths start at the same node.
    /// </summary>
    internal static ObstacleResult CheckForNeighbourPath(
        CarHashMap carHashMap,
        PathGraphSystem.Singleton graph,
        TrafficObstacleConfig config,
        in CarHashData currentCarHash)
    {
        Corridor? corridor = null;
        foreach (var path in graph.GetNeighbourPaths(currentCarHash.PathIndex))
            foreach (ref readonly var other in carHashMap[path])
            {
                if (other.MainEntity == currentCarHash.Entity || other.HasState(State.ParkingCar)
                    || !IsNearAndInFront(other.Position, currentCarHash, config) || !IsFartherOn(graph, other.Position, currentCarHash))
                    continue;
                corridor ??= new Corridor(currentCarHash, GetWaypointPoint(graph, currentCarHash, config.NeighboringDistanceSQ));
                if (corridor.Value.IsBlockedBy(new ObstacleSquare(other.Position, other.Rotation, other.Bounds.Extents)))
                    return new ObstacleResult(other.Entity, ObstacleType.NeighborPath);
            }
        return ObstacleResult.None;
    }

    static bool IsFartherOn(PathGraphSystem.Singleton graph, Vector3 position, in CarHashData car)
    {
        var start = graph.GetStartPosition(car.PathIndex);
        return Vector3.DistanceSquared(position, start) > Vector3.DistanceSquared(car.Position, start);
    }

    static bool IsNearAndInFront(Vector3 position, in CarHashData car, TrafficObstacleConfig config)
    {
        var offset = position - car.Position;
        var distance = offset.Length();
        return distance < config.MaxDistanceToObstacle && Vector3.Dot(offset, car.Forward) > config.InFrontOfViewDot * distance;
    }

    /// <summary>
    /// Returns the first waypoint ahead that isn't too near to the car's front, or the one to which the car drives now if all are.
    /// </summary>
    internal static Vector3 GetWaypointPoint(PathGraphSystem.Singleton graph, in CarHashData currentCarHash, float distanceSQ)
    {
        var nodes = graph.GetRouteNodes(currentCarHash.PathIndex);
        if (nodes.Length > 2)
            foreach (ref readonly var node in nodes[currentCarHash.LocalPathNodeIndex..])
                if (Vector3.DistanceSquared(node.Position, currentCarHash.ForwardPoint) >= distanceSQ)
                    return node.Position;
        return nodes[currentCarHash.LocalPathNodeIndex].Position;
    }

    /// <summary>The ground that the car covers until it reaches a point, as two edges and a middle line.</summary>
    readonly struct Corridor
    {
        readonly VectorExtensions.Line left, right, middle;

        internal Corridor(in CarHashData car, Vector3 waypoint)
        {
            var target = waypoint.Flat();
            var side = Vector3.Cross(car.Forward, Vector3.UnitY) * (car.Bounds.Extents.X * 1.1f);
            left = new VectorExtensions.Line(car.ForwardPoint - side, target - side);
            right = new VectorExtensions.Line(car.ForwardPoint + side, target + side);
            middle = new VectorExtensions.Line(car.Position.Flat(), target);
        }

        internal bool IsBlockedBy(ObstacleSquare other) => Crosses(left, other) || Crosses(right, other) || Crosses(middle, other);

        static bool Crosses(VectorExtensions.Line line, ObstacleSquare other) =>
            !VectorExtensions.LineWithSquareIntersect(line, other.Square, isFullCheck: true).IsNone();
    }
}
