using System.Numerics;
using Streethaul.Content;
using Streethaul.Engine;
using Xunit;

namespace Streethaul.Tests;

public class BusSwingTest
{
    /// <summary>
    /// Buses got stuck at lamps that stood beside the lane into which they had turned, and backed up again and again. After a slight bend,
    /// they even drove into one at full speed.
    /// </summary>
    /// <param name="beyond">Metres from the bend to the lamp.</param>
    [Theory]
    [InlineData(8, 90, 7)]
    [InlineData(14, 40, 10)]
    public void A_bus_still_swings_out_over_the_kerb_of_the_lane_into_which_it_has_turned(float radius, float degrees, float beyond)
    {
        const float besideLane = 2.4f; // metres
        Vector3[] turn = [.. Enumerable.Range(0, 7).Select(i => OnCircle(i * degrees / 6))];
        var ahead = Vector3.Transform(Vector3.UnitZ, Rotations.Yaw(degrees));
        Vector3[] lane = [turn[^1], turn[^1] + ahead * 50];
        var swing = new BusSwing([turn, lane]);

        Assert.True(swing.Reaches(Beside(beyond)));
        Assert.False(swing.Reaches(Beside(30)));
        Assert.False(new BusSwing([lane]).Reaches(Beside(beyond)));

        // The bus comes from the south and turns right.
        Vector3 OnCircle(float angle) =>
            new(radius - radius * MathF.Cos(float.DegreesToRadians(angle)), 0, radius * MathF.Sin(float.DegreesToRadians(angle)));

        Vector3 Beside(float metres) => lane[0] + ahead * metres - ahead.RightOnGround() * besideLane;
    }
}
