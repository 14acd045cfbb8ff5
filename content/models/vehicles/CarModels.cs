/*
 * Builds six cars from one shared front and variable rears. Build passes a car's rear end and rear
 * axle to its Add method, which calls AddBody for the lower shell and AddCabin for the roof and
 * glass, then adds its own details; the taxi and the police car do this by way of AddSedan. Side
 * views are (z, y) points, and the cabin is a separate, narrower extrusion standing on the body at
 * belt height.
 */
namespace Streethaul.Content;

using static VehicleParts;

/// <summary>Passenger cars, 4 to 4.9 m long. Their paint has the colour of the material's "_Color".</summary>
public static class CarModels
{
    const float HalfWidth = 0.9f, WheelRadius = 0.33f, Bottom = 0.28f, Belt = 0.88f, Front = 2.2f, FrontAxle = 1.36f;

    /// <summary>
    /// Static initialisers run in textual order. The builders read these colours and the cabin
    /// flanks, so keep both above the models, or a builder that runs during initialisation would
    /// see default values.
    /// </summary>
    static readonly Color paint = Palette.Painted(), seam = Palette.Painted(0.68f), lower = Palette.Painted(0.86f);
    static readonly Flanks cabin = new(HalfWidth - 0.06f, Taper: 0.34f, TapersFrom: Belt);

    public static VehicleModel Sedan { get; } = Build("Sedan", -2.3f, -1.36f, AddSedan);
    public static VehicleModel Hatchback { get; } = Build("Hatchback", -1.85f, -1.2f, AddHatchback);
    public static VehicleModel Estate { get; } = Build("Estate", -2.4f, -1.38f, AddEstate);
    public static VehicleModel Pickup { get; } = Build("Pickup", -2.7f, -1.62f, AddPickup);
    /// <summary>
    /// The taxi and the police car need the sedan's rear and rear axle, because AddSedan's cabin
    /// and the front of its boot have fixed z positions that suit those numbers.
    /// </summary>
    public static VehicleModel Taxi { get; } = Build("Taxi", -2.3f, -1.36f, AddTaxi);
    public static VehicleModel Police { get; } = Build("Police", -2.3f, -1.36f, AddPolice);

    /// <summary>
    /// The lambda keeps this car's rear and rearAxle, so the builder, the lamps and the axle list
    /// agree on them. The negative z of the rear panel makes LampPanel add tail, brake and reverse
    /// lamps instead of headlamps.
    /// </summary>
    static VehicleModel Build(string name, float rear, float rearAxle, Action<MeshBuilder, float, float> add) => new(
        name, HalfWidth, WheelRadius, [FrontAxle, rearAxle],
        new LampPanel(Front - 0.01f, HalfWidth, 0.53f, 0.14f, 0.42f), new LampPanel(rear, HalfWidth, 0.62f, 0.16f, 0.44f),
        m => add(m, rear, rearAxle));

    // ---- kinds ----

    static void AddSedan(MeshBuilder m, float rear, float rearAxle)
    {
        AddBody(m, rear, rearAxle, [new(-1.42f, Belt + 0.07f), new(rear + 0.12f, Belt + 0.05f), new(rear + 0.01f, Belt - 0.04f)]);
        // The feet of both screens lie slightly below the top edge of the body, which is at about
        // 0.945 where the rear one stands at 0.93. This leaves no slit between cabin and body.
        AddCabin(m, [new(1.06f, Belt + 0.02f), new(0.3f, 1.4f), new(-0.3f, 1.46f), new(-0.82f, 1.42f), new(-1.62f, Belt + 0.05f)], -0.22f);
    }

    static void AddHatchback(MeshBuilder m, float rear, float rearAxle)
    {
        AddBody(m, rear, rearAxle, [new(rear + 0.1f, Belt + 0.06f), new(rear + 0.01f, Belt - 0.06f)]);
        AddCabin(m, [new(1.06f, Belt + 0.02f), new(0.32f, 1.43f), new(-0.35f, 1.49f), new(-1.3f, 1.45f), new(-1.78f, Belt + 0.03f)], -0.2f);
    }

    static void AddEstate(MeshBuilder m, float rear, float rearAxle)
    {
        AddBody(m, rear, rearAxle, [new(rear + 0.1f, Belt + 0.06f), new(rear + 0.01f, Belt - 0.06f)]);
        AddCabin(
            m, [new(1.06f, Belt + 0.02f), new(0.3f, 1.42f), new(-0.4f, 1.49f), new(-1.95f, 1.47f), new(-2.32f, Belt + 0.03f)],
            -0.22f, -1.22f);
        m.BoxPair(new(0.5f, 1.5f, -1.8f), new(0.545f, 1.53f, 0.1f), Palette.Dark);
    }

