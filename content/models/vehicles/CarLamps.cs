namespace Streethaul.Content;

/// <summary>
/// Lit lamps for cars, vans, lorries and buses. Lamps are 1 m in size, and halos 1 m from the middle; each vehicle scales them to fit.
/// </summary>
public static class CarLamps
{
    public static Mesh Red { get; } = Build("LitRed", Palette.TailLamp);
    public static Mesh White { get; } = Build("LitWhite", Palette.Headlamp);
    public static Mesh Amber { get; } = Build("LitAmber", Palette.Indicator);

    /// <summary>Halos of two headlamps at z = 1 and two tail lamps at z = -1.</summary>
    public static Mesh Halos { get; } = HaloModel.Join(
        HaloModel.Pair(new(1, 0, 1), 0.6f, Color.Hex("e6d4a8")), HaloModel.Pair(new(1, 0, -1), 0.42f, Color.Hex("b01a12")));

    public static Mesh BrakeHalo { get; } = HaloModel.Around(Vector3.Zero, 0.62f, Color.Hex("e02214"));

    static Mesh Build(string name, Color color)
    {
        var m = new MeshBuilder();
        m.Box(new(-0.5f), new(0.5f), color);
        return m.ToMesh(name);
    }
}
