namespace Streethaul.Content;

/// <summary>A traffic light of 3.4 m that shows its lamps to +z. Each light is a mesh of its own, laid over the dark ones.</summary>
public static class TrafficLightModel
{
    const float LampRadius = 0.1f, Front = 0.29f;
    static readonly Color red = Color.Hex("ff3b30"), amber = Color.Hex("ffb020"), green = Color.Hex("32d35a");

    public static Mesh Post { get; } = BuildPost();
    public static Mesh Red { get; } = BuildLight("TrafficLightRed", 0, red);
    public static Mesh Amber { get; } = BuildLight("TrafficLightAmber", 1, amber);
    public static Mesh Green { get; } = BuildLight("TrafficLightGreen", 2, green);

    static Mesh BuildPost()
    {
        var m = new MeshBuilder();
        var pole = Color.Hex("3c4248");
        m.Lathe([new(0.09f, 0, pole), new(0.07f, 0.3f, pole), new(0.05f, 3.3f, pole)], 6);
        m.Box(new(-0.17f, 2.4f, 0.05f), new(0.17f, 3.38f, 0.28f), Palette.Dark);
        ReadOnlySpan<Color> colors = [red, amber, green];
        for (var row = 0; row < 3; row++)
        {
            AddDisc(m, row, Front, colors[row] * 0.28f);
            m.Box(new(-0.12f, RowHeight(row) + 0.1f, Front - 0.02f), new(0.12f, RowHeight(row) + 0.125f, Front + 0.13f), Palette.Dark);
        }
        return m.ToMesh("TrafficLight");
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
