namespace Streethaul.Content;

/// <summary>
/// The dark patch under a vehicle. Without it a vehicle seems to float wherever the sun throws no shadow: in the shade, in rain, at night.
/// </summary>
public static class GroundShade
{
    const float Height = 0.07f, Inner = 0.85f, Fade = 0.7f;

    public static Mesh Truck { get; } = Build("TruckShade", TruckShape.Rear + 0.4f, TruckShape.Front - 0.4f);
    public static Mesh Trailer { get; } = Build("TrailerShade", TrailerShape.Rear + 0.4f, TrailerShape.LegsZ + 0.6f);

    static Mesh Build(string name, float rear, float front)
    {
        var m = new MeshBuilder();
        var dark = new Color(0.02f, 0.02f, 0.05f, 0.5f);
        var outline = new HouseFootprint([new(-Inner, rear), new(-Inner, front), new(Inner, front), new(Inner, rear)]);
        m.Quad(outline.Corner(0, Height), outline.Corner(1, Height), outline.Corner(2, Height), outline.Corner(3, Height), dark);
        for (var i = 0; i < outline.Count; i++)
            m.Quad(
                outline.Corner(i + 1, Height),
                outline.Corner(i, Height),
                outline.Widened(i, Fade, Height),
                outline.Widened(i + 1, Fade, Height),
                dark,
                dark.WithAlpha(0));
        return m.ToMesh(name);
    }
}
