namespace Streethaul.Content;

/// <summary>
/// A traffic light for pedestrians: a post with two lamps that face +z. The post
/// shows both lamps dark; a lit lamp is a mesh of its own in front of the dark one.
/// </summary>
public static class PedestrianLightModel
{
    const float Front = 0.13f;

    static readonly Color red = Color.Hex("ff3b30"), green = Color.Hex("32d35a");

    public static Mesh Post { get; } = BuildPost();
    public static Mesh Red { get; } = BuildLight("PedestrianLightRed", 2.62f, red);
    public static Mesh Green { get; } = BuildLight("PedestrianLightGreen", 2.36f, green);

    static Mesh BuildPost()
    {
        var m = new MeshBuilder();
        m.Lathe([new(0.06f, 0, Palette.Pole), new(0.05f, 2.8f, Palette.Pole), new(0, 2.85f, Palette.Pole)], 6);
        m.Box(new(-0.13f, 2.22f, 0.04f), new(0.13f, 2.76f, Front), Palette.Dark);
        AddLamp(m, 2.62f, Front + 0.005f, red * 0.28f);
        AddLamp(m, 2.36f, Front + 0.005f, green * 0.28f);
        return m.ToMesh("PedestrianLight");
    }

    static Mesh BuildLight(string name, float height, Color color)
    {
        var m = new MeshBuilder();
        AddLamp(m, height, Front + 0.015f, color.WithAlpha(Surface.Lamp));
        return m.ToMesh(name);
    }

    static void AddLamp(MeshBuilder m, float height, float z, Color color) => m.Quad(
        new(0.08f, height - 0.1f, z), new(0.08f, height + 0.1f, z), new(-0.08f, height + 0.1f, z), new(-0.08f, height - 0.1f, z), color);
}
