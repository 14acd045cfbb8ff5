using System.Numerics;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Npc;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>Cars that are sent somewhere in a small town.</summary>
public class SentCarTest : IDisposable
{
    const int Second = 50;

    readonly TrafficWorld traffic = new();
    readonly List<(Entity, PathStatus)> reports = [];
    readonly int[] streets;

    TrafficCustomPathStructuralSystem.Singleton Components => traffic.Entities.Singleton<TrafficCustomPathStructuralSystem.Singleton>();
    TrafficCustomPathEventSystem.Singleton Requests => traffic.Entities.Singleton<TrafficCustomPathEventSystem.Singleton>();

    public SentCarTest()
    {
        TransitSystems.RegisterFixedRouteSystems(traffic.World);
        Add<TrafficPathfindingSystem, TrafficSimulationGroup>();
        Add<TrafficPathfindingAchieveSystem, TrafficProcessNodeGroup>();
        Add<TrafficCustomPathStructuralSystem, MainThreadEventPlaybackGroup>();
        Add<TrafficCustomPathEventSystem, MainThreadEventPlaybackGroup>();
        Add<TrafficCustomPathEventInvokerSystem, BeforeDestroyGroup>().OnStateUpdated += (car, status) => reports.Add((car, status));
        traffic.Entities.Add(traffic.Entities.Create(), new TrafficPathAgentConfigReference { Config = new() { AgentCount = 2 } });
        streets = [.. new TestTown(traffic, lit: false).Streets];

        TSystem Add<TSystem, TGroup>() where TSystem : EntitySystem where TGroup : SystemGroup =>
            DefaultWorldUtils.CreateAndAddSystemUnmanaged<TSystem, TGroup>(traffic.World);
    }

    public void Dispose() => traffic.Dispose();

    [Fact]
    public void A_car_drives_to_every_node_to_which_it_is_sent_and_then_goes_its_own_way()
    {
        Entity car = traffic.AddCar(streets[0], 10);
        Components.AddComponents(car);
        foreach (int street in streets[1..5])
        {
            Entity target = traffic.NodesOfPaths.TryToGetConnectedNode(street);
            traffic.Entities.RemoveIdleState(car, TrafficIdleState.PathComplete);
            Requests.FindPath(car, target);
            StepUntil(() => reports.Contains((car, PathStatus.Complete)), 200);
            Assert.Equal([(car, PathStatus.Found), (car, PathStatus.Complete)], reports);
            Assert.InRange(Vector3.Distance(traffic.Entities.Read<LocalToWorld>(target).Position, TestCar.PlaceOf(traffic, car)), 0, 8);
            reports.Clear();
        }
        Vector3 goal = TestCar.PlaceOf(traffic, car);
        Components.RemoveComponents(car);
        traffic.Entities.RemoveIdleState(car, TrafficIdleState.PathComplete);
        traffic.Step(15 * Second);
        Assert.True(Vector3.Distance(goal, TestCar.PlaceOf(traffic, car)) > 30);
        Assert.Empty(reports);
    }

    [Fact]
    public void A_car_that_has_left_its_street_finds_the_way_from_where_it_is()
    {
        Entity car = traffic.AddCar(streets[0], 10);
        Entity target = traffic.NodesOfPaths.TryToGetConnectedNode(streets[3]);
        Components.AddComponents(car);
        Requests.FindPath(car, target);
        StepUntil(() => traffic.Entities.Read<TrafficPathComponent>(car).CurrentGlobalPathIndex != streets[0], 60);
        int path = traffic.Entities.Read<TrafficPathComponent>(car).CurrentGlobalPathIndex;
        Requests.RecalculatePath(car);
        traffic.Step(3);
        Assert.Equal(path, traffic.Entities.Buffer<FixedRouteNodeElement>(car)[0].PathKey);
        StepUntil(() => reports.Contains((car, PathStatus.Complete)), 200);
    }

    [Fact]
    public void Many_requests_are_served_little_by_little_and_each_is_answered()
    {
        Entity[] cars = [.. streets[..5].Select(street => traffic.AddCar(street, 10))];
        foreach (Entity car in cars)
        {
            Components.AddComponents(car);
            Requests.FindPath(car, cars[0]);
        }
        var perFrame = new List<int>();
        for (int frame = 0; frame < 9; frame++)
        {
            reports.Clear();
            traffic.Step();
            perFrame.Add(reports.Count);
        }
        Assert.Equal([0, 2, 0, 0, 2, 0, 0, 1, 0], perFrame);
    }

    [Fact]
    public void Nobody_is_sent_to_a_node_that_is_gone_or_that_no_way_leads_to()
    {
        Entity car = traffic.AddCar(streets[0], 10), island = traffic.Entities.Create();
        traffic.Entities.Add(island, new LocalToWorld { Value = Matrix4x4.Identity });
        Components.AddComponents(car);
        Requests.FindPath(car, Entity.Null);
        traffic.Step(3);
        Requests.FindPath(car, island);
        traffic.Step(3);
        Assert.Equal([(car, PathStatus.TargetNotExist), (car, PathStatus.NotFound)], reports);
    }

    void StepUntil(Func<bool> condition, int seconds)
    {
        for (int i = 0; i < seconds * Second && !condition(); i++) traffic.Step();
        Assert.True(condition());
    }
}
