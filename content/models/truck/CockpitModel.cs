namespace Streethaul.Content;

using static CockpitShape;

/// <summary>What the driver sees of his cab from inside.</summary>
public static class CockpitModel
{
    const int RimParts = 14;
    const float RimRadius = 0.23f, RimThickness = 0.018f;

    static readonly Color soft = Color.Hex("848d98"), hard = Color.Hex("4f5761"), trim = Color.Hex("aab1ba"), cloth = Color.Hex("a8aeb5");

    public static Mesh Interior { get; } = BuildInterior();
    public static Mesh SteeringWheelMesh { get; } = BuildSteeringWheel();
    public static Mesh Needle { get; } = BuildNeedle();
    public static Mesh ScreenMesh { get; } = BuildScreen();
    public static Mesh BrakeLampMesh { get; } = BuildBrakeLamp();
    public static Mesh Windscreen { get; } = BuildWindscreen();

    static Mesh BuildInterior()
    {
        var m = new MeshBuilder();
        AddDashboard(m);
        AddDial(m);
        AddFrameAroundWindscreen(m);
        AddDoors(m);
        return m.ToMesh("Cockpit");
    }

    static void AddDashboard(MeshBuilder m)
    {
        Vector2[] board = [new(2.42f, 1.2f), new(2.8f, 1.2f), new(2.8f, 1.93f), new(2.55f, 1.98f), new(2.4f, 1.92f), new(2.36f, 1.7f)];
        m.Extrude(board, 1.18f, 0, soft);
        Vector2[] hood = [new(2.48f, 1.9f), new(2.66f, 1.9f), new(2.64f, 2.17f), new(2.44f, 2.19f), new(2.44f, 2.165f), new(2.505f, 2.16f)];
        m.Extrude(hood, new Flanks(0.24f, CenterX: TruckShape.DriverEye.X), 0, hard);
        var screen = new MeshBuilder();
        screen.Box(new(-ScreenWidth / 2 - 0.02f, -ScreenHeight / 2 - 0.02f, 0.004f), new(ScreenWidth / 2 + 0.02f, ScreenHeight / 2 + 0.02f, 0.04f), hard);
        m.Add(screen, Screen, ScreenYaw);
        foreach (var x in (ReadOnlySpan<float>)[0.45f, 0.62f, 0.79f]) m.OnFace(new(2.4f, 1.92f), new(2.36f, 1.7f), (x, x + 0.12f), hard, 0.15f, 0.5f);
        for (var button = 0; button < 5; button++)
            m.OnFace(new(2.4f, 1.92f), new(2.36f, 1.7f), (-0.12f + button * 0.06f, -0.08f + button * 0.06f), trim, 0.3f, 0.45f);
    }

    static void AddDial(MeshBuilder m)
    {
        var dial = new MeshBuilder();
        dial.Lathe([new(DialRadius + 0.012f, 0, trim), new(DialRadius + 0.012f, 0.008f, trim), new(DialRadius, 0.01f, hard), new(0, 0.01f, hard)], 16,
            LatheShape.Along(new(0, 0, 0.016f), -Vector3.UnitZ));
        const int steps = 13;
        for (var step = 0; step < steps; step++)
        {
            var isLong = step % 2 == 0;
            var mark = new MeshBuilder();
            mark.Quad(new(-0.003f, isLong ? 0.08f : 0.088f, 0.004f), new(-0.003f, 0.1f, 0.004f), new(0.003f, 0.1f, 0.004f), new(0.003f, isLong ? 0.08f : 0.088f, 0.004f),
                (step > steps - 4 ? Palette.SignRed : Palette.White).WithAlpha(Surface.Lamp));
            dial.Add(mark, Matrix4x4.CreateRotationZ(Rotations.Radians(DialSweep - 2 * DialSweep * step / (steps - 1))));
        }
        m.Add(dial, Tilted(DialTilt) * Matrix4x4.CreateTranslation(SpeedDial));
    }

    static void AddFrameAroundWindscreen(MeshBuilder m)
    {
        Vector2[] pillar = [new(2.74f, 1.9f), new(2.84f, 1.9f), new(2.6f, 3), new(2.5f, 3)];
        foreach (var side in (ReadOnlySpan<int>)[1, -1]) m.Extrude(pillar, new Flanks(0.05f, CenterX: side * 1.15f), 0, cloth);
        m.Box(new(-1.2f, 2.9f, 2.3f), new(1.2f, 3.05f, 2.64f), cloth);
        m.Box(new(-1.2f, 3, 0.75f), new(1.2f, 3.08f, 2.5f), cloth * 1.15f);
        m.BoxPair(new(0.15f, 2.8f, 2.5f), new(0.95f, 2.9f, 2.53f), soft);
    }

