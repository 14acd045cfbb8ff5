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
    /// <param name="hasDoor">Whether there is a front door, and flats instead of shops at the back.</param>
    public HouseModel(int bays, int storeys, Roof roof, int awning, int bayDepth = 4, bool hasDoor = false)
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
        if (hasDoor)
            AddDoor(m);
        m.DropTriangles((a, b, c, normal) => normal.Y < -0.9f && MathF.Max(a.Y, MathF.Max(b.Y, c.Y)) < 0.1f);
        Mesh = m.ToMesh($"House{bays}x{bayDepth}x{storeys}{roof}");
        SetWallUvs();
        if (hasDoor)
            RemoveShopsFromBack();
    }

    public int Bays { get; }
    public float Width { get; }
    public float Height { get; }
    public Mesh Mesh { get; }

    /// <summary>The place before the front door.</summary>
    public Vector3 Doorstep => new(DoorAside, 0, depth / 2 + 1);

    /// <summary>Metres from the middle of the front to that of the door, which takes the place of a shop window.</summary>
    float DoorAside => Bays % 2 == 0 ? Bay / 2 : 0;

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
    /// Adds a door in a piece of wall that hides a shop window. Colours without alpha are drawn as they are, and the white frame as light
    /// stone.
    /// </summary>
    void AddDoor(MeshBuilder m)
    {
        Part(1.55f, 2.98f, 0.05f, Color.White.WithAlpha(0));
        Part(0.75f, 2.5f, 0.1f, Color.White);
        Part(0.6f, 2.35f, 0.13f, new(0.62f, 0.44f, 0.34f, 0));
        Part(0.35f, 2.15f, 0.15f, new(0.2f, 0.26f, 0.34f, 0), from: 1.3f);
        m.DropTriangles((a, _, _, normal) => normal.Z < -0.9f && a.Z > 0);

        void Part(float halfWidth, float top, float thickness, Color color, float from = 0) => m.Box(
            new(DoorAside - halfWidth, from, depth / 2),
            new(DoorAside + halfWidth, top, depth / 2 + thickness),
            color);
    }

    /// <summary>The shader draws flats instead where a colour has no alpha.</summary>
    void RemoveShopsFromBack()
    {
        for (var i = 0; i < Mesh.Positions.Length; i++)
            if (Mesh.Normals[i].Z < -0.99f)
                Mesh.Colors[i] = Mesh.Colors[i].WithAlpha(0);
    }

    /// <summary>
    /// Sets the texture coordinates to the metres along the wall and down from its top. From these, the shader knows where to draw windows.
    /// All parts that aren't wall get coordinates at which there is no window: in the light band below the roof or, for those of a door,
    /// just below this band, so that they keep their own colour.
    /// </summary>
    void SetWallUvs()
    {
        const float inBand = 0.1f, belowBand = 0.4f;
        var uvs = new Vector2[Mesh.Positions.Length];
        for (var i = 0; i < uvs.Length; i++)
        {
            var p = Mesh.Positions[i];
            var n = Mesh.Normals[i];
            var isOnFront = MathF.Abs(n.Z) > 0.99f && MathF.Abs(MathF.Abs(p.Z) - depth / 2) < 0.001f;
            var isOnSide = MathF.Abs(n.X) > 0.99f && MathF.Abs(MathF.Abs(p.X) - Width / 2) < 0.001f;
            uvs[i] = isOnFront ? new(p.X + Width / 2, Height - p.Y) : isOnSide ? new(p.Z + depth / 2, Height - p.Y)
                : new(0, Mesh.Colors[i].A > 0 ? inBand : belowBand);
        }
        Mesh.Uv = uvs;
    }
}
