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
                var (from, to) = (ring[i % ring.Length], ring[(i + 1) % ring.Length]);
                if (from == to) continue;
                var aside = IsAtTileBorder(water, (from + to) / 2) ? Vector3.Zero : (to - from).Normalized().RightOnGround() * width;
                if (aside != Vector3.Zero) AddStretch(corners, from - water.featureCenter, to - water.featureCenter, aside, before);
                before = aside;
            }
        }
        return new()
        {
            success = corners.Count > 0, centroid = water.featureCenter, vertices = [.. corners], triangles = [.. Enumerable.Range(0, corners.Count)],
            normals = [.. corners.Select(static _ => Vector3.UnitY)], vertexColors = [.. corners.Select(static _ => Color.White)],
        };
    }

    /// <summary>With the wedge that the bend before it leaves open.</summary>
    static void AddStretch(List<Vector3> corners, Vector3 from, Vector3 to, Vector3 aside, Vector3 before)
    {
        corners.AddRange(from - aside, to - aside, to + aside, from - aside, to + aside, from + aside);
        var turn = Vector3.Cross(before, aside).Y;
        if (turn > 0) corners.AddRange(from, from - before, from - aside);
        if (turn < 0) corners.AddRange(from, from + aside, from + before);
    }

    /// <summary>The pale band of shallow water would draw every tile's border across the sea.</summary>
    public static void DeepenAtTileBorder(WaterPolygon water)
    {
        if (water.polygonMeshInfo is not { vertices: { } vertices, vertexColors: { } colors }) return;
        for (var i = 0; i < vertices.Length; i++)
            if (IsAtTileBorder(water, water.featureCenter + vertices[i])) colors[i] = Color.White;
    }

    static bool IsAtTileBorder(WaterPolygon water, Vector3 point) =>
        Vector3.Abs(point - water.tileCenter) is var away && MathF.Max(away.X, away.Z) > MappingConstants.HalfTileSize - 1;
}
