namespace Streethaul.Content.Samples;

/// <summary>Cuts off the parts of a mesh that lie outside a rectangle round the origin.</summary>
static class SquareCut
{
    readonly record struct Corner(Vector3 Position, Vector3 Normal, Color Color)
    {
        public static Corner Between(Corner a, Corner b, float part) =>
            new(
                Vector3.Lerp(a.Position, b.Position, part),
                Vector3.Lerp(a.Normal, b.Normal, part).Normalized(),
                Color.Lerp(a.Color, b.Color, part));
    }

    /// <param name="half">Half the size of the rectangle, in x and z.</param>
    public static Mesh Cut(Mesh mesh, Vector2 half)
    {
        var corners = new List<Corner>();
        var triangles = new List<int>();
        for (var i = 0; i < mesh.Triangles.Length; i += 3)
        {
            List<Corner> polygon =
                [.. mesh.Triangles.AsSpan(i, 3).ToArray().Select(at => new Corner(mesh.Positions[at], mesh.Normals[at], mesh.Colors[at]))];
            polygon = CutBeyond(polygon, Vector3.UnitX, half.X);
            polygon = CutBeyond(polygon, -Vector3.UnitX, half.X);
            polygon = CutBeyond(polygon, Vector3.UnitZ, half.Y);
            polygon = CutBeyond(polygon, -Vector3.UnitZ, half.Y);
            for (var last = 2; last < polygon.Count; last++)
                triangles.AddRange(corners.Count, corners.Count + last - 1, corners.Count + last);
            corners.AddRange(polygon);
        }
        var cut = new Mesh { Name = mesh.Name, Triangles = [.. triangles] };
        cut.Positions = [.. corners.Select(c => c.Position)];
        cut.Normals = [.. corners.Select(c => c.Normal)];
        cut.Colors = [.. corners.Select(c => c.Color)];
        cut.RecalculateBounds();
        return cut;
    }

    static List<Corner> CutBeyond(List<Corner> polygon, Vector3 side, float reach)
    {
        var kept = new List<Corner>();
        for (var i = 0; i < polygon.Count; i++)
        {
            var a = polygon[i];
            var b = polygon[(i + 1) % polygon.Count];
            var beyondA = Vector3.Dot(a.Position, side) - reach;
            var beyondB = Vector3.Dot(b.Position, side) - reach;
            if (beyondA <= 0)
                kept.Add(a);
            if (beyondA * beyondB < 0)
                kept.Add(Corner.Between(a, b, beyondA / (beyondA - beyondB)));
        }
        return kept;
    }
}
