namespace Streethaul.Content;

using static CockpitShape;

/// <summary>The parts of the cab that the driver sees from inside.</summary>
public static class CockpitModel
{
    const int RimParts = 24;
    const float RimRadius = 0.23f, RimThickness = 0.017f;

    static readonly Color soft = Color.Hex("565c66"), hard = Color.Hex("2c3037"), trim = Color.Hex("c2c7cd");
    static readonly Color cloth = Color.Hex("cfc4b0"), leather = Color.Hex("96694a");

    public static Mesh Interior { get; } = BuildInterior();
    public static Mesh SteeringWheelMesh { get; } = BuildSteeringWheel();
    public static Mesh Needle { get; } = BuildNeedle();
    public static Mesh ScreenMesh { get; } = BuildScreen();
    public static Mesh BrakeLampMesh { get; } = BuildBrakeLamp();
    public static Mesh ArrowLeft { get; } = BuildArrow("CockpitArrowLeft", -1);
    public static Mesh ArrowRight { get; } = BuildArrow("CockpitArrowRight", 1);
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
        Vector2 lip = new(2.56f, 1.95f), shelf = new(2.47f, 1.83f), edge = new(2.34f, 1.79f), knee = new(2.31f, 1.6f);
        m.Extrude([new(2.42f, 1.2f), new(2.8f, 1.2f), new(2.8f, 1.93f), lip, shelf, edge, knee], 1.18f, 0, soft);
        m.OnFace(shelf, edge, (-1.18f, 1.18f), leather, lift: 0.002f);
        m.OnFace(edge, knee, (-1.18f, 1.18f), trim, 0, 0.06f, lift: 0.002f);
        foreach (var x in (ReadOnlySpan<float>)[-1.06f, 0.34f, 0.56f, 0.9f])
        {
            m.OnFace(lip, shelf, (x, x + 0.18f), trim, 0.14f, 0.86f, lift: 0.002f);
            for (var slot = 0; slot < 3; slot++)
                m.OnFace(lip, shelf, (x + 0.008f, x + 0.172f), hard, 0.19f + slot * 0.22f, 0.37f + slot * 0.22f, lift: 0.004f);
        }
        AddHood(m);
        var screen = new MeshBuilder();
        screen.Box(
            new(-ScreenWidth / 2 - 0.012f, -ScreenHeight / 2 - 0.1f, 0.004f),
            new(ScreenWidth / 2 + 0.012f, ScreenHeight / 2 + 0.012f, 0.03f),
            hard);
        for (var button = 0; button < 5; button++)
            screen.Box(
                new(-0.16f + button * 0.068f, -0.135f, -0.004f),
                new(-0.112f + button * 0.068f, -0.112f, 0.004f),
                button == 2 ? Palette.SignRed : trim);
        m.Add(screen, Screen, ScreenYaw);
    }

    /// <summary>Adds an arch over the dial. It is no higher than the steering wheel in front of it, so it doesn't hide the road.</summary>
    static void AddHood(MeshBuilder m)
    {
        const int steps = 8;
        static Vector3 On(int step, float size, float z) =>
            new(SpeedDial.X - 0.25f * size * MathF.Cos(MathF.PI * step / steps),
                1.84f + 0.29f * size * MathF.Sqrt(MathF.Abs(MathF.Sin(MathF.PI * step / steps))), z);
        for (var i = 0; i < steps; i++)
        {
            m.Triangle(On(0, 0, 2.51f), On(i, 1, 2.51f), On(i + 1, 1, 2.51f), hard);
            m.Quad(On(i, 0.94f, 2.46f), On(i, 1, 2.46f), On(i + 1, 1, 2.46f), On(i + 1, 0.94f, 2.46f), trim * 0.7f);
            m.Quad(On(i, 1, 2.46f), On(i, 0.85f, 2.7f), On(i + 1, 0.85f, 2.7f), On(i + 1, 1, 2.46f), soft);
        }
    }

    static void AddDial(MeshBuilder m)
    {
        var dial = new MeshBuilder();
        dial.Lathe(
            [new(DialRadius + 0.012f, 0, trim), new(DialRadius + 0.012f, 0.008f, trim), new(DialRadius, 0.01f, hard), new(0, 0.01f, hard)],
            24,
            LatheShape.Along(new(0, 0, 0.016f), -Vector3.UnitZ));
        const int steps = 13;
        for (var step = 0; step < steps; step++)
        {
            var from = DialRadius * (step % 2 == 0 ? 0.76f : 0.85f);
            var to = DialRadius * 0.95f;
            var mark = new MeshBuilder();
            mark.Quad(new(-0.002f, from, 0.004f), new(-0.002f, to, 0.004f), new(0.002f, to, 0.004f), new(0.002f, from, 0.004f),
                (step > steps - 4 ? Palette.SignRed : Palette.White).WithAlpha(Surface.Lamp));
            dial.Add(mark, Matrix4x4.CreateRotationZ(Rotations.Radians(DialSweep - 2 * DialSweep * step / (steps - 1))));
        }
        m.Add(dial, Tilted(DialTilt) * Matrix4x4.CreateTranslation(SpeedDial));
    }

    static void AddFrameAroundWindscreen(MeshBuilder m)
    {
        Vector2[] pillar = [new(2.76f, 1.9f), new(2.83f, 1.9f), new(2.59f, 3), new(2.52f, 3)];
        foreach (var side in (ReadOnlySpan<int>)[1, -1])
            m.Extrude(pillar, new Flanks(0.035f, CenterX: side * 1.165f), 0.012f, soft);
        m.Box(new(-1.2f, 2.93f, 2.3f), new(1.2f, 3.05f, 2.64f), cloth);
        m.Box(new(-1.2f, 3, 0.75f), new(1.2f, 3.08f, 2.5f), cloth * 1.15f);
        m.BoxPair(new(0.2f, 2.905f, 2.38f), new(0.9f, 2.93f, 2.6f), leather, 0.008f);
        foreach (var x in (ReadOnlySpan<float>)[-0.25f, 0.75f])
            m.Rod(new(x, 1.9f, 2.84f), new(x - 0.7f, 1.97f, 2.82f), 0.012f, 0.008f, 4, hard);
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
                m.Quad(OnRim(part, corner), OnRim(part, corner + 1), OnRim(part + 1, corner + 1), OnRim(part + 1, corner),
                    part is 5 or 6 ? leather : hard * 1.25f);
        foreach (var angle in (ReadOnlySpan<float>)[180, 270, 90])
        {
            var spoke = new MeshBuilder();
            spoke.Box(new(-0.02f, 0.03f, -0.006f), new(0.02f, RimRadius, 0.01f), soft);
            m.Add(spoke, Matrix4x4.CreateRotationZ(Rotations.Radians(angle)));
        }
        m.Lathe([new(0.062f, 0, hard), new(0.052f, 0.03f, soft), new(0.024f, 0.034f, trim), new(0, 0.036f, trim)], 12,
            LatheShape.Along(new(0, 0, 0.01f), -Vector3.UnitZ));
        return m.ToMesh("SteeringWheel");
    }

    static Vector3 OnRim(int part, int corner)
    {
        var angle = 2 * MathF.PI * part / RimParts;
        var around = MathF.PI / 2 * corner;
        var radius = RimRadius + RimThickness * MathF.Cos(around);
        return new Vector3(radius * MathF.Cos(angle), radius * MathF.Sin(angle), RimThickness * MathF.Sin(around));
    }

    static Mesh BuildNeedle()
    {
        var m = new MeshBuilder();
        m.Triangle(new(-0.005f, -0.015f, 0), new(0, DialRadius * 0.88f, 0), new(0.005f, -0.015f, 0), Palette.Indicator);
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

    /// <summary>The screen faces the driver. Its texture coordinates cover the whole picture.</summary>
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

    /// <summary>The lamp that shows a turn signal. Both arrows together are the hazard lights.</summary>
    static Mesh BuildArrow(string name, int side)
    {
        const float length = 0.026f, head = 0.023f, shaft = 0.01f;
        var green = Color.Hex("35e06a").WithAlpha(Surface.Lamp);
        var m = new MeshBuilder();
        Vector3 tip = new(side * length, 0, 0), up = new(0, head, 0), down = new(0, -head, 0);
        m.Triangle(side < 0 ? tip : down, up, side < 0 ? down : tip, green);
        var left = side < 0 ? 0 : -length;
        m.Quad(new(left, -shaft, 0), new(left, shaft, 0), new(left + length, shaft, 0), new(left + length, -shaft, 0), green);
        return m.ToMesh(name);
    }

    static Matrix4x4 Tilted(float degrees) => Matrix4x4.CreateRotationX(Rotations.Radians(degrees));
}
