namespace Streethaul.Content;

/// <summary>
/// Signs on two posts that name what can be seen in front of them. The farther the camera is from a sign, the larger it is, so that all
/// can be read from there, and none covers the view from near by.
/// </summary>
sealed class SightSigns(Town town)
{
    const float Width = 11, Height = 1.9f, PostHeight = 2.6f;

    /// <summary>Distance from the camera at which a sign isn't scaled, in metres.</summary>
    const float FullSize = 55;

    // Position relative to a sign, in metres, and direction of a camera that shows what the sign names.
    static readonly Vector3 viewOffset = new(0, 17, -42);
    static readonly Vector3 viewDirection = new(0, -17, 28);

    static readonly Mesh board = Build();

    static readonly Template template = new("SightSign", o =>
    {
        o.Layer = Layers.Props;
        o.Add<MeshRenderer>(r =>
        {
            r.Mesh = board;
            r.Material = CityMaterials.Plain;
        });
        o.Add<GrowsWithDistance>();
    });

    /// <summary>For each sign, the view from near by.</summary>
    public List<Viewpoint> Sights { get; } = [];

    /// <param name="subject">The x at which the thing lies that the sign names, if that isn't right in front of the sign.</param>
    public void Add(string text, float x, float z, float? subject = null)
    {
        var scene = town.Root.Scene;
        var sign = scene.Create(template, town.Root);
        sign.Transform.Position = town.At(x, z);
        Sights.Add(new(text, town.At(subject ?? x, z) + viewOffset, viewDirection));
        var letters = scene.Create("Text", sign);
        letters.Transform.LocalPosition = new(0, PostHeight + Height / 2, -0.15f);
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
        m.Box(new(-Width / 2, PostHeight, -0.08f), new(Width / 2, PostHeight + Height, 0.08f), Color.Hex("2f62c9"));
        foreach (var x in (ReadOnlySpan<float>)[-Width / 3, Width / 3])
            m.Box(new(x - 0.06f, 0, 0), new(x + 0.06f, PostHeight, 0.12f), Palette.Steel);
        return m.ToMesh("SightSign");
    }

    sealed class GrowsWithDistance : SceneComponent
    {
        const float Least = 1.4f; // so that trees don't cover the text

        protected override void LateFrame()
        {
            if (VisibleWorld.Of(Host).MainCamera is { } camera)
                Transform.LocalScale = new(MathF.Max(Least, Vector3.Distance(camera.Transform.Position, Transform.Position) / FullSize));
        }
    }
}
