namespace Streethaul.Content;

/// <summary>A closed line round a part of the body. Each of its corners moves with a bone.</summary>
/// <param name="HalfWidth">Half the width from left to right, in metres.</param>
/// <param name="HalfDepth">Half the depth from front to back, in metres.</param>
/// <param name="Tilt">Metres by which the front lies higher than the middle.</param>
readonly record struct Loop(Vector3 Middle, float HalfWidth, float HalfDepth, PersonBone Bone, float Tilt = 0)
{
    /// <summary>The bone that moves the corners on the right side. A skirt needs two bones, as it follows both legs.</summary>
    public PersonBone RightBone { get; init; } = Bone;

    public Loop(float height, float halfWidth, float halfDepth, PersonBone bone, float forward = 0, float tilt = 0)
        : this(new Vector3(0, height, forward), halfWidth, halfDepth, bone, tilt) { }
}

/// <summary>
/// Collects the triangles of a person. Faces of one colour share their corners, which saves memory.
/// They can, because the renderer calculates the normals from the faces.
/// </summary>
sealed class BodyShape
{
    readonly List<Vector3> positions = [];
    readonly List<Color> colors = [];
    readonly List<byte> bones = [];
    readonly List<int> triangles = [];
    readonly Dictionary<(Vector3, Color, PersonBone), int> indices = [];

    /// <summary>Adds a surface through several loops, from the lowest to the highest. A loop without width closes an end.</summary>
    public void Tube(int sides, Color color, params ReadOnlySpan<Loop> loops) => Tube(sides, color, color, loops);

    /// <param name="front">The colour of the side that faces forwards.</param>
    public void Tube(int sides, Color color, Color front, params ReadOnlySpan<Loop> loops)
    {
        for (var i = 0; i + 1 < loops.Length; i++)
            for (var side = 0; side < sides; side++)
            {
                var shown = side == sides - 1 ? front : color;
                Quad(Corner(loops[i], side, sides, shown), Corner(loops[i], side + 1, sides, shown),
                    Corner(loops[i + 1], side + 1, sides, shown), Corner(loops[i + 1], side, sides, shown));
            }
    }

    /// <summary>Adds a box. With a taper below 1, its upper face is smaller than the lower one.</summary>
    public void Box(Vector3 min, Vector3 max, Color color, PersonBone bone, float taper = 1)
    {
        var middle = (min + max) / 2;
        var half = (max - min) / 2 * MathF.Sqrt(2);
        Tube(4, color,
            new Loop(middle with { Y = min.Y }, 0, 0, bone), new Loop(middle with { Y = min.Y }, half.X, half.Z, bone),
            new Loop(middle with { Y = max.Y }, half.X * taper, half.Z * taper, bone), new Loop(middle with { Y = max.Y }, 0, 0, bone));
    }

    /// <param name="corners">The corners, clockwise as seen from the front.</param>
    public void Face(Color color, PersonBone bone, params ReadOnlySpan<Vector3> corners)
    {
        for (var i = 2; i < corners.Length; i++)
            Triangle(Corner(corners[0], color, bone), Corner(corners[i - 1], color, bone), Corner(corners[i], color, bone));
    }

    public Mesh ToMesh(string name)
    {
        var mesh = new Mesh
        {
            Name = name,
            Positions = [.. positions],
            Colors = [.. colors],
            Bones = [.. bones],
            Triangles = [.. triangles]
        };
        mesh.RecalculateBounds();
        mesh.Changed();
        return mesh;
    }

    int Corner(in Loop loop, int side, int sides, Color color)
    {
        var (x, z) = MathF.SinCos((side % sides + 0.5f) / sides * MathF.Tau);
        var corner = loop.Middle + new Vector3(x * loop.HalfWidth, z * loop.Tilt, z * loop.HalfDepth);
        return Corner(corner, color, x > 0 ? loop.RightBone : loop.Bone);
    }

    int Corner(Vector3 position, Color color, PersonBone bone)
    {
        if (indices.TryGetValue((position, color, bone), out var corner))
            return corner;
        indices[(position, color, bone)] = positions.Count;
        positions.Add(position);
        colors.Add(color);
        bones.Add((byte)bone);
        return positions.Count - 1;
    }

    void Quad(int a, int b, int c, int d)
    {
        Triangle(a, b, c);
        Triangle(a, c, d);
    }

    /// <summary>
    /// Adds a triangle, unless it has no area. Such triangles appear where a loop has no width, because its corners coincide.
    /// </summary>
    void Triangle(int a, int b, int c)
    {
        if (a != b && b != c && c != a)
            triangles.AddRange(a, b, c);
    }
}
