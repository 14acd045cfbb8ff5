namespace Streethaul.Content;

/// <summary>
/// The lamps at one end of a vehicle, on the right and the left. They lie side by side with the indicator outermost. If the panel is higher
/// than wide, they lie on top of each other instead.
/// </summary>
public readonly record struct LampPanel(float Z, float HalfWidth, float Bottom, float Height, float Width)
{
    const float FromEdge = 0.1f, IndicatorFrom = 0.74f, ReverseTo = 0.24f;

    public float MiddleX => HalfWidth - FromEdge - Width / 2;
    public float MiddleY => Bottom + Height / 2;

    // The lamps on the right. Those on the left are their mirror images.
    public Bounds Indicator => Part(IndicatorFrom, 1);
    public Bounds Head => Part(0, IndicatorFrom);
    public Bounds Tail => Part(ReverseTo, IndicatorFrom, 0.48f, 1);
    public Bounds Brake => Part(ReverseTo, IndicatorFrom, 0, 0.48f);
    public Bounds Reverse => Part(0, ReverseTo);

    /// <summary>A part of the panel, given in shares of its length (from the end opposite the indicator) and of its width.</summary>
    Bounds Part(float from, float to, float low = 0, float high = 1)
    {
        if (Height > Width)
            (from, to, low, high) = (low, high, from, to);
        var inner = HalfWidth - FromEdge - Width;
        return Bounds.FromMinMax(new(inner + from * Width, Bottom + low * Height, Z), new(inner + to * Width, Bottom + high * Height, Z));
    }

    /// <summary>
    /// Adds the glass, which is always shown. Head and tail lamps are part of it: the shader lights them when it gets dark.
    /// </summary>
    public void AddTo(MeshBuilder m)
    {
        Glass(m, Indicator, Dull(Palette.Indicator));
        if (Z > 0)
        {
            Glass(m, Head, Palette.Headlamp);
            return;
        }
        Glass(m, Tail, Palette.TailLamp);
        Glass(m, Brake, Dull(Palette.TailLamp));
        Glass(m, Reverse, Dull(Palette.Headlamp));
    }

    static Color Dull(Color lamp) => (lamp * 0.78f).WithAlpha(Surface.Plain);

    static void Glass(MeshBuilder m, Bounds part, Color color)
    {
        Vector2 low = new(part.Center.Z, part.Min.Y), high = new(part.Center.Z, part.Max.Y);
        var (start, end) = part.Center.Z > 0 ? (low, high) : (high, low);
        m.OnFace(start, end, (part.Min.X, part.Max.X), color, lift: 0.02f);
        m.OnFace(start, end, (-part.Max.X, -part.Min.X), color, lift: 0.02f);
    }
}