    static void AddDoors(MeshBuilder m)
    {
        m.BoxPair(new(1.13f, 1.1f, 1.1f), new(1.22f, 1.86f, 2.78f), soft);
        m.BoxPair(new(1.06f, 1.62f, 1.4f), new(1.14f, 1.7f, 2.3f), hard);
        m.BoxPair(new(1.14f, 1.8f, 0.7f), new(1.22f, 3.02f, 1.24f), cloth);
        m.Box(new(-1.2f, 1.1f, 0.68f), new(1.2f, 3.02f, 0.76f), cloth);
        m.Box(new(0.25f, 1.2f, 1.2f), new(0.85f, 1.62f, 1.85f), hard, 0.05f);
        m.Box(new(0.25f, 1.5f, 1.05f), new(0.85f, 2.35f, 1.22f), hard, 0.05f);
    }

    static Mesh BuildSteeringWheel()
    {
        var m = new MeshBuilder();
        for (var part = 0; part < RimParts; part++)
            for (var corner = 0; corner < 4; corner++)
                m.Quad(OnRim(part, corner), OnRim(part, corner + 1), OnRim(part + 1, corner + 1), OnRim(part + 1, corner), hard);
        foreach (var angle in (ReadOnlySpan<float>)[180, 300, 60])
        {
            var spoke = new MeshBuilder();
            spoke.Box(new(-0.02f, 0.03f, -0.006f), new(0.02f, RimRadius, 0.01f), trim);
            m.Add(spoke, Matrix4x4.CreateRotationZ(Rotations.Radians(angle)));
        }
        m.Lathe([new(0.07f, 0, hard), new(0.06f, 0.03f, soft), new(0, 0.035f, soft)], 8, LatheShape.Along(new(0, 0, 0.01f), -Vector3.UnitZ));
        return m.ToMesh("SteeringWheel");
    }

    static Vector3 OnRim(int part, int corner)
    {
        var (angle, around) = (2 * MathF.PI * part / RimParts, MathF.PI / 2 * corner);
        var radius = RimRadius + RimThickness * MathF.Cos(around);
        return new Vector3(radius * MathF.Cos(angle), radius * MathF.Sin(angle), RimThickness * MathF.Sin(around));
    }

    static Mesh BuildNeedle()
    {
        var m = new MeshBuilder();
        m.Triangle(new(-0.005f, -0.015f, 0), new(0, 0.092f, 0), new(0.005f, -0.015f, 0), Palette.Indicator);
        return m.ToMesh("SpeedNeedle");
    }

    static Mesh BuildWindscreen()
    {
        var m = new MeshBuilder();
        const float side = 1.12f, low = 1.9f, high = 2.95f;
        m.Quad(new(-side, low, 2.78f), new(-side, high, 2.55f), new(side, high, 2.55f), new(side, low, 2.78f), Color.White);
        var mesh = m.ToMesh("Windscreen");
        mesh.Uv = [new(-side, low), new(-side, high), new(side, high), new(side, low)];
        return mesh;
    }

    /// <summary>Faces the driver; its first texture coordinates run over the whole picture.</summary>
    static Mesh BuildScreen()
    {
        var m = new MeshBuilder();
        var (x, y) = (ScreenWidth / 2, ScreenHeight / 2);
        m.Quad(new(-x, -y, 0), new(-x, y, 0), new(x, y, 0), new(x, -y, 0), Color.White);
        var mesh = m.ToMesh("CockpitScreen");
        mesh.Uv = [new(0, 1), new(0, 0), new(1, 0), new(1, 1)];
        return mesh;
    }

    static Mesh BuildBrakeLamp()
    {
        var m = new MeshBuilder();
        m.Quad(new(-0.014f, -0.01f, 0), new(-0.014f, 0.01f, 0), new(0.014f, 0.01f, 0), new(0.014f, -0.01f, 0), Palette.TailLamp);
        return m.ToMesh("CockpitBrakeLamp");
    }

    static Matrix4x4 Tilted(float degrees) => Matrix4x4.CreateRotationX(Rotations.Radians(degrees));
}
