/*
 * Builds one bus from an extruded side outline with flat panels and boxes laid on it. The
 * VehicleModel receives AddBody as its builder, and AddBody calls AddSides for the windows and
 * doors. Outline points are (z, y) pairs, with +z towards the front.
 */
namespace Streethaul.Content;

/// <summary>A city bus, 12 m long, with its doors on the right.</summary>
public static class BusModel
{
    const float HalfWidth = 1.27f, WheelRadius = 0.48f, Bottom = 0.36f, Roof = 3, Front = 6, Rear = -6, FrontAxle = 3.3f, RearAxle = -2.8f;

    /// <summary>
    /// The rear panel is 0.5 m high but only 0.2 m wide, so LampPanel stacks its lamps there; at
    /// the front they lie side by side.
    /// </summary>
    public static VehicleModel Bus { get; } = new("Bus", HalfWidth, WheelRadius, [FrontAxle, RearAxle],
        new LampPanel(Front, HalfWidth, 0.72f, 0.18f, 0.46f), new LampPanel(Rear, HalfWidth, 0.85f, 0.5f, 0.2f), AddBody);

    static void AddBody(MeshBuilder m)
    {
        Vector2 screenFoot = new(Front - 0.02f, 1.15f), screenTop = new(Front - 0.18f, 2.75f);
        Vector2[] outline =
        [
            new(Rear, Bottom), .. Outline.WheelArch(RearAxle, WheelRadius, Bottom, VehicleParts.ArchPoints),
            .. Outline.WheelArch(FrontAxle, WheelRadius, Bottom, VehicleParts.ArchPoints), new(Front - 0.05f, Bottom), new(Front, 0.6f),
            screenFoot, screenTop, new(Front - 0.45f, Roof), new(Rear + 0.2f, Roof), new(Rear, Roof - 0.2f),
        ];
        m.Extrude(outline, HalfWidth, 0.09f, Palette.Painted());
        AddSides(m);
        m.OnFace(screenFoot, screenTop, (-1.12f, 1.12f), Palette.Glass, 0.02f, 0.78f);
        // The sign starts at a share of 0.8, which is y = 1.15 + 0.8 * 1.6 = 2.43, just above the
        // glass. Its bright strip has more lift than the dark field, so it stays in front.
        m.OnFace(screenFoot, screenTop, (-0.8f, 0.8f), Palette.Dark, 0.8f, 0.98f, lift: 0.02f);
        m.OnFace(screenFoot, screenTop, (-0.6f, 0.5f), Palette.Indicator, 0.84f, 0.94f, lift: 0.03f);
        m.OnFace(new(Rear, 2.5f), new(Rear, 1.5f), (-0.95f, 0.95f), Palette.Glass, lift: 0.02f);
        m.Box(new(-0.9f, Roof, -2.6f), new(0.9f, Roof + 0.22f, -0.2f), Palette.Painted(0.85f), 0.05f);
        VehicleParts.NumberPlates(m, Front, Rear, 0.45f, 0.62f);
        m.BoxPair(new(HalfWidth + 0.02f, 1.75f, Front - 0.05f), new(HalfWidth + 0.24f, 2.2f, Front + 0.08f), Palette.Dark);
    }

    static void AddSides(MeshBuilder m)
    {
        const float width = 1.28f, gap = 0.09f;
        const int frontDoor = 0, middleDoor = 4;
        // Here z is the rear edge of a bay. It starts at 3.97 and falls by 1.37, giving eight bays
        // down to -5.62. Door bays 0 and 4 lie clear of the wheels, so check them after changing
        // an axle or the width.
        for (var (bay, z) = (0, Front - 0.75f - width); z > Rear + 0.25f; bay++, z -= width + gap)
        {
            var isDoor = bay is frontDoor or middleDoor;
            m.OnFlanks(Pane(z, width, 1.25f), HalfWidth, Palette.Glass, side: isDoor ? -1 : 0);
            if (!isDoor)
                continue;
            // Two leaves of 0.61 m with 0.06 m between them fill the 1.28 m of a bay.
            m.OnFlanks(Pane(z, width / 2 - 0.03f, 0.45f), HalfWidth, Palette.Glass * 1.25f, side: 1);
            m.OnFlanks(Pane(z + width / 2 + 0.03f, width / 2 - 0.03f, 0.45f), HalfWidth, Palette.Glass * 1.25f, side: 1);
        }
        m.OnFlanks(
            [new(Rear + 0.1f, 2.62f), new(Front - 0.45f, 2.62f), new(Front - 0.45f, 2.74f), new(Rear + 0.1f, 2.74f)],
            HalfWidth,
            Palette.White);
    }

    static Vector2[] Pane(float z, float width, float bottom) =>
        [new(z, bottom), new(z + width, bottom), new(z + width, 2.45f), new(z, 2.45f)];
}
