namespace Streethaul.Content;

using static TrailerShape;

/// <summary>The lamps at the rear of every trailer.</summary>
public static class TrailerLamps
{
    public static Mesh Tail { get; } = Pair("TrailerTailLamps", 0.78f, 1.02f, Palette.TailLamp);
    public static Mesh Brake { get; } = Pair("TrailerBrakeLamps", 0.5f, 0.76f, Palette.TailLamp);
    public static Mesh IndicatorLeft { get; } = Indicator("TrailerIndicatorLeft", -1);
    public static Mesh IndicatorRight { get; } = Indicator("TrailerIndicatorRight", 1);

    public static Mesh TailHalo { get; } = HaloModel.Pair(new(0.9f, 1.05f, Rear), 0.6f, Color.Hex("b01a12"));
    public static Mesh BrakeHalo { get; } = HaloModel.Pair(new(0.63f, 1.05f, Rear), 0.85f, Color.Hex("e02214"));

    public static Mesh HaloLeft { get; } = HaloModel.OfSignal(new Vector3(-1.11f, 1.05f, Rear));
    public static Mesh HaloRight { get; } = HaloModel.OfSignal(new Vector3(1.11f, 1.05f, Rear));

    /// <summary>Dull glass behind the lamps. It is always shown, so that lamps can be seen while they are off.</summary>
    public static Mesh Glass { get; } = BuildGlass();

    static Mesh BuildGlass()
    {
        var m = new MeshBuilder();
        foreach (var lamps in (ReadOnlySpan<Mesh>)[Tail, Brake, IndicatorLeft, IndicatorRight])
            m.Add(lamps, new(0, 0, 0.012f), 0);
        var glass = m.ToMesh("TrailerLampGlass");
        for (var i = 0; i < glass.Colors.Length; i++)
            glass.Colors[i] = (glass.Colors[i] * 0.72f).WithAlpha(Surface.Plain);
        return glass;
    }

    static Mesh Pair(string name, float inner, float outer, Color color)
    {
        var m = new MeshBuilder();
        Lamp(m, inner, outer, color);
        Lamp(m, -outer, -inner, color);
        return m.ToMesh(name);
    }

    static Mesh Indicator(string name, int side)
    {
        var m = new MeshBuilder();
        Lamp(m, MathF.Min(side * 1.04f, side * 1.18f), MathF.Max(side * 1.04f, side * 1.18f), Palette.Indicator);
        return m.ToMesh(name);
    }

    static void Lamp(MeshBuilder m, float fromX, float toX, Color color) =>
        m.OnFace(new(Rear + 0.02f, 1.14f), new(Rear + 0.02f, 0.95f), (fromX, toX), color, lift: 0.02f);
}
