using Streethaul.Splines;

namespace Streethaul.Content;

/// <summary>Smooth splines through points, and what is laid along them.</summary>
static class Courses
{
    /// <summary>Its handles point along the line from the point before to the point after.</summary>
    public static Spline Through(Scene scene, string name, ReadOnlySpan<Vector3> points, bool isRing = false)
    {
        var spline = scene.Create(name).Add<Spline>();
        for (var i = 0; i < points.Length; i++)
        {
            var (before, after) = isRing
                ? (points[(i + points.Length - 1) % points.Length], points[(i + 1) % points.Length])
                : (points[Math.Max(i - 1, 0)], points[Math.Min(i + 1, points.Length - 1)]);
            var reach = (after - before).Length() / (isRing || (i > 0 && i < points.Length - 1) ? 6 : 3);
            var along = (after - before).Normalized() * reach;
            spline.CreateStaticSegment(points[i], points[i] + along, points[i] - along, Space.World);
        }
        if (isRing) spline.SetLoop(enable: true, modifySegments: true);
        spline.RebuildCache();
        return spline;
    }

    /// <summary>Copies of a piece, stretched a little so that they fill the spline, and bent along it.</summary>
    public static Population Lay(this Spline spline, Template piece, float height = 0)
    {
        var pieces = new Population(spline.Object.Scene, piece, deform: true) { FillMode = PopulationFillMode.SCALE_TO_FIT, YOffset = height };
        spline.AddPopulation(pieces);
        return pieces;
    }

    /// <summary>A marker without a body, which looks at something.</summary>
    public static Transform Marker(Scene scene, string name, Vector3 place, Vector3 lookAt)
    {
        var marker = scene.Create(name).Transform;
        marker.Place(place, Rotations.Look(lookAt - place));
        return marker;
    }

    public static Template Shown(string name, Mesh mesh, PropertyBlock? paint = null) => new(name, o =>
        o.Add<MeshRenderer>(r => (r.Mesh, r.Material, r.Properties) = (mesh, CityMaterials.Plain, paint)));
}
