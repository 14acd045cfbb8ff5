using Streethaul.Entities;
using Streethaul.Sim.Traffic;

namespace Streethaul.Tests.Sim;

/// <summary>A route of public transport that takes the same turn at each junction until it is back at its first street.</summary>
sealed class TestRoute
{
    public List<int> Paths { get; } = [];
    public Entity Entity { get; }

    public TestRoute(TrafficWorld traffic, int street)
    {
        for (var path = street; !Paths.Contains(path); path = traffic.Graph.GetConnectedPaths(path)[0])
            Paths.Add(path);
        var places = new DynamicBuffer<FixedRouteNodeElement>();
        foreach (var path in Paths)
            places.Add(new FixedRouteNodeElement
            {
                TrafficNodeEntity = traffic.NodesOfPaths.TryToGetSourceNode(path),
                Position = traffic.Graph.GetStartPosition(path),
                PathKey = path,
                CustomLocalTargetWaypointIndex = -1,
            });
        Entity = traffic.Entities.Create();
        traffic.Entities.Add(Entity, places);
    }

    /// <summary>The component for a vehicle on the first street.</summary>
    public TrafficFixedRouteComponent Start() => new()
    {
        RouteEntity = Entity,
        RouteNodeIndex = 1,
        RouteLength = Paths.Count,
        Settings = FixedRouteSettings.LoopPath,
    };
}
