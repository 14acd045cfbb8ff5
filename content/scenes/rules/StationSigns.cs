namespace Streethaul.Content;

/// <summary>
/// Boards on two posts that name what can be seen in front of them. The farther they stand
/// from the eye, the larger they are, so that all can be read from there.
/// </summary>
sealed class StationSigns(Town town, Vector3 eye)
{
    const float Width = 11, Height = 1.9f, Foot = 2.6f;

    /// <summary>Metres from the eye at which a sign has this size.</summary>
    const float FullSize = 55;

    /// <summary>From where one looks at what lies in front of a sign, in metres from the sign.</summary>
    static readonly Vector3 view = new(0, 17, -42), ahead = new(0, -17, 28);

    static readonly Mesh board = Build();

    static readonly Template template = new("StationSign", o =>
    {
        o.Layer = Layers.Props;
        o.Add<MeshRenderer>(r =>
        {
            r.Mesh = board;
            r.Material = CityMaterials.Plain;
        });
    });

    /// <summary>What each of them names, seen from close by.</summary>
    public List<Sight> Sights { get; } = [];

    /// <param name="subject">Where in front of it the thing lies that it names, if not in the middle.</param>
    public void Add(string text, float x, float z, float? subject = null)
    {
        var scene = town.Root.Scene;
        var sign = scene.Create(template, town.Root);
        sign.Transform.Position = town.At(x, z);
        sign.Transform.LocalScale = new(Vector3.Distance(eye, sign.Transform.Position) / FullSize);
        Sights.Add(new(text, town.At(subject ?? x, z) + view, ahead));
        var letters = scene.Create("Text", sign);
        letters.Transform.LocalPosition = new(0, Foot + Height / 2, -0.15f);
        letters.Add<WorldText>(t =>
        {
            t.Material = CityMaterials.StreetName;
            t.Text = text;
            t.Size = 1.5f;
            t.Box = new(Width - 0.5f, Height - 0.2f);
        });
    }

    static Mesh Build()
    {
        var m = new MeshBuilder();
        m.Box(new(-Width / 2, Foot, -0.08f), new(Width / 2, Foot + Height, 0.08f), Color.Hex("2f62c9"));
        foreach (var x in (ReadOnlySpan<float>)[-Width / 3, Width / 3])
            m.Box(new(x - 0.06f, 0, 0), new(x + 0.06f, Foot, 0.12f), Palette.Steel);
        return m.ToMesh("StationSign");
    }
}
