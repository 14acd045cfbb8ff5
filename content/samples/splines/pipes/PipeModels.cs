namespace Streethaul.Content.Samples;

/// <summary>The models of pipes, and of their holders, covers and markers.</summary>
static class PipeModels
{
    /// <summary>Height in metres of a pipe's middle above the ground.</summary>
    public const float Height = 1.3f;

    const float Radius = 0.55f;

    static readonly Color paint = Color.Hex("3f8fd0"), flange = Color.Hex("dfe6ea"), steel = Color.Hex("6f7a84");

    static readonly Matrix4x4 alongZ = Matrix4x4.CreateRotationX(MathF.PI / 2);

    /// <summary>A pipe of 2 m with a flange in its middle. It is bent along a spline.</summary>
    public static readonly Mesh Pipe = MeshBuilder.Build("Pipe", m =>
    {
        const float r = Radius;
        m.Lathe(
        [
            new(r, -1, paint), new(r, -0.55f, paint), new(r, -0.1f, flange), new(r + 0.14f, -0.1f, flange), new(r + 0.14f, 0.1f, flange),
            new(r, 0.1f, paint), new(r, 0.55f, paint), new(r, 1, paint),
        ], 14, alongZ);
        m.Weld();
    });

    /// <summary>The closed end of a pipe. Its outer side points along z.</summary>
    public static readonly Mesh Cover = MeshBuilder.Build(
        "Cover",
        m => m.Lathe(
            [
                new(0, -0.12f, flange), new(Radius + 0.16f, -0.12f, flange), new(Radius + 0.16f, 0.1f, flange),
                new(Radius * 0.75f, 0.24f, Color.Hex("e5484d")), new(0, 0.3f, paint)
            ],
            14,
            alongZ));

    public static readonly Mesh Holder = MeshBuilder.Build("Holder", m =>
    {
        m.Box(new(-0.75f, 0, -0.3f), new(0.75f, 0.14f, 0.3f), Color.Hex("bfb7a9"));
        m.BoxPair(new(0.45f, 0.14f, -0.1f), new(0.62f, Height + 0.1f, 0.1f), steel);
        m.Box(new(-0.62f, Height - Radius - 0.16f, -0.14f), new(0.62f, Height - Radius - 0.02f, 0.14f), steel);
    });

    /// <summary>A steel block that touches a pipe from the side.</summary>
    public static readonly Mesh Clamp = MeshBuilder.Build(
        "Clamp",
        m => m.Box(new(-0.16f, -0.2f, -0.25f), new(0.1f, 0.2f, 0.25f), steel, 0.04f));

    /// <summary>An arrow that points at the ground, with a ring below it.</summary>
    public static Mesh Marker(Color color) => MeshBuilder.Build("Marker", m =>
    {
        var shining = color.WithAlpha(Surface.Plain);
        m.Lathe(
            [new(0, 2.3f, shining), new(0.55f, 3.4f, shining), new(0.2f, 3.4f, shining), new(0.2f, 4.3f, shining), new(0, 4.3f, shining)],
            8);
        m.Lathe([new(1, 0.06f, shining), new(0.72f, 0.08f, shining)], 20);
    });
}
