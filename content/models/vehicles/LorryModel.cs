/*
 * Builds a lorry from three groups that don't share an outline: a cab extruded from its side view,
 * a plain load box, and the chassis parts that join them. AddBody is the builder given to the
 * VehicleModel and calls AddCab and AddBox first. CabEnd and Floor tie the groups together, so
 * changing either moves parts in more than one method.
 */
namespace Streethaul.Content;

using static VehicleParts;

/// <summary>A small lorry with a box body, 7 m long.</summary>
public static class LorryModel
{
    const float HalfWidth = 1.1f, WheelRadius = 0.42f, Bottom = 0.42f, Front = 3.4f, Rear = -3.6f, FrontAxle = 2.45f, RearAxle = -2.05f;
    const float CabEnd = 1.55f, CabRoof = 2.35f, Floor = 0.95f, BoxRoof = 3.15f;

    static readonly Flanks cab = new(HalfWidth - 0.05f, Taper: 0.08f, TapersFrom: 1.2f);

    /// <summary>
    /// The front panel uses the cab's half width of 1.05, not the box's 1.1. Its lamps then begin
    /// at x = 1.05 - 0.1 - 0.4 = 0.55, right where the grille in AddCab ends.
    /// </summary>
    public static VehicleModel BoxLorry { get; } = new("BoxLorry", HalfWidth, WheelRadius, [FrontAxle, RearAxle],
        new LampPanel(Front, HalfWidth - 0.05f, 0.66f, 0.17f, 0.4f), new LampPanel(Rear, HalfWidth, 0.66f, 0.16f, 0.48f), AddBody);

    static void AddBody(MeshBuilder m)
    {
        AddCab(m);
        AddBox(m);
        // The chassis beam reaches 0.3 m under the cab and so bridges the 0.1 m gap between cab
        // and box. Its top at 0.89 overlaps the box's underframe, which starts at 0.87.
        m.Box(new(-0.5f, 0.55f, Rear + 0.05f), new(0.5f, Floor - 0.06f, CabEnd + 0.3f), Palette.Dark);
        m.BoxPair(new(0.62f, 0.5f, RearAxle + 0.75f), new(HalfWidth - 0.06f, 0.84f, FrontAxle - 1), Palette.Steel * 0.75f, 0.03f);
        // This bar is the backing for the rear lamps, which span y = 0.66 to 0.82, and for the
        // rear number plate.
        m.Box(new(-HalfWidth + 0.02f, 0.6f, Rear), new(HalfWidth - 0.02f, 0.88f, Rear + 0.08f), Palette.Dark);
        NumberPlates(m, Front + 0.06f, Rear, 0.44f, 0.68f);
    }

    static void AddCab(MeshBuilder m)
    {
        Vector2 foot = new(Front - 0.04f, 1.25f), brow = new(Front - 0.42f, 2.16f);
        Vector2[] outline =
        [
            new(CabEnd, Bottom + 0.1f), .. Outline.WheelArch(FrontAxle, WheelRadius, Bottom + 0.1f, ArchPoints), new(Front - 0.05f, Bottom),
            new(Front, 0.62f), foot, brow, new(Front - 0.62f, CabRoof), new(CabEnd + 0.06f, CabRoof), new(CabEnd, CabRoof - 0.08f),
        ];
        m.Extrude(outline, cab, 0.07f, Palette.Painted());
        m.Box(new(-HalfWidth + 0.05f, Bottom - 0.04f, Front - 0.14f), new(HalfWidth - 0.05f, 0.62f, Front + 0.06f), Palette.Dark, 0.03f);
        m.OnFace(new(Front, 0.7f), foot, (-0.55f, 0.55f), Palette.Dark, 0.02f, 0.42f, lift: 0.02f);
        m.OnFace(foot, brow, (-0.92f, 0.92f), Palette.Glass, 0.07f, 0.93f, endX: (-0.85f, 0.85f));
        // The front edge leans back with the windscreen and stays about 0.18 m behind it at both
        // ends.
        m.OnFlanks(
            [new(CabEnd + 0.35f, 1.3f), new(Front - 0.24f, 1.3f), new(Front - 0.55f, 2.05f), new(CabEnd + 0.35f, 2.05f)],
            cab,
            Palette.Glass);
        m.OnFlanks(Rectangle(CabEnd + 0.27f, 1, 0.022f, 1.15f), cab, Palette.Painted(0.7f));
        m.OnFlanks(Rectangle(CabEnd + 0.36f, 1.14f, 0.18f, 0.04f), cab, Palette.Dark, lift: 0.02f);
        Mirrors(m, HalfWidth, 1.5f, Front - 0.2f, Palette.Dark, 0.24f);
    }

    static void AddBox(MeshBuilder m)
    {
        var wall = Palette.White;
        m.Box(new(-HalfWidth, Floor, Rear), new(HalfWidth, BoxRoof, CabEnd - 0.1f), wall, 0.05f);
        m.Box(new(-HalfWidth + 0.04f, Floor - 0.08f, Rear + 0.03f), new(HalfWidth - 0.04f, Floor, CabEnd - 0.12f), Palette.Steel * 0.6f);
        m.OnFlanks(Rectangle(Rear + 0.25f, 1.35f, CabEnd - Rear - 0.6f, 0.42f), HalfWidth, Palette.Painted());
        // Ribs stand 1 m apart, at z = -2.6, -1.6, -0.6 and 0.4; the limit keeps them off the
        // front edge of the box.
        for (var z = Rear + 1; z < CabEnd - 0.4f; z += 1)
            m.OnFlanks(Rectangle(z, Floor + 0.06f, 0.025f, BoxRoof - Floor - 0.12f), HalfWidth, wall * 0.87f, lift: 0.016f);
        // The face runs downwards because it looks to the rear, as in LampPanel. The two doors
        // leave 0.03 m of wall between them as a seam, and the steel bars are lifted to stand in
        // front of them.
        Vector2 top = new(Rear, BoxRoof - 0.1f), bottom = new(Rear, Floor + 0.08f);
        m.OnFace(top, bottom, (-HalfWidth + 0.09f, -0.015f), wall * 0.92f);
        m.OnFace(top, bottom, (0.015f, HalfWidth - 0.09f), wall * 0.92f);
        foreach (var x in (ReadOnlySpan<float>)[-0.28f, 0.28f])
            m.OnFace(top, bottom, (x - 0.02f, x + 0.02f), Palette.Steel, lift: 0.03f);
    }
}
