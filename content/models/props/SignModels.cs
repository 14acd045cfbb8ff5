namespace Streethaul.Content;

/// <summary>Road signs on posts, 2.6 m high, facing +z.</summary>
public static class SignModels
{
    const float Middle = 2.3f, Radius = 0.34f;

    public static Mesh SpeedLimit { get; } = Build("SignSpeedLimit", AddSpeedLimit);
    public static Mesh Crossing { get; } = Build("SignCrossing", AddCrossing);

    static Mesh Build(string name, Action<MeshBuilder> add)
    {
        var m = new MeshBuilder();
        m.Lathe([new(0.035f, 0, Palette.Steel), new(0.035f, Middle + 0.3f, Palette.Steel)], 5);
        add(m);
        return m.ToMesh(name);
    }

    /// <summary>Adds a disc with the given number of corners. The rearmost disc of a sign also gets a grey back.</summary>
    static void Plate(MeshBuilder m, float radius, int corners, float z, Color color)
    {
        m.Lathe([new(radius, 0, color), new(0, 0, color)], corners, LatheShape.Along(new(0, Middle, z), Vector3.UnitZ));
        if (z < 0.045f)
            m.Lathe(
                [new(radius, 0, Palette.Steel), new(0, 0, Palette.Steel)],
                corners,
                LatheShape.Along(new(0, Middle, z), -Vector3.UnitZ));
    }

    static void AddSpeedLimit(MeshBuilder m)
    {
        Plate(m, Radius, 14, 0.04f, Palette.SignRed);
        Plate(m, Radius * 0.76f, 14, 0.05f, Palette.White);
        Digit(m, -0.095f, "1110110");
        Digit(m, 0.095f, "1011111");
    }

    /// <summary>
    /// Adds a digit of seven bars, given as 0 or 1 in this order: top, middle, bottom, upper right, lower right, upper left, lower left.
    /// </summary>
    static void Digit(MeshBuilder m, float x, string bars)
    {
        ReadOnlySpan<(float X, float Y, float Width, float Height)> places =
        [
            (0, 0.13f, 0.13f, 0.03f), (0, 0, 0.13f, 0.03f), (0, -0.13f, 0.13f, 0.03f),
            (0.05f, 0.065f, 0.03f, 0.13f), (0.05f, -0.065f, 0.03f, 0.13f), (-0.05f, 0.065f, 0.03f, 0.13f), (-0.05f, -0.065f, 0.03f, 0.13f),
        ];
        for (var i = 0; i < places.Length; i++)
            if (bars[i] == '1')
                Bar(m, x + places[i].X, places[i].Y, places[i].Width, places[i].Height, Palette.Dark);
    }

    static void AddCrossing(MeshBuilder m)
    {
        m.Box(new(-0.32f, Middle - 0.32f, 0.03f), new(0.32f, Middle + 0.32f, 0.045f), Color.Hex("2f62c9"));
        m.OnFace(
            new(0.045f, Middle - 0.22f),
            new(0.045f, Middle + 0.24f),
            (-0.26f, 0.26f),
            Palette.White,
            lift: 0.004f,
            endX: (-0.02f, 0.02f));
        Bar(m, 0.01f, 0.02f, 0.07f, 0.13f, Palette.Dark);
        Bar(m, 0.01f, 0.12f, 0.05f, 0.05f, Palette.Dark);
        Bar(m, -0.05f, -0.11f, 0.04f, 0.14f, Palette.Dark);
        Bar(m, 0.07f, -0.11f, 0.04f, 0.14f, Palette.Dark);
    }

    /// <summary>Adds a bar. Its x runs to the right as seen by a person who reads the sign.</summary>
    static void Bar(MeshBuilder m, float x, float y, float width, float height, Color color) =>
        m.OnFace(
            new(0.058f, Middle + y - height / 2),
            new(0.058f, Middle + y + height / 2),
            (-x - width / 2, -x + width / 2),
            color,
            lift: 0);
}
