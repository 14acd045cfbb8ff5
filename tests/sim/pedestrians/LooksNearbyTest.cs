/*
 * Checks that LooksNearby gives twelve people in a row different looks, and repeats the look of
 * the farthest one when none is left.
 */
using System.Numerics;
using Streethaul.Sim;
using Streethaul.Sim.Pedestrians;
using Xunit;

namespace Streethaul.Tests.Sim;

public class LooksNearbyTest
{
    [Fact]
    public void People_who_meet_look_different_and_if_all_looks_are_taken_the_farthest_twin_is_chosen()
    {
        const int count = 12;
        var looks = new LooksNearby();
        looks.Begin(count, distance: 80);
        int Choose(float x, int seed) => looks.Choose(new Vector3(x, 0, 0), XorShift.FromIndex((uint)seed));
        int[] worn = [.. Enumerable.Range(0, count).Select(i => Choose(x: 3 * i, seed: i))];
        Assert.Equal(count, worn.Distinct().Count());
        // The wearers stand at 0 to 33, all within 80. From 50, the farthest is at 0; from -10, at
        // 33.
        Assert.Equal(worn[0], Choose(x: 50, seed: 1));
        Assert.Equal(worn[^1], Choose(x: -10, seed: 1));
    }
}
