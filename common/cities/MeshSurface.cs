/*
 * Measures how faithfully the meshing code covers a city outline. Of builds two meshes from the
 * same ring, a flat one and one with cut corners, as a building or as a bordered surface depending
 * on the layer. ErrorOf then compares the ground that each covers with the area of its own
 * polygon.
 */
using System.Numerics;
using Streethaul.Geometry;

namespace Streethaul.Common;

/// <summary>The number of triangles in both meshes of an outline, and the larger relative error of their areas.</summary>
public readonly record struct MeshSurface(int Triangles, float Error)
{
    const float BorderWidth = 3;

    public static MeshSurface Of(CityOutline outline)
    {
        Vector3[] ring = [.. outline.Ring.Select(p => new Vector3(p.X, 0, p.Y))];
        var polygon = new FlatPolygon(outline.Ring, []);
        var area = polygon.calculateArea();
        polygon.calculateAccumulatedLengths();
        var isBuilding = outline.Layer == "building";
        var (share, low, high) = isBuilding ? (0.02f, 0.1f, 0.25f) : (0.1f, 0.5f, 5);
        // The cut is a share of the mean edge length, within limits. With a length of 40 and 4
        // corners, a building gets 40 * 0.02 / 4 = 0.2 and other outlines get 1.
        var cut = Math.Clamp(polygon.componentLengths[0] * share / ring.Length, low, high);
        var bevel = new Bevel(polygon, polygon.componentsToPoints([cut]));
        var cutPolygon = bevel.finalize();

        var flat = Meshing.CalculatePolygonFlatMeshing(ring, default);
        var mesh = isBuilding
            ? Meshing.CalculateBuildingMeshingWithHoles(polygon, default, 3, 0, bevel, cutPolygon)
            : Meshing.CalculatePolygonFlatIntrudedWithHolesMeshing(
                new StraightSkeleton(cutPolygon, BorderWidth),
                default,
                default,
                0,
                default,
                false);
        // Cutting corners removes area, so the second mesh is measured against the cut polygon.
        return new MeshSurface(
            (flat.triangles?.Length + mesh.triangles?.Length ?? 0) / 3,
            MathF.Max(ErrorOf(flat, area), ErrorOf(mesh, cutPolygon.calculateArea())));
    }

    /// <summary>Returns the relative error of the area that a mesh covers. Walls are vertical, so they cover none.</summary>
    static float ErrorOf(PolygonMeshInfo mesh, float area)
    {
        // A failed mesh counts as wholly wrong, an error of 100 percent.
        if (!mesh.success)
            return 1;
        var covered = 0.0;
        for (var i = 0; i < mesh.triangles!.Length; i += 3)
        {
            var a = mesh.vertices![mesh.triangles[i]];
            var b = mesh.vertices[mesh.triangles[i + 1]];
            var c = mesh.vertices[mesh.triangles[i + 2]];
            // Half the cross product is the triangle's area on the ground. Absolute values keep
            // overlapping or flipped triangles from cancelling out.
            covered += Math.Abs(GeneralGeometry.flatCross(b - a, c - a)) / 2;
        }
        return area > 0 ? (float)Math.Abs(covered - area) / area : 0;
    }
}
