using System.Numerics;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;
using Xunit;

namespace Streethaul.Tests.Sim;

public class TrainTest
{
    const int Second = 50;
    const float Gap = 0.5f;

    /// <summary>Round a block on its streets, which are rails here.</summary>
    [Fact]
    public void Wagons_stay_on_the_rails_and_at_their_distance_lap_after_lap()
    {
        using var traffic = new TrafficWorld();
        traffic.Entities.Add(traffic.Entities.Create(), new TrafficRailConfigReference { Config = new TrafficRailConfig() });
        Add<TrafficFixedRouteSwitchTargetNodeSystem, TrafficProcessNodeGroup>();
        Add<TrafficTrainTargetSystem, LateInitGroup>();
        Add<TrainSpeedSystem, TrafficFixedUpdateGroup>();
        Add<TrafficWagonSyncSystem, TrafficSimulationGroup>();
        Add<TrafficWagonInitSystem, StructuralInitGroup>();
        Add<TrainMovementSystem, TrafficFixedUpdateGroup>();
        int street = new TestTown(traffic, columns: 2, rows: 2, lit: false).Streets[0];
        var route = new TestRoute(traffic, street);
        Entity[] train = AddTrain(traffic, route, street, wagons: 3);

        var visited = new HashSet<int>();
        float farthestOff = 0, worstGap = 0;
        for (int i = 0; i < 120 * Second; i++)
        {
            traffic.Step();
            foreach (Entity carriage in train)
            {
                int path = traffic.Entities.Read<TrafficPathComponent>(carriage).CurrentGlobalPathIndex;
                visited.Add(path);
                Vector3 place = TestCar.PlaceOf(traffic, carriage);
                farthestOff = Math.Max(farthestOff, route.Paths.Min(rail => Vector3.Distance(place, traffic.Graph.GetClosestPoint(rail, place))));
            }
            for (int wagon = 1; wagon < train.Length; wagon++)
            {
                float gap = Vector3.Distance(TestCar.PlaceOf(traffic, train[wagon]), TestCar.PlaceOf(traffic, train[wagon - 1])) - TestCar.Length;
                worstGap = Math.Max(worstGap, Math.Abs(gap - Gap));
            }
        }
        Assert.Equal(route.Paths.Order(), visited.Order());
        Assert.True(farthestOff < 0.15f, $"A carriage was {farthestOff:0.00} m off its rail.");
        Assert.True(worstGap < 0.9f, $"A gap was wrong by {worstGap:0.00} m.");

        void Add<TSystem, TGroup>() where TSystem : EntitySystem where TGroup : SystemGroup =>
            DefaultWorldUtils.CreateAndAddSystemUnmanaged<TSystem, TGroup>(traffic.World);
    }

    static Entity[] AddTrain(TrafficWorld traffic, TestRoute route, int street, int wagons)
    {
        var entities = traffic.Entities;
        Entity[] train = [.. Enumerable.Range(0, wagons + 1).Select(_ => traffic.AddCar(street, 20))];
        var buffer = new DynamicBuffer<TrafficWagonElement>();
        for (int i = 0; i < train.Length; i++)
        {
            entities.Remove<TrafficDefaultTag>(train[i]);
            entities.Add<TrafficFixedRouteTag>(train[i]);
            entities.Add<TrainTag>(train[i]);
            entities.Add<TrafficCustomTargetingTag>(train[i]);
            entities.Add<TrafficCustomLocomotion>(train[i]);
            entities.SetEnabled<TrafficCustomMovementTag>(train[i], true);
            entities.SetEnabled<TrafficNextTrafficNodeRequestTag>(train[i], false);
            entities.Add(train[i], new TrainComponent { IsParent = i == 0, NextEntity = i == 0 ? Entity.Null : train[i - 1] });
            if (i == 0) continue;
            entities.Add(train[i], new TrafficWagonComponent { OwnerEntity = train[0] });
            entities.Add<TrailerEntityTag>(train[i]);
            entities.Remove<VehicleInputReader>(train[i]);
            buffer.Add(new TrafficWagonElement { Entity = train[i] });
        }
        entities.Add<TrainParentTag>(train[0]);
        entities.Add<TrainWagonInitTag>(train[0]);
        entities.Add(train[0], new TrainDataComponent { WagonOffset = Gap });
        entities.Add(train[0], buffer);
        entities.Add(train[0], route.Start());
        entities.Write<TrafficSettingsComponent>(train[0]).BrakePower = 3;
        return train;
    }
}
