namespace Streethaul.Content;

/// <summary>Truck wheels, which rotate about x. The rim of "Right" faces +x, that of "Left" faces -x.</summary>
public static class WheelModel
{
    public static Mesh Right { get; } = Build("WheelRight", TruckShape.WheelWidth, side: 1);
    public static Mesh Left { get; } = Build("WheelLeft", TruckShape.WheelWidth, side: -1);
    public static Mesh TwinRight { get; } = Build("TwinWheelRight", TruckShape.WheelWidth * 2, side: 1);
    public static Mesh TwinLeft { get; } = Build("TwinWheelLeft", TruckShape.WheelWidth * 2, side: -1);

    static Mesh Build(string name, float width, int side)
    {
        var m = new MeshBuilder();
        AddTo(m, Vector3.Zero, TruckShape.WheelRadius, width, side, sides: 14);
        return m.ToMesh(name);
    }

    /// <summary>
    /// Adds a wheel. Its outer side lies 0.15 m outside the given centre whatever the width, so that twin wheels extend inwards.
    /// </summary>
    public static void AddTo(MeshBuilder m, Vector3 center, float radius, float width, int side, int sides)
    {
        const float outside = TruckShape.WheelWidth / 2;
        var inner = outside - width;
        var outer = outside;
        m.Lathe(
        [
            new(radius * 0.4f, inner, Palette.Dark), new(radius, inner + 0.03f, Palette.Tyre), new(radius, outer - 0.03f, Palette.Tyre),
            new(radius * 0.88f, outer, Palette.Tyre), new(radius * 0.62f, outer - 0.01f, Palette.Rim),
            new(radius * 0.54f, outer - 0.08f, Palette.Rim * 0.72f), new(radius * 0.24f, outer - 0.05f, Palette.Rim),
            new(0, outer + 0.01f, Palette.Rim),
        ], sides, LatheShape.Along(center, new Vector3(side, 0, 0)));
    }
}
