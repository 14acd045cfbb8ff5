/*
 * Checks which turns count as taken by a slow truck in front of a crossing of four streets. The
 * truck is set by hand at spots ever nearer to the junction, and at each one LanesOfTruck searches
 * again, with the planned route as its guide. The directions of all junction paths found are
 * gathered and compared with the expected ones.
 */
using System.Numerics;
using Streethaul.Content;
using Streethaul.Driving;
using Streethaul.Engine;
using Streethaul.Sim.Roads;
using Xunit;

namespace Streethaul.Tests.Sim;

public sealed class LanesOfTruckTest : IDisposable
{
    const float Arm = 100, Lane = 1.75f;

    static readonly List<Vector3>[] arms =
    [
        [default, new(0, 0, -Arm)],
        [default, new(0, 0, Arm)],
        [default, new(-Arm, 0, 0)],
        [default, new(Arm, 0, 0)],
    ];

    readonly Host host = new() { IsRepeatable = true };

    public void Dispose() => host.Dispose();

    /// <summary>
    /// Cars used to expect a truck on every turn. One that came towards it waited in the junction for a truck that turned off before, and
    /// stood in its way there.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 0f, 1f, -1f)] // no route: any turn
    [InlineData(Arm, 0, 1f)]
    [InlineData(-Arm, 0, -1f)]
    [InlineData(0, Arm, 0f)]
    public void Cars_expect_a_slow_truck_only_where_its_route_leads(float x, float z, params float[] turnsTo)
    {
        var truck = TruckInCity.Load(host, new(Lane, 0, -8 - TruckShape.Front)).Get<Body>()!;
        host.StepUntil(() => host.Service<ITrafficRoads>()!.IsReady, 0.02f);
        host.Service<ITrafficRoads>()!.CreateRoads(() => new TrafficStreets(arms));
        host.StepUntil(() => !host.Service<ITrafficRoads>()!.InProgress, 0.02f);
        var graph = host.EntityWorld!.Entities.Singleton<PathGraphSystem.Singleton>();
        // The junction lies at the origin, so a target of (0, 0) is free to mean a truck without a
        // route.
        Vector3[] route = x == 0 && z == 0 ? [] : [new(0, 0, -Arm), default, new(x, 0, z)];
        var lanes = new LanesOfTruck(truck, host.FindAll<CityTraffic>().Single(), new PlannedTurns(truck, () => route));
        HashSet<float> seen = [];
        // The front of the truck moves from 8 m to 4.5 m before the middle of the junction.
        for (var ahead = 0f; ahead < 4; ahead += 0.5f)
        {
            truck.Place(new(Lane, 0, -8 - TruckShape.Front + ahead), Quaternion.Identity);
            lanes.Find(graph, [truck]);
            // Paths that cross others lie in the junction. The X of their last direction tells the
            // turn: 1 or -1 to a side, 0 straight on.
            foreach (var path in lanes.Taken.Where(path => graph.GetIntersectedPaths(path).Length > 0))
                seen.Add(MathF.Round(graph.GetDirection(path, graph.GetRouteNodes(path).Length - 1).X));
        }
        Assert.Equal(turnsTo.Order(), seen.Order());
    }
}
