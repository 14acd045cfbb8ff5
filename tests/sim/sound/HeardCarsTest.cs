/*
 * Switches the tags of one car on and off and checks, after an update of the three sound systems,
 * whether the car is marked as heard.
 */
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Culling;
using Streethaul.Sim.Sound;
using Streethaul.Sim.Vehicles;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>Tests the systems for scenes in which every car in view is heard, at any distance.</summary>
public class HeardCarsTest
{
    [Fact]
    public void A_car_is_heard_while_it_is_in_view_and_has_a_driver()
    {
        using var world = new EntityWorld(typeof(EntityWorld).Assembly, typeof(InitGroup).Assembly);
        world.CreateAndAddSystemUnmanaged<CarEnableSoundSystem>();
        world.CreateAndAddSystemUnmanaged<CarCullSoundSystem1>();
        world.CreateAndAddSystemUnmanaged<CarCullSoundSystem2>();
        var entities = world.Entities;
        var car = entities.Create(ComponentType.Of<CarSoundData>(), ComponentType.Of<HasSoundTag>(), ComponentType.Of<HasDriverTag>(),
            ComponentType.Of<InViewOfCameraTag>(), ComponentType.Of<AliveTag>());
        // The tag starts disabled, so the first check passes only if the systems enable it
        // themselves.
        entities.SetEnabled<HasSoundTag>(car, false);

        Assert.True(IsHeard());
        // One condition is taken away at a time, and the view is given back before the driver
        // goes, so that each silence has a single cause.
        entities.SetEnabled<InViewOfCameraTag>(car, false);
        Assert.False(IsHeard());
        entities.SetEnabled<InViewOfCameraTag>(car, true);
        Assert.True(IsHeard());
        entities.SetEnabled<HasDriverTag>(car, false);
        Assert.False(IsHeard());

        bool IsHeard()
        {
            world.Update(0.02f);
            return entities.IsEnabled<HasSoundTag>(car);
        }
    }
}
