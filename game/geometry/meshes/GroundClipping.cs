/*
 * Cuts holes out of a ring on the ground with Clipper, and leaves a small gap around them. The
 * holes are merged, widened by Gap and then subtracted from the ring. Heights are lost: the
 * resulting rings lie at 0.
 */
using System.Numerics;
using Clipper2Lib;

namespace Streethaul.Geometry;

static class GroundClipping
{
    const double Gap = 0.05f, MitreLimit = 2;
    const int Decimals = 2;

    public static List<Vector3[]> Clip(Vector3[] ring, Vector3[][] holes)
    {
        var covered = Clipper.Union(new PathsD(holes.Select(PathOf)), new PathsD(), FillRule.NonZero, Decimals);
        covered = Clipper.InflatePaths(covered, Gap, JoinType.Miter, EndType.Polygon, MitreLimit, Decimals);
        // There may be several rings, or none if the holes cover everything.
        return PathsToRings(Clipper.Difference(new PathsD { PathOf(ring) }, covered, FillRule.NonZero, Decimals));
    }

    static PathD PathOf(Vector3[] ring) => Clipper.MakePath(Helpers.FlattenVector3Array(ring));

    static List<Vector3[]> PathsToRings(PathsD paths) => [.. paths.Select(path => PathToVector3Array(path, 0))];

    static Vector3[] PathToVector3Array(PathD path, float y) => [.. path.Select(p => new Vector3((float)p.x, y, (float)p.y))];
}
