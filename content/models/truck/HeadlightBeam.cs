namespace Streethaul.Content;

/// <summary>The light of the headlamps on the road: a flat fan that is brightest some metres ahead, and dark at its edges.</summary>
public static class HeadlightBeam
{
    const float Height = 0.08f;
    const int Across = 8;

    public static Mesh Low { get; } = Build("LowBeam", reach: 34, width: 0.3f, strength: 0.6f);
    public static Mesh High { get; } = Build("HighBeam", reach: 60, width: 0.16f, strength: 0.7f);

    static Mesh Build(string name, float reach, float width, float strength)
    {
        ReadOnlySpan<(float Distance, float Brightness)> rows = [(0, 0.25f), (0.14f, 0.9f), (0.3f, 1), (0.6f, 0.4f), (1, 0)];
        var positions = new List<Vector3>();
        var colors = new List<Color>();
        var triangles = new List<int>();
        foreach (var (distance, brightness) in rows)
            for (var i = 0; i <= Across; i++)
            {
                var side = 2f * i / Across - 1;
                positions.Add(new((1.1f + width * distance * reach) * side, Height, TruckShape.Front + 0.1f + distance * reach));
                colors.Add(Color.Hex("ffeec8") * (strength * brightness * (1 - side * side)));
            }
        for (var row = 0; row + 1 < rows.Length; row++)
            for (var i = 0; i < Across; i++)
            {
                var near = row * (Across + 1) + i;
                var far = (row + 1) * (Across + 1) + i;
                triangles.AddRange([near, far, far + 1, near, far + 1, near + 1]);
            }
        var mesh = new Mesh
        {
            Name = name, Positions = [.. positions], Colors = [.. colors], Triangles = [.. triangles],
            Normals = [.. positions.Select(_ => Vector3.UnitY)]
        };
        mesh.RecalculateBounds();
        mesh.Changed();
        return mesh;
    }
}
