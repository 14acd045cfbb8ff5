/*
 * Builds the workshop hall as three meshes, once, when the class is first used: the solid hall,
 * its ceiling, and dark panes for the night. The parts are boxes, rods and quads placed by shared
 * constants, with the floor's top at y = 0. Windows, pillars and roof beams follow a grid of 4.8
 * m, which is written out in each loop, so a new spacing must go into all of them. What belongs to
 * the gate wall's windows is built as if for the window wall and then turned into place.
 */
namespace Streethaul.Content;

/// <summary>
/// A workshop hall: a wall with windows at -z, one with a gate to the yard at +x, and two plain walls.
/// The plain walls are only seen during the power wash, when the player turns the camera.
/// </summary>
static class GarageHall
{
    public const float East = 13, South = -11;
    /// <summary>
    /// GateFrom and GateTo are z values, so the gate is 7.5 m wide. Thick is added outwards: the
    /// walls' inner faces lie exactly at West, East, South and North.
    /// </summary>
    const float West = -14, North = 20, Height = 9, Thick = 0.35f, GateFrom = -8.5f, GateTo = -1, GateHeight = 5.4f;
    const float WindowBottom = 3.3f, WindowTop = 5.5f;

    /// <summary>
    /// These colours must stay above the mesh properties. Static initialisers run from top to
    /// bottom, so meshes built earlier would get default colours.
    /// </summary>
    static readonly Color wall = Color.Hex("b4b2ab"),
        socket = Color.Hex("4f6472"),
        floor = Color.Hex("9a9ca3"),
        joint = Color.Hex("8b8d95"),
        steel = Color.Hex("5b6670"),
        yellow = Color.Hex("f2c230"),
        pane = Color.Hex("bcd8e2"),
        frame = Color.Hex("e6e3da");

    public static Mesh Mesh { get; } = Build();

    /// <summary>A separate mesh, because it must cast no shadow: the hall is lit by the sun alone.</summary>
    public static Mesh Ceiling { get; } = BuildCeiling();

    /// <summary>Darkness before the gate and behind the window panes. It is shown at night.</summary>
    public static Mesh Night { get; } = BuildNight();

    static Mesh BuildNight()
    {
        var m = new MeshBuilder();
        // The panes take the same x and heights as AddWindow. They lie 0.08 m inside the wall,
        // just in front of the glass, which ends at 0.07 m.
        for (var x = -12f; x < 12; x += 4.8f)
            AddNight(m, new(x + 0.6f, WindowBottom), new(x + 4.2f, WindowTop), South + 0.08f);
        var besideGate = new MeshBuilder();
        for (var x = 0.2f; x < North - 4; x += 4.8f)
            AddNight(besideGate, new(x + 0.6f, WindowBottom), new(x + 4.2f, WindowTop), South + 0.08f);
        AddNight(besideGate, new(GateFrom, 0), new(GateTo, GateHeight), South - Thick);
        // The turn takes z = South = -11 to x = 11, and the shift of East + South = 2 brings it to
        // x = 13, which is East. The old x becomes z, so GateFrom and GateTo can be used as they
        // are. The gate's pane at South - Thick lands on the wall's outer face.
        m.Add(besideGate, new Vector3(East + South, 0, 0), yaw: -90);
        return m.ToMesh("GarageNight");
    }

    static void AddNight(MeshBuilder m, Vector2 low, Vector2 high, float z) =>
        m.Quad(new(low, z), new(low.X, high.Y, z), new(high, z), new(high.X, low.Y, z), Color.Hex("141d33").WithAlpha(0.84f));

    static Mesh BuildCeiling()
    {
        var m = new MeshBuilder();
        // Each sheet is 3.8 m wide in a step of 4.8 m, which leaves gaps of 1 m. The first starts
        // 0.4 m before South and so covers the top of that wall.
        for (var z = South; z < North; z += 4.8f)
        {
            // The gaps between the sheets are the skylights.
            m.Box(new(West, Height, z - 0.4f), new(East + Thick, Height + 0.1f, z + 3.4f), frame);
            m.Box(new(West, Height - 0.2f, z + 1.4f), new(East, Height, z + 1.7f), steel);
        }
        for (var x = -12f; x <= 12.1f; x += 4.8f)
            m.Box(new(x - 0.16f, Height - 0.12f, South), new(x + 0.16f, Height, North), steel);
        return m.ToMesh("GarageCeiling");
    }

    static Mesh Build()
    {
        var m = new MeshBuilder();
        AddFloor(m);
        AddWindowWall(m);
        AddGateWall(m);
        AddGateWallFittings(m);
        AddPlainWalls(m);
        return m.ToMesh("GarageHall");
    }

    /// <summary>
    /// Adds the things that are seen behind the truck in every menu. They are built along x, like the window wall, and then rotated.
    /// </summary>
    static void AddGateWallFittings(MeshBuilder m)
    {
        var part = new MeshBuilder();
        // Starts at 0.2 to stay clear of the gate, which ends at -1. The bays start at 0.2, 5, 9.8
        // and 14.6, and the last window ends at 18.8, before North.
        for (var x = 0.2f; x < North - 4; x += 4.8f)
        {
            part.Box(new(x - 0.16f, 0, South), new(x + 0.16f, Height, South + 0.3f), steel, 0.03f);
            AddWindow(part, x + 0.6f, x + 4.2f);
        }
        part.Rod(new(0.2f, 6.1f, South + 0.4f), new(North, 6.1f, South + 0.4f), 0.09f, 0.09f, 6, Color.Hex("c8563f"));
        m.Add(part, new Vector3(East + South, 0, 0), yaw: -90);
    }

