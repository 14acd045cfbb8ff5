using System.Numerics;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Samples.Demos;
using Streethaul.Sim.Traffic;
using Xunit;

namespace Streethaul.Tests.Sim;

public sealed class RuntimeRoadManagerTest : IDisposable
{
    readonly Host host = new();
    readonly EntityManager entities;
    readonly PathGraphSystem.Singleton graph;
    readonly RuntimeRoadManager manager;
    readonly Scene scene;

    public RuntimeRoadManagerTest()
    {
        RuntimeRoadManager? made = null;
        host.Load("Lawn", scene => made = scene.Create("roads").Add<RuntimeRoadManager>());
        manager = made!;
        scene = manager.Object.Scene;
        entities = DefaultWorldHolder.Of(host).Entities;
        entities.Add(entities.Create(), new PathGraphReference());
        for (int frame = 0; frame < 100 && !manager.Init; frame++) host.Step(0.02f);
        graph = entities.Singleton<PathGraphSystem.Singleton>();
    }

    public void Dispose() => host.Dispose();

    [Fact]
    public void Every_street_and_pavement_of_four_blocks_can_be_reached_from_every_other()
    {
        RoadTiles.PlaceBlocks(scene);
        Assert.Equal(44, PathCount);
        Assert.Equal(PathCount, Reach(0, path => graph.GetConnectedPaths(path).ToArray()));

        Entity[] places = entities.Query().All<NodeSettingsComponent>().ToArray();
        Assert.Equal(places.Length, Reach(places[0], place => PedestrianNodeEntityUtils.GetConnectedEntities(entities, place)));
        Assert.Equal([], host.LogLines.Errors);
    }

    int PathCount => graph.allPaths.Count - graph.removedPaths.Count;

    static int Reach<T>(T start, Func<T, IEnumerable<T>> waysFrom) where T : notnull
    {
        var reached = new HashSet<T>();
        var next = new Stack<T>([start]);
        while (next.TryPop(out var place))
            if (reached.Add(place))
                foreach (var other in waysFrom(place)) next.Push(other);
        return reached.Count;
    }
}
