using Streethaul.Splines;

namespace Streethaul.Content.Samples;

/// <summary>Creates smooth splines, and places objects along them.</summary>
static class SplineBuilder
{
    /// <summary>
    /// Creates a spline through points. At each point, its direction is that of the line from the previous point to the next one.
    /// </summary>
    public static Spline Through(Scene scene, string name, ReadOnlySpan<Vector3> points, bool isRing = false)
    {
        var spline = scene.Create(name).Add<Spline>();
        for (var i = 0; i < points.Length; i++)
        {
            var (before, after) = isRing
                ? (points[(i + points.Length - 1) % points.Length], points[(i + 1) % points.Length])
                : (points[Math.Max(i - 1, 0)], points[Math.Min(i + 1, points.Length - 1)]);
            var isEnd = !isRing && (i == 0 || i == points.Length - 1);
            var reach = (after - before).Length() / (isEnd ? 3 : 6);
            var along = (after - before).Normalized() * reach;
            spline.CreateStaticSegment(points[i], points[i] + along, points[i] - along, Space.World);
        }
        if (isRing)
            spline.SetLoop(enable: true, modifySegments: true);
        spline.RebuildCache();
        return spline;
    }

    /// <summary>Creates a spline of straight lines and arcs. Each of its points has a direction.</summary>
    public static Spline WithBends(Scene scene, string name, ReadOnlySpan<(Vector3 Place, Vector3 Along)> knots, bool isRing = false)
    {
        var spline = scene.Create(name).Add<Spline>();
        for (var i = 0; i < knots.Length; i++)
        {
            var (place, along) = knots[i];
            var before = knots[(i + knots.Length - 1) % knots.Length];
            var after = knots[(i + 1) % knots.Length];
            spline.CreateStaticSegment(place, place + along * Reach(knots[i], after), place - along * Reach(before, knots[i]), Space.World);
        }
        if (isRing)
            spline.SetLoop(enable: true, modifySegments: true);
        spline.RebuildCache();
        return spline;
    }

    /// <summary>Returns the length of the handles for an arc. On a straight line, it is a third of the distance.</summary>
    static float Reach((Vector3 Place, Vector3 Along) from, (Vector3 Place, Vector3 Along) to)
    {
        var turn = MathF.Acos(Math.Clamp(Vector3.Dot(from.Along, to.Along), -1, 1));
        var share = turn < 0.01f ? 1 / 3f : 4 / 3f * MathF.Tan(turn / 4) / (2 * MathF.Sin(turn / 2));
        return Vector3.Distance(from.Place, to.Place) * share;
    }

    /// <summary>Fills the spline with copies of a piece, which are stretched a little and bent along it.</summary>
    public static Population Lay(this Spline spline, Template piece, float height = 0)
    {
        var pieces = new Population(spline.Object.Scene, piece, deform: true)
        {
            FillMode = PopulationFillMode.SCALE_TO_FIT,
            YOffset = height
        };
        spline.AddPopulation(pieces);
        return pieces;
    }

    /// <summary>Creates an invisible marker that faces a point.</summary>
    public static Transform Marker(Scene scene, string name, Vector3 place, Vector3 lookAt)
    {
        var marker = scene.Create(name).Transform;
        marker.Place(place, Rotations.Look(lookAt - place));
        return marker;
    }

    public static Template Shown(string name, Mesh mesh, PropertyBlock? paint = null) => new(name, o =>
        o.Add<MeshRenderer>(r =>
        {
            r.Mesh = mesh;
            r.Material = CityMaterials.Plain;
            r.Properties = paint;
        }));
}