    static void AddPickup(MeshBuilder m, float rear, float rearAxle)
    {
        const float floor = 0.68f, wall = 0.07f, cabEnd = -0.95f;
        // The outline drops from the belt to the floor right behind the cab, which leaves the load
        // bed open. Side walls and tailgate are separate boxes that reach 0.05 m below the floor
        // so that they join it.
        AddBody(m, rear, rearAxle, [new(cabEnd, Belt + 0.04f), new(cabEnd, floor), new(rear, floor)]);
        m.BoxPair(new(HalfWidth - wall, floor - 0.05f, rear + 0.01f), new(HalfWidth, Belt + 0.06f, cabEnd), paint, 0.015f);
        m.Box(new(-HalfWidth + wall, floor - 0.05f, rear), new(HalfWidth - wall, Belt + 0.06f, rear + wall), paint, 0.015f);
        m.OnFace(new(cabEnd, floor), new(rear + wall, floor), (-HalfWidth + wall, HalfWidth - wall), Palette.Dark);
        AddCabin(m, [new(1.1f, Belt + 0.02f), new(0.42f, 1.48f), new(-0.1f, 1.54f), new(-0.72f, 1.51f), new(-0.9f, Belt + 0.03f)], -0.16f);
    }

    static void AddTaxi(MeshBuilder m, float rear, float rearAxle)
    {
        AddSedan(m, rear, rearAxle);
        // The base is at 1.45 because the sedan's roof peaks at 1.46. A change to that roof has to
        // be repeated here and in the light bar of AddPolice.
        m.Box(new(-0.24f, 1.45f, -0.42f), new(0.24f, 1.61f, -0.22f), Palette.LitWindow, 0.03f);
        // Odd squares sit 0.06 m higher than even ones, so two rows form a chequered band from z =
        // -1 to 1. Its lift of 0.016 is below the 0.02 of the door handles, which therefore stay
        // visible.
        for (var square = 0; square < 8; square++)
            m.OnFlanks(Rectangle(-1 + square * 0.25f, 0.74f + 0.06f * (square % 2), 0.25f, 0.06f), HalfWidth, Palette.Dark, lift: 0.016f);
    }

    static void AddPolice(MeshBuilder m, float rear, float rearAxle)
    {
        AddSedan(m, rear, rearAxle);
        var blue = Color.Hex("2f62c9");
        m.OnFlanks(Rectangle(-2.05f, 0.7f, 3.95f, 0.1f), HalfWidth, blue, lift: 0.016f);
        m.OnFace(new(0.98f, Belt + 0.035f), new(Front - 0.24f, 0.79f), (-0.5f, 0.5f), blue, 0.15f, 0.85f);
        m.Box(new(-0.56f, 1.45f, -0.42f), new(0.56f, 1.49f, -0.14f), Palette.Dark);
        // The alpha value marks the kind of surface, here a lamp; it isn't a transparency.
        m.BoxPair(new(0.07f, 1.48f, -0.4f), new(0.54f, 1.59f, -0.16f), Color.Hex("2a6bff").WithAlpha(Surface.Lamp), 0.03f);
    }

    // ---- what they share ----

    static void AddBody(MeshBuilder m, float rear, float rearAxle, Vector2[] boot)
    {
        // The points go forwards along the underside, up the nose, back over the bonnet and down
        // the rear. The boot points must therefore run from front to rear and end above the
        // closing point at 0.5.
        Vector2[] outline =
        [
            new(rear + 0.05f, Bottom), .. Outline.WheelArch(rearAxle, WheelRadius, Bottom, ArchPoints),
            .. Outline.WheelArch(FrontAxle, WheelRadius, Bottom, ArchPoints), new(Front - 0.07f, Bottom),
            new(Front, 0.42f), new(Front - 0.02f, 0.68f), new(Front - 0.2f, 0.79f), new(1.02f, Belt + 0.04f), .. boot, new(rear, 0.5f),
        ];
        m.Extrude(outline, HalfWidth, 0.07f, paint);
        // This core blocks the view through the wheel arches, which the extrusion cuts across the
        // whole width. It stops 0.2 m short of the flanks to leave room for the wheels.
        m.Box(new(-HalfWidth + 0.2f, Bottom - 0.06f, rear + 0.3f), new(HalfWidth - 0.2f, 0.6f, Front - 0.3f), Palette.Dark);
        var sillFrom = rearAxle + 0.45f;
        var sillTo = FrontAxle - 0.45f;
        m.OnFlanks(Rectangle(sillFrom, Bottom + 0.07f, sillTo - sillFrom, 0.07f), HalfWidth, Palette.Dark, lift: 0.014f);
        AddEnds(m, rear);
        Mirrors(m, HalfWidth, Belt + 0.06f, 0.72f, paint);
        // Door seams and handles have the same z on every car, whatever its rear. The seam at -0.2
        // continues the pillar between the side windows, so move the two together.
        foreach (var z in (ReadOnlySpan<float>)[0.88f, -0.2f])
            m.OnFlanks(Rectangle(z, 0.42f, 0.02f, 0.42f), HalfWidth, seam);
        foreach (var z in (ReadOnlySpan<float>)[-0.12f, -0.95f])
            m.OnFlanks(Rectangle(z, 0.74f, 0.15f, 0.035f), HalfWidth, Palette.Dark, lift: 0.02f);
    }

