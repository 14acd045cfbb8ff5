/*
 * Clips lines to a box by walking along their segments in order. VisibleStretch gives the part of
 * a segment inside the box, At turns its ends into points, and Cut joins touching parts into runs.
 * A line that leaves the box and returns gives several runs.
 */
using NetTopologySuite.Geometries;

namespace Streethaul.Tools;

/// <summary>
/// Cuts off the parts of lines outside a tile. Unlike the geometry library's intersection, it keeps the direction of each line, which is
/// needed for one-way streets.
/// </summary>
static class LineCut
{
    public static IEnumerable<Coordinate[]> Cut(MapShape lines, Envelope box)
    {
        for (var i = 0; i < lines.NumGeometries; i++)
        {
            var line = lines.GetGeometryN(i).Coordinates;
            // With a box from 0 to 10, the line (-5,5), (5,5), (15,5) gives the run (0,5), (5,5),
            // (10,5).
            var run = new List<Coordinate>();
            for (var k = 1; k < line.Length; k++)
            {
                var a = line[k - 1];
                var b = line[k];
                var visible = VisibleStretch(a, b, box);
                var (from, to) = visible ?? default;
                // A segment that is outside or enters from outside can't continue the run, so the
                // run ends first.
                if ((visible == null || from > 0) && run.Count > 0)
                {
                    if (run.Count > 1)
                        yield return [.. run];
                    run.Clear();
                }
                if (visible == null)
                    continue;
                if (run.Count == 0)
                    run.Add(At(a, b, from));
                run.Add(At(a, b, to));
                // The segment leaves the box before its end, so the next point can't belong to
                // this run.
                if (to < 1)
                {
                    yield return [.. run];
                    run.Clear();
                }
            }
            if (run.Count > 1)
                yield return [.. run];
        }
    }

    /// <summary>
    /// Whole ends are returned unchanged, without rounding errors.
    /// </summary>
    static Coordinate At(Coordinate a, Coordinate b, double t) =>
        t == 0 ? a : t == 1 ? b : new(a.X + t * (b.X - a.X), a.Y + t * (b.Y - a.Y));

    /// <summary>Returns the part of the segment inside the box, as fractions of its length (Liang-Barsky algorithm).</summary>
    static (double From, double To)? VisibleStretch(Coordinate a, Coordinate b, Envelope box)
    {
        double from = 0, to = 1, dx = b.X - a.X, dy = b.Y - a.Y;
        return Side(-dx, a.X - box.MinX) && Side(dx, box.MaxX - a.X) && Side(-dy, a.Y - box.MinY) && Side(dy, box.MaxY - a.Y)
            ? (from, to)
            : null;

        bool Side(double outwards, double distance)
        {
            // A segment parallel to this side never crosses it, so it is either wholly within or
            // wholly outside. This also avoids dividing by zero.
            if (outwards == 0)
                return distance >= 0;
            var t = distance / outwards;
            // A negative value means that the segment comes in across this side, which can only
            // raise the start. Otherwise it goes out, which can only lower the end. If the two
            // pass each other, nothing is visible.
            if (outwards < 0)
            {
                if (t > to)
                    return false;
                from = Math.Max(from, t);
            }
            else
            {
                if (t < from)
                    return false;
                to = Math.Min(to, t);
            }
            return true;
        }
    }
}
