using System.Numerics;
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;
using Xunit;

namespace Streethaul.Tests.Sim;

public sealed class BlockingCarTest
{
    /// <summary>
    /// A car in front of the truck gave way to another one, which waited for the truck. Nobody knew that the truck waited for the first.
    /// </summary>
    [Fact]
    public void A_car_also_blocks_the_truck_if_it_waits_for_it_through_others()
    {
        using var drive = new TestDrive();
        using var world = new EntityWorld(typeof(EntityWorld).Assembly, typeof(InitGroup).Assembly);
        var entities = world.Entities;
        var barrier = entities.Create(ComponentType.Of<TrafficGuestComponent>());
        var waiting = Car(new(20, 0, 10), barrier);
        var blocking = Car(new(0, 0, 9), waiting);
        var finder = new BlockingCar(entities, drive.Body);
        Assert.Equal(blocking, finder.Find(throughOthers: true));
        Assert.Equal(Entity.Null, finder.Find(throughOthers: false));

        entities.Write<TrafficObstacleComponent>(waiting).ObstacleEntity = Entity.Null;
        Assert.Equal(Entity.Null, finder.Find(throughOthers: true));

        Entity Car(Vector3 place, Entity obstacle)
        {
            var car = entities.Create(
                ComponentType.Of<TrafficTag>(), ComponentType.Of<HasDriverTag>(), ComponentType.Of<LocalTransform>(),
                ComponentType.Of<TrafficObstacleComponent>(), ComponentType.Of<BoundsComponent>(), ComponentType.Of<SpeedComponent>());
            entities.Write<LocalTransform>(car) = LocalTransform.At(place, Rotations.Look(-Vector3.UnitX));
            entities.Write<BoundsComponent>(car).Extents = new(1, 1, 2);
            entities.Write<TrafficObstacleComponent>(car).ObstacleEntity = obstacle;
            return car;
        }
    }
}
