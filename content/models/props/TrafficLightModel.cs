namespace Streethaul.Content;

/// <summary>
/// A traffic light whose lamps face +z. The post shows its lamps dark; a lit lamp is a mesh of its own in front of the dark one.
/// </summary>
public static class TrafficLightModel
{
    const float LampRadius = 0.12f, Front = 0.29f;
    public const float ArmYaw = 135;

    /// <summary>Metres from the middle of the pole to the origin of <see cref="OnBrackets"/>.</summary>
    public const float BracketLength = 0.24f;

    static readonly Color red = Color.Hex("ff3b30"), amber = Color.Hex("ffb020"), green = Color.Hex("32d35a");

    /// <summary>
    /// The lamps on the pole of a street lamp, whose arm is turned by <see cref="ArmYaw"/> towards the middle of the junction.
    /// </summary>
    public static Mesh OnLamp { get; } = BuildOnLamp();

    /// <summary>Lamps for the side of a pole, which two short brackets hold so far away that they don't touch those on its front.</summary>
    public static Mesh OnBrackets { get; } = BuildOnBrackets();
    public static Mesh Red { get; } = BuildLight("TrafficLightRed", 0, red);
    public static Mesh Amber { get; } = BuildLight("TrafficLightAmber", 1, amber);
    public static Mesh Green { get; } = BuildLight("TrafficLightGreen", 2, green);

    static Mesh BuildOnLamp()
    {
        var m = new MeshBuilder();
        m.Add(StreetLampModel.Lamp, Vector3.Zero, ArmYaw);
        AddHead(m);
        return m.ToMesh("TrafficLightOnLamp");
    }

    static Mesh BuildOnBrackets()
    {
        var m = new MeshBuilder();
        foreach (var y in (float[])[2.55f, 3.2f])
            m.Box(new(-0.025f, y, -BracketLength), new(0.025f, y + 0.05f, 0.05f), Palette.Pole);
        AddHead(m);
        return m.ToMesh("TrafficLightOnBrackets");
    }

    static void AddHead(MeshBuilder m)
    {
        m.Box(new(-0.17f, 2.4f, 0.05f), new(0.17f, 3.38f, 0.28f), Palette.Dark);
        m.Box(new(-0.27f, 2.3f, 0.08f), new(0.27f, 3.48f, 0.11f), Palette.White);
        ReadOnlySpan<Color> colors = [red, amber, green];
        for (var row = 0; row < 3; row++)
        {
            AddDisc(m, row, Front, colors[row] * 0.28f);
            m.Box(new(-0.12f, RowHeight(row) + 0.12f, Front - 0.02f), new(0.12f, RowHeight(row) + 0.145f, Front + 0.13f), Palette.Dark);
        }
    }

    static Mesh BuildLight(string name, int row, Color color)
    {
        var m = new MeshBuilder();
        AddDisc(m, row, Front + 0.01f, color.WithAlpha(Surface.Lamp));
        return m.ToMesh(name);
    }

    static void AddDisc(MeshBuilder m, int row, float z, Color color) =>
        m.Lathe([new(LampRadius, 0, color), new(0, 0, color)], 8, LatheShape.Along(new(0, RowHeight(row), z), Vector3.UnitZ));

    static float RowHeight(int row) => 3.2f - row * 0.31f;
}
