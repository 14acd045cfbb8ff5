/*
 * Runs the yard sample scene without a window and checks two things about its cars: that steady
 * fire destroys a parked one, and that parked ones don't take the place of moving traffic. Both
 * tests load the scene into a host with a seeded random generator, let simulated time pass and
 * then query the entities.
 */
using System.Numerics;
using Streethaul.Content.Samples;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Samples;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;
using Xunit;

namespace Streethaul.Tests.Sim;

public sealed class YardTest : IDisposable
{
    readonly Host host = new() { Random = new Random(4), IsRepeatable = true };

    public void Dispose() => host.Dispose();

    EntityManager Entities => DefaultWorldHolder.Of(host).Entities;

    [Fact]
    public void A_player_who_keeps_shooting_at_a_parked_car_blows_it_up()
    {
        VisibleWorld.Of(host).WindowSize = new(1280, 720);
        host.Load("yard", SampleScenes.All["yard"]);
        host.StepFor(2);
        var player = host.FindAll<NpcBehaviourEntity>().Single().Transform.Position;
        float Away(Entity car) => Vector3.Distance(player, Entities.Read<LocalTransform>(car).Position);
        // Having no driver is what marks a car as parked here; the one nearest to the player is
        // the target.
        var car = Entities.Query().All<CarTag, HealthComponent>().None<HasDriverTag>().ToArray().MinBy(Away);

        host.Input.Post(InputEvent.KeyDown(Key.Digit3));
        host.Input.Post(InputEvent.KeyUp(Key.Digit3));
        host.StepFor(0.1f);
        var place = host.FindAll<Camera>().First().WorldToScreen(Entities.Read<LocalTransform>(car).Position);
        host.Input.Post(InputEvent.PointerMoved(new(place.X, place.Y), Vector2.Zero));
        // No PointerUp follows, so the trigger stays held through both waits below. After 1.5 s
        // the car must be badly damaged but alive, with 1 to 18 health left, and 3 s later it must
        // be dead.
        host.Input.Post(InputEvent.PointerDown(new(place.X, place.Y)));
        host.StepFor(1.5f);
        Assert.InRange(Entities.Read<HealthComponent>(car).Value, 1, 18);
        host.StepFor(3);
        Assert.False(Entities.IsEnabled<AliveTag>(car));
        Assert.Equal(1, Entities.Read<CarStartExplodeComponent>(car).VfxIsCreated);
        Assert.Empty(host.LogLines.Errors);
    }

    [Fact]
    public void Parked_cars_do_not_reduce_the_traffic_on_the_streets()
    {
        host.Load("yard", SampleScenes.All["yard"]);
        host.StepFor(90);
        // Requiring a driver leaves parked cars out of the count, and trailers are left out so
        // that a car towing one counts once.
        Assert.InRange(Entities.Query().All<TrafficTag, HasDriverTag>().Absent<TrailerEntityTag>().Count, 15, 20);
    }
}
