/*
 * Checks both BoundaryFilter methods on squares whose corner order makes s[2] - s[0] the diagonal.
 */
using System.Numerics;
using Streethaul.Visual;
using Xunit;

namespace Streethaul.Tests.Visual;

public class BoundaryFilterTest
{
    static Vector2[] Square(float x, float size) => [new(x, 0), new(x + size, 0), new(x + size, size), new(x, size)];

    [Fact]
    public void Of_overlapping_things_the_largest_are_kept()
    {
        List<Vector2[]> all = [Square(0, 1), Square(10, 10), Square(12, 3), Square(19, 5), Square(30, 2), Square(30, 2)];
        // Ranked by squared diagonal, 200 for side 10 and 8 for side 2, the result runs from the
        // largest down and holds one of the two equal squares.
        var kept = BoundaryFilter.FilterObjectsWithBoundaryIntersection(all, s => (s[2] - s[0]).LengthSquared(), s => s);
        Assert.Equal([all[1], all[4], all[0]], kept);
    }

    [Fact]
    public void Things_on_a_road_are_removed()
    {
        List<Vector2[]> all = [Square(0, 1), Square(10, 10), Square(30, 2)];
        var kept = BoundaryFilter.FilterObjectsByBoundaryAndLinesIntersection(all, s => s, [[new(15, -5), new(15, 5), new(25, 5)]]);
        Assert.Equal([all[0], all[2]], kept);
    }
}
