using System.Numerics;
using Streethaul.Content;
using Streethaul.Driving;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Roads;

namespace Streethaul.Bench;

/// <summary>
/// Moves the truck along the lanes of the city at constant speed, past red lights and through cars. Nothing collides with it, but the
/// city is simulated around it, and cars make room for it like for any truck.
/// </summary>
sealed class TruckInHaste
{
    /// <summary>When the truck is farther than this from its start, in metres, it turns back.</summary>
    const float Range = 2000;

    readonly Host host;
    readonly float metresPerSecond;
    readonly Transform truck;
    readonly Vector3 start;
    int path = -1, next;
    Vector3 heading;

    public TruckInHaste(Host host, float speedKmh)
    {
        this.host = host;
        metresPerSecond = speedKmh / 3.6f;
        var controller = host.FindAll<PalloweCarController>().Single();
        truck = controller.Transform;
        start = truck.Position;
        heading = truck.Forward;
        controller.vehicleRB!.IsSimulated = false;
        foreach (var driver in (ReadOnlySpan<SceneComponent?>)
        [
            truck.Object.Get<Autopilot>(),
            truck.Object.Get<JobPilot>(),
            truck.Object.Get<Driving.DriveWatch>(),
            truck.Object.Get<BackOnTheRoad>()
        ])
            driver!.Enabled = false;
    }

    static PathGraphSystem.Singleton Graph => DefaultWorldUtils.EntityManager.Singleton<PathGraphSystem.Singleton>();

    public Vector3 Position => truck.Position;

    /// <returns>The distance moved, in metres.</returns>
    public float Move(float seconds)
    {
        var graph = Graph;
        var left = metresPerSecond * seconds;
        while (left > 0)
        {
            if (!graph.Exist(path) || next >= graph.GetRouteNodes(path).Length)
            {
                if (!ChoosePath(graph))
                    break;
                continue;
            }
            var offset = (graph.GetRouteNodes(path)[next].Position - truck.Position).OnGround();
            var length = offset.Length();
            if (length < 0.01f)
            {
                next++;
                continue;
            }
            heading = offset / length;
            truck.Place(truck.Position.OnGround() + heading * MathF.Min(length, left), Rotations.Look(heading));
            if (length <= left)
                next++;
            left -= length;
        }
        return metresPerSecond * seconds - MathF.Max(0, left);
    }

    /// <summary>
    /// Chooses the next path that leads straightest ahead, or back to the start if the truck is too far away. Where the street ends, all
    /// paths near by can be chosen, such as the opposite lane.
    /// </summary>
    bool ChoosePath(PathGraphSystem.Singleton graph)
    {
        int[] paths = graph.Exist(path) ? [.. graph.GetConnectedPaths(path)] : [];
        if (paths.Length == 0)
            paths = [.. NearBy()];
        if (paths.Length == 0)
            return false;
        var wanted = Vector3.Distance(truck.Position, start) < Range ? heading : Vector3.Normalize((start - truck.Position).OnGround());
        path =
            paths.MaxBy(p => Vector3.Dot(Vector3.Normalize((graph.GetEndPosition(p) - graph.GetStartPosition(p)).OnGround()), wanted));
        next = NextWaypoint(graph.GetRouteNodes(path));
        return true;
    }

    /// <summary>
    /// Returns the index of the waypoint after the nearest one. The truck may be in the middle of the path, because a job begins halfway
    /// between two junctions.
    /// </summary>
    int NextWaypoint(ReadOnlySpan<RouteNodeData> nodes)
    {
        var nearest = 0;
        for (var i = 1; i < nodes.Length; i++)
            if (Vector3.Distance(nodes[i].Position, truck.Position) < Vector3.Distance(nodes[nearest].Position, truck.Position))
                nearest = i;
        return nearest + 1;
    }

    IEnumerable<int> NearBy()
    {
        const float beside = 25;
        var traffic = (CityTraffic)host.Service<ICityTraffic>()!;
        return traffic.FindPaths(truck.Position, beside).Where(found => found != path);
    }
}
