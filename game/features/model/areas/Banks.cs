using System.Numerics;

namespace Streethaul.Features;

/// <summary>
/// Builds the slopes from the level ground down to the water: stone walls along large rivers, sand along all other water.
/// </summary>
public static class Banks
{
    /// <summary>Height of the ground above the surface of a river with walls, in metres.</summary>
    public const float WallHeight = 3.6f;

    const float BeachHeight = 0.7f; // the same height for all other water, in metres
    const float UnderWater = 0.3f; // how far the slopes continue below the water's surface, in metres

    /// <summary>
    /// Area in square metres from which a river gets walls. A smaller one is a ditch, or a piece that was cut off by the tile's border.
    /// </summary>
    const float SmallestWalled = 1500;

    /// <summary>
    /// A line along the bank: its distance from the shore towards the water, its height, and the colour of the slope from this line down to
    /// the next one.
    /// </summary>
    readonly record struct BankLine(float Out, float Y, Color Color);

    static readonly Color stone = Color.Hex("cfc6b2"), sand = Color.Hex("dcc996");

    static readonly BankLine[]
        wall =
        [
            new(0, 0, stone), new(0.05f, -0.4f, stone * 0.82f),
            new(1.6f, -2.7f, Color.Hex("6f7a62")), new(2.5f, -WallHeight - UnderWater, default)
        ],
        beach = [new(0, 0, sand), new(1.2f, -0.4f, sand * 0.8f), new(3, -BeachHeight - UnderWater, default)];

    internal static bool IsWalled(WaterPolygon water) => water.objClass == "river" && MathF.Abs(water.area) > SmallestWalled;

    /// <summary>
    /// Stores how far the water's surface lies below the ground, as a share of <see cref="WallHeight"/>. The shader reads it from the green
    /// channel of the vertex colours.
    /// </summary>
    internal static void StoreWaterDepth(WaterPolygon water)
    {
        if (water.polygonMeshInfo is not { vertices: { } vertices } surface)
            return;
        var colors = surface.vertexColors ??= [.. vertices.Select(static _ => Color.White)];
        var share = IsWalled(water) ? 1 : BeachHeight / WallHeight;
        for (var i = 0; i < colors.Length; i++)
            colors[i] = colors[i] with { G = share };
    }

    /// <param name="edges">The edges of the outline in order, with the water on the right of each.</param>
    internal static PolygonMeshInfo CreateMesh(WaterPolygon water, List<(Vector3 From, Vector3 To)> edges)
    {
        var corners = new List<Vector3>();
        var normals = new List<Vector3>();
        var colors = new List<Color>();
        var courses = IsWalled(water) ? wall : beach;
        var outwardAtEnd = new Dictionary<Vector3, Vector3>();
        foreach (var (from, to) in edges)
            outwardAtEnd[to] = Outward(from, to);
        foreach (var (from, to) in edges)
        {
            var outward = Outward(from, to);
            AddSlope(from, outward, to, outward);
            // At a corner of land that points into the water, the slopes of both edges leave a gap, which this slope fills.
            if (outwardAtEnd.TryGetValue(from, out var before) && Vector3.Cross(before, outward).Y < 0)
                AddSlope(from, before, from, outward);
        }
        return new()
        {
            success = corners.Count > 0,
            centroid = water.featureCenter,
            vertices = [.. corners],
            triangles = [.. Enumerable.Range(0, corners.Count)],
            normals = [.. normals],
            vertexColors = [.. colors],
        };

        void AddSlope(Vector3 from, Vector3 outOfFrom, Vector3 to, Vector3 outOfTo)
        {
            for (var i = 1; i < courses.Length; i++)
            {
                var high = courses[i - 1];
                var low = courses[i];
                var a = PointOnBank(high, from, outOfFrom);
                var b = PointOnBank(high, to, outOfTo);
                var c = PointOnBank(low, to, outOfTo);
                var d = PointOnBank(low, from, outOfFrom);
                var normal = ((outOfFrom + outOfTo).Normalized() * (high.Y - low.Y) + Vector3.UnitY * (low.Out - high.Out)).Normalized();
                corners.AddRange(a, b, c, a, c, d);
                normals.AddRange(normal, normal, normal, normal, normal, normal);
                colors.AddRange(high.Color, high.Color, high.Color, high.Color, high.Color, high.Color);
            }
        }

        Vector3 PointOnBank(BankLine line, Vector3 point, Vector3 outward) =>
            point - water.featureCenter + outward * line.Out + Vector3.UnitY * line.Y;
    }

    static Vector3 Outward(Vector3 from, Vector3 to) => (to - from).Normalized().RightOnGround();
}
