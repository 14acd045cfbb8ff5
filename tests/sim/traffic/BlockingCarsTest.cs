using Streethaul.Entities;
using Streethaul.Sim.Traffic;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>A car without a driver blocks the street from second 0 on. It is reported twice a second.</summary>
public class BlockingCarsTest
{
    /// <param name="begin">The player's distance from the car at the beginning, in metres.</param>
    /// <param name="speed">How fast he walks away from it, in metres per second.</param>
    /// <param name="taken">Seconds after which somebody drives the car away.</param>
    [Theory]
    [InlineData(100, 0, 10.5)] // he has gone
    [InlineData(9, 1.5, 21.0)] // he walks away, and sees it for a while
    [InlineData(20, 0, 60.5)] // he is near
    [InlineData(2, 0, 90.5)] // he stands beside it
    [InlineData(200, -1.5, 90.5)] // he comes back to it
    public void Somebody_takes_an_abandoned_car_later_if_the_player_still_wants_it(float begin, float speed, double taken)
    {
        using var world = new EntityWorld();
        var remedy = new GiveDriver(world, after: 10);
        double? second = null;
        for (double now = 0; now < 125 && second is null; now += 0.5)
            if (remedy.HasLasted(remedy.Note(new Entity(1, 1), now, begin + speed * (float)now), now))
                second = now;
        Assert.Equal(taken, second);
    }
}
