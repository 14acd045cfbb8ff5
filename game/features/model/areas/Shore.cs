using System.Numerics;

namespace Streethaul.Features;

/// <summary>Builds the strip of sand or earth where water meets land. There is none where a tile's border cuts through the water.</summary>
static class Shore
{
    // ---- the width of the visible strip, in metres ----

    const float AtSea = 32, Elsewhere = 5;

    /// <summary>A small pond has a narrower strip: the square root of its area times this.</summary>
    const float PerSizeOfPond = 0.03f;

    /// <summary>Builds a strip along the outline. The half of it that lies under the water's surface is hidden.</summary>
    public static PolygonMeshInfo CreateMesh(WaterPolygon water)
    {
        var width = water.objClass == "ocean" ? AtSea : MathF.Min(Elsewhere, PerSizeOfPond * MathF.Sqrt(MathF.Abs(water.area)));
        var corners = new List<Vector3>();
        foreach (var ring in (Vector3[][])[water.featureWorldPoints, .. water.GetHoleWorldPoints()])
        {
            var before = Vector3.Zero;
            for (var i = 0; i <= ring.Length; i++)
            {
                var from = ring[i % ring.Length];
                var to = ring[(i + 1) % ring.Length];
                if (from == to)
                    continue;
                var offset = IsAtTileBorder(water, (from + to) / 2) ? Vector3.Zero : (to - from).Normalized().RightOnGround() * width;
                if (offset != Vector3.Zero)
                    AddEdge(corners, from - water.featureCenter, to - water.featureCenter, offset, before);
                before = offset;
            }
        }
        return new()
        {
            success = corners.Count > 0,
            centroid = water.featureCenter,
            vertices = [.. corners],
            triangles = [.. Enumerable.Range(0, corners.Count)],
            normals = [.. corners.Select(static _ => Vector3.UnitY)],
            vertexColors = [.. corners.Select(static _ => Color.White)],
        };
    }

    /// <summary>Adds the strip along one edge, and a triangle that closes the gap to the edge before it.</summary>
    static void AddEdge(List<Vector3> corners, Vector3 from, Vector3 to, Vector3 offset, Vector3 before)
    {
        corners.AddRange(from - offset, to - offset, to + offset, from - offset, to + offset, from + offset);
        var turn = Vector3.Cross(before, offset).Y;
        if (turn > 0)
            corners.AddRange(from, from - before, from - offset);
        if (turn < 0)
            corners.AddRange(from, from + offset, from + before);
    }

    /// <summary>
    /// Adds the corners that were cut off the water's surface. The banks follow the uncut outline, so without this one would see through a
    /// gap between the surface and the bank.
    /// </summary>
    public static void RestoreCutCorners(PolygonMeshInfo surface, Bevel bevel)
    {
        var corners = new List<Vector2>();
        for (var i = 0; i < bevel.pointRetractions.Length; i++)
        {
            var before = bevel.getPointBefore(i);
            var corner = bevel.polygon.points[i];
            var after = bevel.getPointAfter(i);
            if (Vector3.Cross(OnGround(corner - before), OnGround(after - before)).Y > 0)
                corners.AddRange(before, corner, after);
        }
        surface.triangles = [.. surface.triangles!, .. Enumerable.Range(surface.vertices!.Length, corners.Count)];
        surface.vertices = [.. surface.vertices, .. corners.Select(OnGround)];
        surface.normals = [.. surface.normals!, .. Enumerable.Repeat(Vector3.UnitY, corners.Count)];
        surface.vertexColors = [.. surface.vertexColors!, .. Enumerable.Repeat(Color.Black, corners.Count)];
        surface.uvs = [.. surface.uvs!, .. corners];

        static Vector3 OnGround(Vector2 point) => new(point.X, 0, point.Y);
    }

    /// <summary>
    /// Removes the pale colour of shallow water along the tile's border. Otherwise each border would be visible as a line across the sea.
    /// </summary>
    public static void RemoveShallowsAtTileBorder(WaterPolygon water, float bandWidth)
    {
        if (water.polygonMeshInfo is not { vertices: { } vertices, vertexColors: { } colors })
            return;
        for (var i = 0; i < vertices.Length; i++)
            if (IsAtTileBorder(water, water.featureCenter + vertices[i], bandWidth))
                colors[i] = Color.White;
    }

    static bool IsAtTileBorder(WaterPolygon water, Vector3 point, float within = 1)
    {
        var fromCenter = Vector3.Abs(point - water.tileCenter);
        return MathF.Max(fromCenter.X, fromCenter.Z) > MappingConstants.HalfTileSize - within;
    }
}
