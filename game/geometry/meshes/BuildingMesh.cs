/*
 * Turns a footprint, which may have several rings, into wall and roof arrays through a
 * WallBuilder. WithRoof triangulates the bevelled outline and then adds the walls ring by ring,
 * with an extra face at each cut corner; WallsOnly omits the roof and uses the uncut points. The
 * builder's arrays have a fixed size, so both methods count vertices and indices before they add
 * anything. If the footprint is null or has fewer than three points, success stays false.
 */
using System.Numerics;
using Streethaul.Geometry.Skeleton;

namespace Streethaul.Geometry;

/// <summary>Creates the mesh of a building from its footprint.</summary>
static class BuildingMesh
{
    /// <summary>
    /// The polygon's lengths and edge directions are read but not computed here, so they must be
    /// filled in before the call.
    /// </summary>
    public static PolygonMeshInfo WithRoof(FlatPolygon? polygon, Vector3 centroid, float renderHeight, float minRenderHeight,
        Bevel bevel, FlatPolygon beveledPolygon)
    {
        var info = new PolygonMeshInfo { centroid = centroid, renderHeight = renderHeight };
        if (polygon is not { points.Length: > 2 })
            return info;
        var (roofPoints, roof) = RoofOver(beveledPolygon);
        var points = polygon.points.Length;
        var cuts = bevel.pointRetractions.Count(r => r > 0);
        var closedCorners = polygon.componentStart.Count(start => bevel.pointRetractions[start] > 0);
        // Each edge has two pairs of its own, because normals differ between walls. A ring whose
        // first corner is cut needs one more pair to close. So a square with four cut corners
        // takes 4 * 4 + 2 = 18 wall vertices and 6 * (4 + 4) = 48 wall indices.
        var walls = new WallBuilder(roofPoints.Length + 4 * points + 2 * closedCorners, roof.Length + 6 * (points + cuts),
            minRenderHeight, renderHeight);
        // The roof must come first: AddRoof copies its indices to the start of the array, and they
        // count from vertex 0.
        walls.AddRoof(roofPoints, roof);
        for (var component = 0; component < polygon.componentStart.Length; component++)
            AddCutRing(walls, polygon, bevel, component);
        walls.WriteTo(info);
        return info;
    }

    /// <summary>
    /// Triangulates the roof. Because of rounding in the map, some outlines cross themselves and can't be triangulated. Moving such an
    /// outline inwards by a centimetre divides it into parts that don't.
    /// </summary>
    static (Vector2[] Points, int[] Triangles) RoofOver(FlatPolygon outline)
    {
        const float centimetre = 0.01f;
        if (outline.triangulate() is { Length: > 0 } triangles)
            return (outline.points, triangles);
        outline.calculateArea();
        var parts = ClippedInset.RingsOf(outline, centimetre);
        // Without roof triangles, the building still gets its walls.
        if (parts.Count == 0)
            return (outline.points, []);
        var intact = new FlatPolygon(parts[0], [.. parts.Skip(1)]);
        // The new points are returned too, as the indices refer to them and not to the old
        // outline.
        return (intact.points, intact.triangulate());
    }

    /// <summary>
    /// Adds the walls of one ring. Texture coordinates follow the outline before its corners were cut, so a cut corner has no width in the
    /// texture.
    /// </summary>
    static void AddCutRing(WallBuilder walls, FlatPolygon polygon, Bevel bevel, int component)
    {
        var first = polygon.componentStart[component];
        var point = first;
        for (var i = polygon.componentCount[component]; i > 0; i--, point = polygon.nextPoint[point])
        {
            var edge = polygon.nextEdge[point];
            var direction = polygon.edgeDirections[edge];
            var walked = polygon.accumulatedLengths[point];
            var length = polygon.lengths[edge];
            walls.AddPair(bevel.getPointAfter(point), direction, walked, new Vector2(0, length));
            // Joins the last pair of the previous edge to the first pair of this one. At the
            // ring's first point there is no previous pair yet, so that corner is closed after the
            // loop.
            if (point != first && bevel.pointRetractions[point] > 0)
                walls.AddFace();
            walls.AddPair(bevel.getPointBefore(polygon.nextPoint[point]), direction, walked + length, new Vector2(length));
            walls.AddFace();
        }
        if (bevel.pointRetractions[first] <= 0)
            return;
        var firstEdge = polygon.nextEdge[first];
        // Repeats the ring's first pair, but with the full length of the ring as its distance.
        // Otherwise the texture would run backwards through the whole ring within this corner.
        walls.AddPair(bevel.getPointAfter(first), polygon.edgeDirections[firstEdge], polygon.componentLengths[component],
            new Vector2(0, polygon.lengths[firstEdge]));
        walls.AddFace();
    }

    public static PolygonMeshInfo WallsOnly(FlatPolygon? polygon, Vector3 centroid, float renderHeight)
    {
        var info = new PolygonMeshInfo { centroid = centroid, renderHeight = renderHeight };
        if (polygon is not { points.Length: > 2 })
            return info;
        polygon.calculateEdgeDirections();
        polygon.calculateAccumulatedLengths();
        // Each edge is one face with four vertices and six indices. The walls start at height 0.
        var walls = new WallBuilder(4 * polygon.points.Length, 6 * polygon.points.Length, 0, renderHeight);
        for (var component = 0; component < polygon.componentStart.Length; component++)
        {
            var point = polygon.componentStart[component];
            for (var i = polygon.componentCount[component]; i > 0; i--, point = polygon.nextPoint[point])
            {
                var edge = polygon.nextEdge[point];
                var direction = polygon.edgeDirections[edge];
                var walked = polygon.accumulatedLengths[point];
                var length = polygon.lengths[edge];
                walls.AddPair(polygon.points[point], direction, walked, new Vector2(0, length));
                walls.AddPair(polygon.points[polygon.nextPoint[point]], direction, walked + length, new Vector2(length));
                walls.AddFace();
            }
        }
        walls.WriteTo(info);
        return info;
    }
}
