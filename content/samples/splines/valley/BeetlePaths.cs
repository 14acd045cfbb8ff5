/*
 * Builds a main path and two side paths, lays footpath pieces along them and starts beetles on the
 * main one. The side paths leave the main path at its fork and return to it at the meeting point,
 * so there are three ways between the two. The caller gets only the main path; the side paths are
 * reached through its links.
 */
using Streethaul.Splines;
using Streethaul.Splines.Examples;

namespace Streethaul.Content.Samples;

/// <summary>Paths that branch and join again. At each fork, beetles choose one at random.</summary>
static class BeetlePaths
{
    /// <returns>The path on which they start.</returns>
    public static Spline Add(Scene scene, Vector3 middle)
    {
        Vector3 fork = middle + new Vector3(-10, 0, -8), meeting = middle + new Vector3(8, 0, 8);
        var main = SplineBuilder.Through(
            scene,
            "Path",
            [middle + new Vector3(-26, 0, -16), fork, meeting, middle + new Vector3(14, 0, 28)]);
        var right = SplineBuilder.Through(scene, "Path", [fork, middle + new Vector3(10, 0, -14), meeting]);
        var left = SplineBuilder.Through(scene, "Path", [fork, middle + new Vector3(-12, 0, 12), meeting]);
        foreach (var path in (ReadOnlySpan<Spline>)[right, left])
        {
            // Segments are numbered like the points given to Through, so segment 1 of the main
            // path is the fork and segment 2 the meeting point. A link joins two segments at the
            // same place: here the start of a side path, below its end.
            main.GetSegmentAtIndex(1).AddSegmentLink(path.GetSegmentAtIndex(0));
            main.GetSegmentAtIndex(2).AddSegmentLink(path.GetSegmentAtIndex(2));
            // At its end, a path leads only into the main path.
            path.GetSegmentAtIndex(2).ignoreLink = true;
        }
        foreach (var path in (ReadOnlySpan<Spline>)[main, right, left])
            path.Lay(SplineBuilder.Shown("FootPath", ValleyModels.FootPath));
        AddBeetles(scene, main);
        return main;
    }

    static void AddBeetles(Scene scene, Spline main)
    {
        var paints = Array.ConvertAll(["d8323a", "e8b23a", "2f7fc1"], hex =>
        {
            var paint = new PropertyBlock();
            paint.SetColor("_Color", Color.Hex(hex));
            return paint;
        });
        var made = 0;
        var beetle = new Template("Beetle", o =>
            o.Add<MeshRenderer>(r =>
            {
                r.Mesh = ValleyModels.Beetle;
                r.Material = CityMaterials.Plain;
                // The counter is shared by the beetles made from this template, including the
                // first one, so colours 0, 1 and 2 are used in turn and the fourth beetle has
                // colour 0 again.
                r.Properties = paints[made++ % paints.Length];
            }));
        var first = scene.Create(beetle);
        main.CreateFollower(first, new(0, 0.06f, 0), Quaternion.Identity);
        scene.Create("Beetles").Add<LinkCrossing>(l =>
        {
            l.startSpline = main;
            l.go = first;
            l.template = beetle;
            l.amount = 14;
            l.speed = 3;
        });
    }
}
