namespace Streethaul.Content;

public enum Roof { Flat, Hip }

/// <summary>
/// A house that is a whole number of windows wide and deep, so that no window is cut off at a corner. Its front faces +z.
/// </summary>
public sealed class HouseModel
{
    public const float Bay = 3.2f, Storey = 3, Depth = 4 * Bay;
    const float Ledge = 0.14f;

    static readonly Color[] awnings = [Color.Hex("3f7d4a"), Color.Hex("f0a53a"), Color.Hex("c8483f"), Color.Hex("3b7f8f")];
    static readonly Color parapet = new(0.74f, 0.74f, 0.74f), tar = Color.Hex("75777b");

    readonly float depth;

    /// <param name="bayDepth">Number of windows on each side wall.</param>
    public HouseModel(int bays, int storeys, Roof roof, int awning, int bayDepth = 4)
    {
        depth = bayDepth * Bay;
        Bays = bays;
        Width = bays * Bay;
        Height = storeys * Storey;
        var m = new MeshBuilder();
        AddWalls(m);
        if (roof == Roof.Flat)
            AddFlatRoof(m);
        else
            AddHipRoof(m);
        AddAwning(m, awnings[awning % awnings.Length]);
        m.DropTriangles((a, b, c, normal) => normal.Y < -0.9f && MathF.Max(a.Y, MathF.Max(b.Y, c.Y)) < 0.1f);
        Mesh = m.ToMesh($"House{bays}x{bayDepth}x{storeys}{roof}");
        SetWallUvs();
    }

    public int Bays { get; }
    public float Width { get; }
    public float Height { get; }
    public Mesh Mesh { get; }

    void AddWalls(MeshBuilder m)
    {
        m.Box(new(-Width / 2, 0, -depth / 2), new(Width / 2, Height, depth / 2), Color.White);
        AddLedge(m, Storey, Storey + 0.2f, Color.White);
        AddLedge(m, Height - 0.3f, Height, Color.White);
        m.DropTriangles((_, _, _, normal) => normal.Y > 0.9f);
    }

    void AddLedge(MeshBuilder m, float from, float to, Color color, float reach = Ledge) =>
        m.Box(new(-Width / 2 - reach, from, -depth / 2 - reach), new(Width / 2 + reach, to, depth / 2 + reach), color);

    void AddFlatRoof(MeshBuilder m)
    {
        const float reach = 0.2f, rim = 0.45f;
        AddLedge(m, Height, Height + rim, parapet, reach);
        m.DropTriangles((_, _, _, normal) => normal.Y > 0.9f);
        var (x, y, z) = (Width / 2 + reach, Height + rim, depth / 2 + reach);
        m.Quad(new(-x, y, -z), new(-x, y, z), new(x, y, z), new(x, y, -z), tar);
        m.Box(new(-Width * 0.28f, Height + 0.4f, -depth * 0.16f), new(-Width * 0.05f, Height + 1.6f, depth * 0.08f), tar * 1.2f);
    }

    /// <summary>White parts get the roof colour of the house when it is drawn.</summary>
    void AddHipRoof(MeshBuilder m)
    {
        const float overhang = 0.35f, rise = 2.7f;
        var run = MathF.Min(3.4f, depth / 2 + overhang - 0.1f);
        var (x, z, y) = (Width / 2 + overhang, depth / 2 + overhang, Height + 0.02f);
        var topX = x - run;
        var topZ = z - run;
        var top = y + rise;
        Vector3[] eaves = [new(-x, y, -z), new(-x, y, z), new(x, y, z), new(x, y, -z)];
        Vector3[] ridge = [new(-topX, top, -topZ), new(-topX, top, topZ), new(topX, top, topZ), new(topX, top, -topZ)];
        for (var i = 0; i < 4; i++)
            m.Quad(eaves[(i + 1) % 4], ridge[(i + 1) % 4], ridge[i], eaves[i], Color.White);
        m.Quad(ridge[0], ridge[1], ridge[2], ridge[3], Color.White);
        m.Quad(eaves[3], eaves[2], eaves[1], eaves[0], parapet);
    }

    void AddAwning(MeshBuilder m, Color color)
    {
        var x = Width / 2 - 0.35f;
        var front = depth / 2;
        Vector3 left = new(-x, 3, front + 0.04f), right = left with { X = x };
        Vector3 outwards = new(0, -0.42f, 1.15f), flap = new(0, -0.16f, 0);
        m.Quad(right, left, left + outwards, right + outwards, color);
        m.Quad(right + outwards, left + outwards, left + outwards + flap, right + outwards + flap, color * 0.9f);
        // The underside lies a little lower, or the cloth would throw shadows on itself.
        m.Quad(left + flap, right + flap, right + outwards + flap, left + outwards + flap, parapet * 0.8f);
    }

    /// <summary>
    /// Sets the texture coordinates to the metres along the wall and down from its top. From these, the shader knows where to draw windows.
    /// All parts that aren't wall get coordinates at which there is no window.
    /// </summary>
    void SetWallUvs()
    {
        var uvs = new Vector2[Mesh.Positions.Length];
        for (var i = 0; i < uvs.Length; i++)
        {
            var p = Mesh.Positions[i];
            var n = Mesh.Normals[i];
            var isOnFront = MathF.Abs(n.Z) > 0.99f && MathF.Abs(MathF.Abs(p.Z) - depth / 2) < 0.001f;
            var isOnSide = MathF.Abs(n.X) > 0.99f && MathF.Abs(MathF.Abs(p.X) - Width / 2) < 0.001f;
            uvs[i] = isOnFront ? new(p.X + Width / 2, Height - p.Y) : isOnSide ? new(p.Z + depth / 2, Height - p.Y) : new(0, 0.1f);
        }
        Mesh.Uv = uvs;
    }
}
