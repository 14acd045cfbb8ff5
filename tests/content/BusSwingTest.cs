using System.Numerics;
using Streethaul.Content;
using Xunit;

namespace Streethaul.Tests;

public class BusSwingTest
{
    /// <summary>Buses got stuck at lamps that stood beside the lane into which they had turned, and backed up again and again.</summary>
    [Fact]
    public void A_bus_still_swings_out_over_the_kerb_of_the_lane_into_which_it_has_turned()
    {
        const float radius = 8, besideLane = 2.4f; // metres
        Vector3[] turn = [.. Enumerable.Range(0, 7).Select(static i => OnCircle(i * MathF.PI / 12))];
        Vector3[] lane = [turn[^1], turn[^1] + Vector3.UnitX * 50];
        var swing = new BusSwing([turn, lane]);

        Assert.True(swing.Reaches(lane[0] + new Vector3(7, 0, besideLane)));
        Assert.False(swing.Reaches(lane[0] + new Vector3(30, 0, besideLane)));
        Assert.False(new BusSwing([lane]).Reaches(lane[0] + new Vector3(7, 0, besideLane)));

        // The bus comes from the south and turns east.
        static Vector3 OnCircle(float angle) => new(radius - radius * MathF.Cos(angle), 0, radius * MathF.Sin(angle));
    }
}
