/*
 * Checks when a traffic node counts as free and how a parking place hands out its room. The first
 * test puts a car near a node, runs a whole world and reads the availability tag that its systems
 * leave behind. The second calls the capacity helpers directly, without updating the world, and
 * plays the recorded commands back itself before it looks at the cars.
 */
using System.Numerics;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Culling;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;
using Xunit;

namespace Streethaul.Tests.Sim;

public class TrafficNodeTest
{
    /// <summary>The car is 2 m wide and 4 m long, and its box is enlarged by 15 %. The node faces north.</summary>
    [Theory]
    [InlineData(TrafficNodeCalculateOverlapSystem.CalculateMethod.HighAccuracy, 0, 4.5, false)]
    [InlineData(TrafficNodeCalculateOverlapSystem.CalculateMethod.HighAccuracy, 0, 4.7, true)]
    [InlineData(TrafficNodeCalculateOverlapSystem.CalculateMethod.HighAccuracy, 2.2, 0, false)]
    [InlineData(TrafficNodeCalculateOverlapSystem.CalculateMethod.HighAccuracy, 2.4, 0, true)]
    [InlineData(TrafficNodeCalculateOverlapSystem.CalculateMethod.LowAccuracy, 4.5, 0, false)]
    [InlineData(TrafficNodeCalculateOverlapSystem.CalculateMethod.LowAccuracy, 4.7, 0, true)]
    public void A_node_is_free_once_the_car_has_left_it(
        TrafficNodeCalculateOverlapSystem.CalculateMethod method,
        float east,
        float north,
        bool isFree)
    {
        using var world = DefaultWorldHolder.Create();
        var entities = world.Entities;
        entities.Add(entities.Create(), new TrafficSpawnerConfigBlobReference());
        entities.Add(entities.Create(), new CullSystemSingleton());
        // The method under test reaches the system through this entity, so it must exist before
        // the first update.
        entities.Add(entities.Create(), new TrafficRoadOverlapConfigReference { Config = new() { CalculateMethod = method } });

        // Grid cells meet at the origin, so the car stands in another cell than the node.
        var place = new Vector3(-0.1f, 0, -0.1f);
        // The node starts with the tag, so the cases that expect it to be taken have to see the
        // tag switched off.
        var node = entities.Create(ComponentType.Of<TrafficNodeAvailableComponent>(), ComponentType.Of<TrafficNodeAvailableTag>());
        entities.Add(node, new TrafficNodeCapacityComponent { Capacity = -1 });
        entities.Add(node, new LocalToWorld { Value = Matrix4x4.CreateTranslation(place) });
        var car = entities.Create(ComponentType.Of<CarTag>());
        // The limits are 4 × 1.15 = 4.6 m along the car and 2 × 1.15 = 2.3 m across it. The low
        // accuracy ignores the direction and uses 4.6 m to the side as well.
        entities.Add(car, LocalTransform.At(place + new Vector3(east, 0, north), Quaternion.Identity));
        entities.Add(car, new BoundsComponent { Size = new Vector3(2, 1.5f, 4) });

        world.Update(0.02f);
        world.Update(0.02f);
        Assert.Equal(isFree, entities.IsEnabled<TrafficNodeAvailableTag>(node));
    }

    [Fact]
    public void A_parking_place_takes_one_car_at_a_time()
    {
        using var world = DefaultWorldHolder.Create();
        var entities = world.Entities;
        var commands = new EntityCommandBuffer(entities);
        var config = new TrafficRoadConfigReference { Config = new() };
        Entity place = entities.Create(), first = entities.Create(), second = entities.Create();
        entities.Add(place, new TrafficNodeSettingsComponent { TrafficNodeType = TrafficNodeType.Parking });
        entities.Add(place, new TrafficNodeCapacityComponent { Capacity = 1 });

        Assert.True(TrafficNodeCapacityUtils.TryToLinkNode(first, place, commands, entities, config));
        // The same car may ask again for the place it already has, without using up more room. The
        // second car is refused even before playback, so the capacity is counted at once and not
        // by the commands.
        Assert.True(TrafficNodeCapacityUtils.TryToLinkNode(first, place, commands, entities, config));
        Assert.False(TrafficNodeCapacityUtils.TryToLinkNode(second, place, commands, entities, config));
        commands.Playback();
        // The link on the car is only recorded until playback, so it can't be read earlier.
        Assert.Equal(place, entities.Read<TrafficNodeLinkedComponent>(first).LinkedPlace);

        // Unlinking goes through a reference to the stored component, so the room is given back in
        // place. The request for a driver goes to the linked car by command and needs another
        // playback.
        Assert.True(entities.Write<TrafficNodeCapacityComponent>(place).UnlinkNodeAndReqDriver(commands));
        commands.Playback();
        Assert.True(entities.Has<ParkingDriverRequestTag>(first));
        Assert.True(TrafficNodeCapacityUtils.TryToLinkNode(second, place, commands, entities, config));
    }
}
