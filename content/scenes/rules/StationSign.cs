namespace Streethaul.Content;

/// <summary>A board on two posts that names what can be seen behind it. It is read from the south.</summary>
static class StationSign
{
    const float Width = 11, Height = 2.4f, Foot = 1.6f;

    static readonly Mesh board = Build();

    static readonly Template template = new("StationSign", o =>
    {
        o.Layer = Layers.Props;
        o.Add<MeshRenderer>(r => (r.Mesh, r.Material) = (board, CityMaterials.Plain));
    });

    public static void Place(Town town, string text, float x, float z)
    {
        var scene = town.Root.Scene;
        var sign = scene.Create(template, town.Root);
        sign.Transform.Position = town.At(x, z);
        var letters = scene.Create("Text", sign);
        letters.Transform.LocalPosition = new(0, Foot + Height / 2, -0.15f);
        letters.Add<WorldText>(t => (t.Material, t.Text, t.Size, t.Box) = (CityMaterials.StreetName, text, 1.5f, new(Width - 0.8f, Height - 0.4f)));
    }

    static Mesh Build()
    {
        var m = new MeshBuilder();
        m.Box(new(-Width / 2, Foot, -0.08f), new(Width / 2, Foot + Height, 0.08f), Color.Hex("2f62c9"));
        foreach (var x in (ReadOnlySpan<float>)[-Width / 3, Width / 3]) m.Box(new(x - 0.1f, 0, 0), new(x + 0.1f, Foot, 0.16f), Palette.Steel);
        return m.ToMesh("StationSign");
    }
}