    static void AddPlainWalls(MeshBuilder m)
    {
        m.Box(new(West - Thick, 0, South), new(West, Height, North), wall);
        m.Box(new(West, 0, South), new(West + 0.04f, 1.1f, North), socket);
        // The stripe stands out 0.05 m and the socket below it 0.04 m, so neither lies in the
        // plane of the wall.
        m.Box(new(West, 1.1f, South), new(West + 0.05f, 1.18f, North), yellow);
        m.Box(new(West - Thick, 0, North), new(East + Thick, Height, North + Thick), wall);
        m.Box(new(West, 0, North - 0.04f), new(East, 1.1f, North), socket);
        m.Box(new(West, 1.1f, North - 0.05f), new(East, 1.18f, North), yellow);
        for (var x = -12f; x <= 12.1f; x += 4.8f)
            m.Box(new(x - 0.16f, 0, North - 0.3f), new(x + 0.16f, Height, North), steel, 0.03f);
    }

    static void AddFloor(MeshBuilder m)
    {
        m.Box(new(West, -0.1f, South), new(East, 0, North), floor);
        // The joints rise 4 mm above the floor, as they would flicker if they lay in its plane.
        for (var x = West + 3; x < East; x += 4)
            m.Box(new(x, 0, South), new(x + 0.05f, 0.004f, North), joint);
        for (var z = South + 3; z < North; z += 4)
            m.Box(new(West, 0, z), new(East, 0.004f, z + 0.05f), joint);
    }

    static void AddWindowWall(MeshBuilder m)
    {
        m.Box(new(West, 0, South - Thick), new(East + Thick, Height, South), wall);
        m.Box(new(West, 0, South), new(East, 1.1f, South + 0.04f), socket);
        m.Box(new(West, 1.1f, South), new(East, 1.18f, South + 0.05f), yellow);
        for (var x = -12f; x < 12; x += 4.8f)
            AddWindow(m, x + 0.6f, x + 4.2f);
        // Six pillars frame five windows. The limit is 12.1 and not 12 because the sum of the
        // float steps may end slightly above 12, and the last pillar would be lost.
        for (var x = -12f; x <= 12.1f; x += 4.8f)
            m.Box(new(x - 0.16f, 0, South), new(x + 0.16f, Height, South + 0.3f), steel, 0.03f);
        m.Rod(new(West, 6.1f, South + 0.4f), new(East, 6.1f, South + 0.4f), 0.09f, 0.09f, 6, Color.Hex("c8563f"));
    }

    static void AddWindow(MeshBuilder m, float from, float to)
    {
        // The wall behind has no opening: a window is a frame plate on its inner face, with panes
        // that stand out 0.02 m further.
        m.Box(new(from - 0.1f, WindowBottom - 0.1f, South), new(to + 0.1f, WindowTop + 0.1f, South + 0.05f), frame);
        for (var i = 0; i < 3; i++)
            for (var row = 0; row < 2; row++)
            {
                var width = (to - from) / 3;
                var height = (WindowTop - WindowBottom) / 2;
                // The inset of 0.04 m on each side lets 0.08 m of the frame show between panes.
                // The factor is 0.94, 0.99 or 1.04, and panes side by side or above each other
                // never share one.
                m.Box(new(from + i * width + 0.04f, WindowBottom + row * height + 0.04f, South),
                    new(from + (i + 1) * width - 0.04f, WindowBottom + (row + 1) * height - 0.04f, South + 0.07f),
                    pane * (0.94f + 0.05f * ((i + row) % 3)));
            }
    }

    /// <summary>The gate is rolled up, so that the yard can be seen through it.</summary>
    static void AddGateWall(MeshBuilder m)
    {
        m.Box(new(East, 0, South), new(East + Thick, Height, GateFrom), wall);
        m.Box(new(East, 0, GateTo), new(East + Thick, Height, North), wall);
        m.Box(new(East, GateHeight, GateFrom), new(East + Thick, Height, GateTo), wall);
        m.Box(new(East - 0.04f, 0, GateTo + 0.3f), new(East, 1.1f, North), socket);
        m.Box(new(East - 0.05f, 1.1f, GateTo + 0.3f), new(East, 1.18f, North), yellow);
        m.Box(new(East - 0.5f, GateHeight, GateFrom - 0.2f), new(East, GateHeight + 0.75f, GateTo + 0.2f), steel, 0.1f);
        // Twelve blocks of 0.45 m make 5.4 m, which is GateHeight. Change the count or the block
        // if the gate's height changes.
        foreach (var z in (ReadOnlySpan<float>)[GateFrom, GateTo])
            for (var i = 0; i < 12; i++)
                m.Box(
                    new(East - 0.12f, i * 0.45f, z - 0.15f),
                    new(East + 0.02f, (i + 1) * 0.45f, z + 0.15f),
                    i % 2 == 0 ? yellow : Palette.Dark);
        // Three slats still hang out of the roll, each darker than the one above. The lowest ends
        // at 5.4 - 0.9 = 4.5 m, which is the height left to pass through.
        for (var i = 0; i < 3; i++)
            m.Box(new(East + 0.1f, GateHeight - (i + 1) * 0.3f, GateFrom),
                new(East + 0.18f, GateHeight - i * 0.3f - 0.03f, GateTo), frame * (0.95f - 0.03f * i));
    }
}
