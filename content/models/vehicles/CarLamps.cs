namespace Streethaul.Content;

/// <summary>The lamps of all city vehicles, 1 m in size and 1 m from the middle: each vehicle scales them to its own panels.</summary>
public static class CarLamps
{
    public static Mesh Red { get; } = Lit("LitRed", Palette.TailLamp);
    public static Mesh White { get; } = Lit("LitWhite", Palette.Headlamp);
    public static Mesh Amber { get; } = Lit("LitAmber", Palette.Indicator);

    /// <summary>Round two headlamps at z = 1 and two tail lamps at z = -1.</summary>
    public static Mesh Halos { get; } = HaloModel.Together(
        HaloModel.Pair(new(1, 0, 1), 0.6f, Color.Hex("e6d4a8")), HaloModel.Pair(new(1, 0, -1), 0.42f, Color.Hex("b01a12")));

    public static Mesh BrakeHalo { get; } = HaloModel.Around(Vector3.Zero, 0.62f, Color.Hex("e02214"));

    static Mesh Lit(string name, Color color)
    {
        var m = new MeshBuilder();
        m.Box(new(-0.5f), new(0.5f), color);
        return m.ToMesh(name);
    }
}
