using Streethaul.Sim.Samples;

namespace Streethaul.Content.Samples;

/// <summary>The crosshair: a ring on the ground with four notches.</summary>
static class Crosshairs
{
    const float Radius = 0.55f, Width = 0.07f;
    const float SizeOnCar = 2.5f;

    static readonly Material paint = new(Shaders.Unlit) { Name = "Crosshair" };

    public static readonly Template CrossHair = new("Crosshair", o =>
    {
        o.Add<CrossHair>();
        o.Add<MeshRenderer>(r =>
        {
            r.Mesh = Build();
            r.Material = paint;
            r.CastsShadow = false;
        });
    });

    /// <summary>Lets the crosshair lock on to a person when the player aims with a stick.</summary>
    public static void AllowLockOn(SceneObject person) => person.Add<PlayerTargetAuthoring>(static t => t.ScaleRadius = 1);

    /// <summary>Lets the crosshair lock on to a car, where it is shown larger.</summary>
    public static void AllowLockOnCar(SceneObject car) => car.Add<PlayerTargetAuthoring>(static t => t.ScaleRadius = SizeOnCar);

    static Mesh Build()
    {
        const int pieces = 48;
        var color = Color.Hex("ff5a3c");
        var m = new MeshBuilder();
        for (var i = 0; i < pieces; i++)
            Arc(m, i / (float)pieces, (i + 1) / (float)pieces, Radius - Width, Radius, color);
        for (var notch = 0; notch < 4; notch++)
            Arc(m, notch / 4f - 0.012f, notch / 4f + 0.012f, Radius - 3.2f * Width, Radius + 2 * Width, color);
        return m.ToMesh("Crosshair");
    }

    static void Arc(MeshBuilder m, float from, float to, float inner, float outer, Color color) =>
        m.Quad(At(from, inner), At(from, outer), At(to, outer), At(to, inner), color);

    static Vector3 At(float turn, float radius) => new(radius * MathF.Sin(turn * MathF.Tau), 0, radius * MathF.Cos(turn * MathF.Tau));
}
