/*
 * Checks planar helpers: the point-in-polygon test, the grouping of holes with outlines, and the
 * sort key of directions. The cases are independent and share no state.
 */
using System.Numerics;
using Streethaul.Geometry;
using Xunit;

namespace Streethaul.Tests.Geometry;

public class GeneralGeometryTest
{
    public static TheoryData<Vector2[], float, float, bool> Places => new()
    {
        { Shapes.Square, 0, 0, true }, { Shapes.Square, 2, 0, false }, { Shapes.Square, 0, 2, false }, { Shapes.Square, 2, 2, false },
        { Shapes.ThickSide, 0, 0, true }, { Shapes.TopNotch, 0.5f, 0, true }, { Shapes.BottomNotch, 0.5f, 0, true },
    };

    /// <summary>
    /// A corner belongs to two sides. Counting it for both would turn an inside point into an
    /// outside one.
    /// </summary>
    [Theory, MemberData(nameof(Places))]
    public void A_ray_through_a_corner_is_counted_once(Vector2[] ring, float x, float y, bool inside) =>
        Assert.Equal(inside, GeneralGeometry.inPolygon(new Vector2(x, y), ring));

    [Fact]
    public void Each_hole_is_assigned_to_the_outline_that_contains_it()
    {
        // Outlines run clockwise and holes the other way, with the first point repeated. The lost
        // hole lies around y = 90, outside both outlines, and must be dropped.
        Vector2[] a = [new(-10, 10), new(10, 10), new(10, -10), new(-10, -10), new(-10, 10)];
        Vector2[] b = [.. a.Select(p => p + new Vector2(50, 0))];
        Vector2[] hole = [new(1, 1), new(-1, 1), new(-1, -1), new(1, -1), new(1, 1)];
        Vector2[] secondHole = [.. hole.Select(p => p + new Vector2(5, 5))], lost = [.. hole.Select(p => p + new Vector2(0, 90))];
        Assert.Equal([[a, hole, secondHole], [b]], GeneralGeometry.collectHoles([a, hole, b, secondHole, lost]));
    }

    [Fact]
    public void Directions_are_sorted_by_angle()
    {
        float[] degrees = [-180, -135, -90, -30, 0, 45, 90, 179];
        // The sine of -MathF.PI is slightly above zero, which would place -180 degrees just below
        // +180, so the exact vector is used.
        var keys = degrees.Select(d => GeneralGeometry.getAngleOrder(d == -180 ? new(-1, 0) : d == 0 ? new(1, 0)
            : new Vector2(MathF.Cos(d * MathF.PI / 180), MathF.Sin(d * MathF.PI / 180)))).ToArray();
        Assert.Equal(keys.Order(), keys);
    }
}
