/*
 * Checks the geometry, rounding and random helpers against results that can be worked out by hand.
 * The shapes lie on the ground plane, with X and Z as its axes and Y as the height, and several
 * helpers return a zero vector when there is no hit. The random tests use fixed seeds, so a
 * failure can be repeated. They check frequencies within a tolerance and positions against the
 * bounds of a box.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Sim;
using Xunit;
using static Streethaul.Sim.VectorExtensions;

namespace Streethaul.Tests.Sim;

public class CityGeometryTest
{
    /// <summary>4 m wide and 2 m deep.</summary>
    static readonly Square box = new(new Line(new(10, 0, 10), new(14, 0, 10)), new Line(new(10, 0, 12), new(14, 0, 12)));

    /// <summary>
    /// The box reaches from 10 to 14 in X and from 10 to 12 in Z. The first line crosses its two
    /// stored lines, while the second runs parallel to them and only crosses the sides in between.
    /// </summary>
    static readonly Line across = new(new(12, 0, 5), new(12, 0, 20)), through = new(new(5, 0, 11), new(20, 0, 11));

    [Fact]
    public void Lines_meet_outlines_where_they_enter_them()
    {
        // The line also leaves the box at Z = 12, but the crossing nearer to its start counts.
        Assert.Equal(new Vector3(12, 0, 10), LineWithSquareIntersect(across, box, isFullCheck: false));
        // Without the full check only the stored lines are tested, so zero means that nothing was
        // hit.
        Assert.Equal(Vector3.Zero, LineWithSquareIntersect(through, box, isFullCheck: false));
        Assert.Equal(new Vector3(10, 0, 11), LineWithSquareIntersect(through, box, isFullCheck: true));
        Assert.Equal(new Vector3(10, 0, 11), LineWithSquareClosestPointIntersect(through, box));

        // Both of these are the same box. Of the first one, the two stored lines cross the other box; of the second one, only the sides
        // between them.
        Square slim = new(new Line(new(11, 0, 8), new(11, 0, 20)), new Line(new(13, 0, 8), new(13, 0, 20)));
        Assert.Equal(new Vector3(11, 0, 10), SquareWithSquareIntersect(slim, box));
        Square wide = new(new Line(new(11, 0, 8), new(13, 0, 8)), new Line(new(11, 0, 20), new(13, 0, 20)));
        Assert.Equal(Vector3.Zero, SquareWithSquareIntersect(wide, box));
        Assert.Equal(new Vector3(11, 0, 10), SquareWithSquareIntersect(wide, box, isFullCheck: true));
    }

    [Theory]
    [InlineData(3, 2)]
    [InlineData(5, 1)]
    [InlineData(6, 0)]
    public void A_line_crosses_a_circle_twice_touches_it_or_misses_it(float height, int times)
    {
        // The two points are only 2 m apart, yet the hits lie at X = 4 and -4, so the line counts
        // as endless. For height 3 they follow from the root of 25 - 9, and for height 5 the root
        // is 0, which leaves one point. The Y of 9 has no influence, and the results hold X and Z.
        Assert.Equal(times, BetweenLineAndCircle(Vector3.Zero, 5, new(-1, 9, height), new(1, 9, height), out var first, out var second));
        Assert.Equal(times switch { 2 => new(4, 3), 1 => new(0, 5), _ => Vector2.Zero }, first);
        Assert.Equal(times == 2 ? new(-4, 3) : Vector2.Zero, second);
    }

    [Fact]
    public void Endless_lines_meet_beyond_their_points_and_skew_ones_halfway()
    {
        // The first line has X equal to Z and the second stays at X = 8, so they meet at (8, 8).
        // The differing heights 5 and 1 are ignored, and the result has height 0.
        Assert.Equal(new Vector3(8, 0, 8), GetIntersectionPointCoordinates3DSpace(new(1, 5, 1), new(2, 5, 2), new(8, 1, 0), new(8, 1, 1)));
        Assert.Equal(new Vector2(8, 8), GetIntersectionPointCoordinates(new(1, 1), new(2, 2), new(8, 0), new(8, 1)));
        // The arguments are a point and a direction for each line. The lines come closest at (3,
        // 0, 0) and (3, 4, 0), so the result is false and the point is halfway, at height 2.
        Assert.False(LineLineIntersection(new(0, 0, 0), Vector3.UnitX, new(3, 4, 0), Vector3.UnitZ, out var between));
        Assert.Equal(new Vector3(3, 2, 0), between);
        Assert.True(LineLineIntersection(new(0, 0, 0), Vector3.UnitX, new(3, 0, 7), Vector3.UnitZ, out var meeting));
        Assert.Equal(new Vector3(3, 0, 0), meeting);
    }

    [Fact]
    public void A_positive_offset_from_a_line_lies_to_the_right()
    {
        // Looking along Z with Y up, the right-hand side is positive X.
        Assert.Equal(new Vector3(2, 0, 0), GetParallelPointAtSourceRelativeTargetLine(Vector3.Zero, new(0, 0, 9), 2));
        Assert.Equal(90, AngleOffAroundAxis(Vector3.UnitX, Vector3.UnitZ, Vector3.UnitY), 3);
        // This helper gives radians, whereas the one above gives degrees. Both count an angle to
        // the right as positive.
        Assert.Equal(MathF.PI / 2, VantrelMathematicsExtension.SignedAngle(Vector3.UnitX, Vector3.UnitZ), 4);
        Assert.Equal(-MathF.PI / 2, VantrelMathematicsExtension.SignedAngle(-Vector3.UnitX, Vector3.UnitZ), 4);
    }

    [Fact]
    public void A_projection_on_a_plane_only_removes_the_height_above_it() =>
        Assert.Equal(new Vector3(1, 0, 3), VantrelMathematicsExtension.ProjectOnPlane(new(1, 2, 3), Vector3.UnitY));

    [Fact]
    public void Positions_snap_to_a_grid_and_rotations_to_whole_angles()
    {
        var turned = Rotations.Euler(4, 50, 0).RoundAngle(15);
        // A quaternion and its negative describe the same rotation, so the absolute value of the
        // dot product is compared with 1.
        Assert.InRange(MathF.Abs(Quaternion.Dot(turned, Rotations.Euler(0, 45, 0))), 0.9999f, 1.0001f);
        // 340 / 50 is 6.8, which rounds to 7 steps or 350 degrees.
        turned = Rotations.Yaw(340).RoundAngle(50);
        Assert.InRange(MathF.Abs(Quaternion.Dot(turned, Rotations.Yaw(350))), 0.9999f, 1.0001f);

        var place = new Vector3(1, 1, 1);
        // The offset is rounded, not the sum: 2.6 and 7.4 both become 5, which gives 6 in X and Z.
        // Y is left out of the rounding and gets 1 + 2.6.
        MathUtilMethods.CustomRoundOffsetVectorValue(ref place, new(2.6f, 2.6f, 7.4f), 5, includeYAxis: false);
        Assert.Equal(new Vector3(6, 3.6f, 6), place);
        MathUtilMethods.CustomFloorVectorValue(ref place, 5);
        Assert.Equal(new Vector3(5, 0, 5), place);
        var half = 2.5f;
        // A half goes to the even neighbour, so 2.5 becomes 2 and not 3.
        MathUtilMethods.CustomRoundValue(ref half, 1);
        Assert.Equal(2, half);
        // A negative step must leave the value alone.
        MathUtilMethods.CustomRoundVectorValue(ref place, -1);
        Assert.Equal(new Vector3(5, 0, 5), place);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(30)]
    [InlineData(100)]
    public void Random_chances_have_the_given_probability(int percent)
    {
        using var host = new Host { Random = new SeededRandom(1), IsRepeatable = true };
        int whole = 0, parts = 0;
        for (var i = 0; i < 2000; i++)
        {
            if (RandomHelper.ChanceDropped(percent))
                whole++;
            // The overloads differ in scale: an int is a percentage and a float is a share from 0
            // to 1. Without the f, the division would yield an int and select the other overload.
            if (RandomHelper.ChanceDropped(percent / 100f))
                parts++;
            Assert.True(new Bounds(new(50, 1, 50), new(2, 4, 6)).Contains(RandomHelper.RandomPointInBox(new(50, 1, 50), new(2, 4, 6))));
        }
        // Of 2000 draws, 20 per percent are expected, so 30 percent means 600, give or take 80. At
        // 0 and 100 percent chance has no say and the count must be exact.
        var slack = percent is 0 or 100 ? 0 : 80;
        Assert.InRange(whole, 20 * percent - slack, 20 * percent + slack);
        Assert.InRange(parts, 20 * percent - slack, 20 * percent + slack);
    }

    [Fact]
    public void A_random_point_in_a_turned_box_depends_only_on_the_seed_and_lies_inside()
    {
        Vector3 center = new(50, 1, 50);
        var quarter = Rotations.Euler(0, 90, 0);
        for (var i = 0; i < 200; i++)
        {
            var draws = VantrelMathematicsExtension.GetRandomGen(i, i);
            // The quarter turn swaps the extents: the width of 10 now lies along Z and the height
            // of 2 along X. That allows 5 m and 1 m from the centre, plus a little for rounding.
            var point = VantrelMathematicsExtension.GetRandomPointInRectangle(draws, center, quarter, width: 10, height: 2);
            // Passing the same generator again must give the same point, so the first call may not
            // have advanced the caller's copy.
            Assert.Equal(point, VantrelMathematicsExtension.GetRandomPointInRectangle(draws, center, quarter, width: 10, height: 2));
            Assert.InRange(MathF.Abs(point.X - 50), 0, 1.001f);
            Assert.InRange(MathF.Abs(point.Z - 50), 0, 5.001f);
            var inBox = VantrelMathematicsExtension.RandomPointInBox(center, new(2, 4, 6), draws);
            Assert.True(new Bounds(center, new(2, 4, 6)).Contains(inBox));
        }
    }
}
