using System.Numerics;

namespace Streethaul.Features;

/// <summary>Where water meets land. Where it is only cut off by its tile's border, there is no shore.</summary>
static class Shore
{
    /// <summary>Metres of sand; a pond's is a share of its size.</summary>
    const float Beach = 32, Bank = 5, BankPerSize = 0.03f;

    /// <summary>A strip along the outline, and as wide under the water, which hides that half.</summary>
    public static PolygonMeshInfo Around(WaterPolygon water)
    {
        var width = water.objClass == "ocean" ? Beach : MathF.Min(Bank, BankPerSize * MathF.Sqrt(MathF.Abs(water.area)));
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
                var aside = IsAtTileBorder(water, (from + to) / 2) ? Vector3.Zero : (to - from).Normalized().RightOnGround() * width;
                if (aside != Vector3.Zero)
                    AddStretch(corners, from - water.featureCenter, to - water.featureCenter, aside, before);
                before = aside;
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

    /// <summary>With the wedge that the bend before it leaves open.</summary>
    static void AddStretch(List<Vector3> corners, Vector3 from, Vector3 to, Vector3 aside, Vector3 before)
    {
        corners.AddRange(from - aside, to - aside, to + aside, from - aside, to + aside, from + aside);
        var turn = Vector3.Cross(before, aside).Y;
        if (turn > 0)
            corners.AddRange(from, from - before, from - aside);
        if (turn < 0)
            corners.AddRange(from, from + aside, from + before);
    }

    /// <summary>The banks follow the whole outline: where the surface lacks a corner, ground would hang in the air before them.</summary>
    public static void FillCutCorners(PolygonMeshInfo surface, Bevel bevel)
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

    /// <summary>The pale band of shallow water would draw every tile's border across the sea.</summary>
    public static void DeepenAtTileBorder(WaterPolygon water, float bandWidth)
    {
        if (water.polygonMeshInfo is not { vertices: { } vertices, vertexColors: { } colors })
            return;
        for (var i = 0; i < vertices.Length; i++)
            if (IsAtTileBorder(water, water.featureCenter + vertices[i], bandWidth))
                colors[i] = Color.White;
    }

    static bool IsAtTileBorder(WaterPolygon water, Vector3 point, float within = 1) =>
        Vector3.Abs(point - water.tileCenter) is var away && MathF.Max(away.X, away.Z) > MappingConstants.HalfTileSize - within;
}
