/*
 * Gives one car the right to go first and the order to wait at the same time, and judges by its
 * speed which of them holds. With 50 frames to a second, the checks come at 0.5, 4.5 and 6.5
 * seconds, on both sides of the end times passed as until.
 */
using Streethaul.Entities;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;
using Xunit;

namespace Streethaul.Tests.Sim;

public class RightsToGoTest
{
    const int Second = 50;

    /// <summary>Two rings side by side told the same car both to go first and to wait, and it depended on the frame what it did.</summary>
    [Fact]
    public void A_car_either_goes_first_or_lets_another_one_pass_until_its_time_is_over()
    {
        using var traffic = new TrafficWorld();
        var streets = new TestTown(traffic, block: 200, lit: false).Streets;
        Entity car = traffic.AddCar(streets[0], 20), other = traffic.AddCar(streets[^1], 20);
        var rights = traffic.Entities.Singleton<TrafficObstacleSystem.Singleton>().RightsToGo;

        rights.Go(car, RightToGoReason.OpensRing, Closeness.Touching, until: 1);
        rights.LetPass(car, other, RightToGoReason.OpensRing, until: 9);
        traffic.Step(Second / 2);
        Assert.True(traffic.Entities.Read<SpeedComponent>(car).Value > 1, "It waits although it goes first.");

        traffic.Step(Second);
        // The earlier call asked for a wait until 9. The car can drive again at 6.5 only if that
        // one no longer counts and this one, until 5, does.
        rights.LetPass(car, other, RightToGoReason.OpensRing, until: 5);
        traffic.Step(3 * Second);
        Assert.Equal(0, traffic.Entities.Read<SpeedComponent>(car).Value, tolerance: 0.1f);
        Assert.Equal(new ReasonToStand(ReasonKind.Vehicle, other, ObstacleType.LetsPass), ReasonToStand.Of(traffic.Entities, car));

        traffic.Step(2 * Second);
        Assert.True(traffic.Entities.Read<SpeedComponent>(car).Value > 1, "It waits for good.");
    }
}