    static void AddEnds(MeshBuilder m, float rear)
    {
        m.Box(
            new(-HalfWidth + 0.05f, Bottom - 0.03f, Front - 0.14f),
            new(HalfWidth - 0.05f, Bottom + 0.14f, Front + 0.05f), Palette.Dark, 0.03f);
        m.Box(
            new(-HalfWidth + 0.05f, Bottom - 0.03f, rear - 0.05f),
            new(HalfWidth - 0.05f, Bottom + 0.14f, rear + 0.14f), Palette.Dark, 0.03f);
        // The grille ends at x = 0.36 because the front lamps begin at 0.9 - 0.1 - 0.42 = 0.38.
        m.OnFace(new(Front, 0.5f), new(Front - 0.02f, 0.68f), (-0.36f, 0.36f), Palette.Dark, 0.1f, 0.9f, lift: 0.02f);
        m.OnFace(new(Front, 0.5f), new(Front - 0.02f, 0.68f), (-0.33f, 0.33f), Palette.Steel, 0.42f, 0.56f, lift: 0.026f);
        NumberPlates(m, Front + 0.05f, rear, Bottom + 0.01f, 0.62f);
    }

    /// <param name="roof">Five points of the side view: foot and top of the
    /// windscreen, end of the roof, top and foot of the rear window.</param>
    /// <param name="pillars">Z of the pillars between the side windows, from the front.</param>
    static void AddCabin(MeshBuilder m, Vector2[] roof, params ReadOnlySpan<float> pillars)
    {
        m.Extrude(roof, cabin, 0.05f, paint);
        const float bottom = Belt + 0.08f, top = 1.37f, half = 0.035f;
        // The outer window edges follow the slope of the screens, moved inwards to leave a painted
        // pillar. For the sedan, the front edge runs from z = 0.85 at the bottom to 0.25 at the
        // top.
        var screenLow = ZAt(roof[0], roof[1], bottom) - 0.12f;
        var screenHigh = ZAt(roof[0], roof[1], top) - 0.1f;
        var rearLow = ZAt(roof[4], roof[3], bottom) + 0.13f;
        var rearHigh = ZAt(roof[4], roof[3], top) + 0.1f;
        // One more window than there are pillars: the sedan's single pillar at -0.22 gives panes
        // from the windscreen to -0.185 and from -0.255 to the rear window. Pillars must be listed
        // in falling z.
        for (var i = 0; i <= pillars.Length; i++)
        {
            var (frontLow, frontHigh) = i == 0 ? (screenLow, screenHigh) : (pillars[i - 1] - half, pillars[i - 1] - half);
            var (backLow, backHigh) = i == pillars.Length ? (rearLow, rearHigh) : (pillars[i] + half, pillars[i] + half);
            // Leaves out a pane less than 0.2 m long, measured along its lower edge.
            if (frontLow - backLow < 0.2f)
                continue;
            m.OnFlanks([new(backLow, bottom), new(frontLow, bottom), new(frontHigh, top), new(backHigh, top)], cabin, Palette.Glass);
        }
        m.OnFace(roof[0], roof[1], (-0.77f, 0.77f), Palette.Glass, 0.08f, 0.94f, endX: (-0.61f, 0.61f));
        // This face runs from top to foot, unlike the windscreen, so the narrow width comes first
        // and the wide one is endX.
        m.OnFace(roof[3], roof[4], (-0.61f, 0.61f), Palette.Glass, 0.08f, 0.88f, endX: (-0.77f, 0.77f));
    }

    /// <summary>
    /// Interpolates z linearly along the edge from low to high, and extends the line for a y
    /// outside it. The two points must differ in height, or it divides by zero.
    /// </summary>
    static float ZAt(Vector2 low, Vector2 high, float y) => low.X + (high.X - low.X) * (y - low.Y) / (high.Y - low.Y);
}
