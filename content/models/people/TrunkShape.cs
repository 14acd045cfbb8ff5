/*
 * Builds the trunk and neck as stacked loops, and below them a seat, skirt or coat chosen by the
 * look. Add makes the hem at the waist and hands it to AddBelow as its top loop, then starts the
 * body with the same loop, so the two parts meet without a gap.
 */
namespace Streethaul.Content;

using static PersonBone;

/// <summary>The body from the hips to the neck, with the seat of the trousers, a skirt or a coat.</summary>
static class TrunkShape
{
    const int Sides = 8;

    public static void Add(BodyShape m, PersonLook look)
    {
        var build = look.Build;
        var hips = build.HalfHips + 0.086f * build.Girth;
        var belly = build.Belly;
        var shoulders = build.HalfShoulders;
        var hem = new Loop(build.HeightOf(0.97f), hips + 0.006f, 0.122f * belly, Hips, 0.01f * belly);
        AddBelow(m, look, hips, hem);
        // AddBand takes its two loops from here by index, 2 and 3, so a loop added before them
        // would move the bands.
        Loop[] body =
        [
            hem,
            new(build.HeightOf(1.1f), 0.148f * belly, 0.11f * belly, Spine, 0.02f * (belly - 1) * 4),
            new(build.HeightOf(1.3f), shoulders * 0.98f, 0.123f * MathF.Sqrt(belly), Chest),
            new(build.HeightOf(1.43f), shoulders * 1.16f, 0.09f * build.Girth, Chest),
            new(build.HeightOf(1.475f), shoulders * 0.75f, 0.076f * build.Girth, Chest),
            new(build.HeightOf(1.525f), 0.06f, 0.058f, Chest, 0.004f),
        ];
        m.Tube(Sides, look.Top, look.Shirt ?? look.Top, body);
        if (look.Bands is { } band)
            AddBand(m, body[2], body[3], band);
        m.Tube(6, look.Skin, new Loop(build.HeightOf(1.47f), 0.056f, 0.057f, Neck), new Loop(build.HeightOf(1.6f), 0.05f, 0.055f, Head));
    }

    /// <summary>Adds the seat of the trousers, a skirt, or the lower part of a coat.</summary>
    static void AddBelow(BodyShape m, PersonLook look, float hips, Loop hem)
    {
        var build = look.Build;
        var seat = new Loop(build.HeightOf(0.885f), hips, 0.118f * MathF.Sqrt(build.Belly), Hips, -0.006f);
        if (look.HasCoat)
        {
            m.Tube(
                Sides,
                look.Top,
                RoundLegs(0.68f, hips + 0.04f, 0.14f),
                seat with { HalfWidth = hips + 0.012f, HalfDepth = seat.HalfDepth + 0.01f },
                hem);
            // The skirt reaches up to 0.75 while the coat ends at 0.68, so the skirt's open top is
            // hidden inside the wider coat.
            if (look.Legwear == Legwear.Skirt)
                m.Tube(Sides, look.Bottom, RoundLegs(0.54f, hips + 0.02f, 0.11f), RoundLegs(0.75f, hips, 0.1f));
        }
        else if (look.Legwear == Legwear.Skirt)
            m.Tube(Sides, look.Bottom, RoundLegs(0.54f, hips + 0.03f, 0.12f), seat, hem);
        else
            m.Tube(Sides, look.Bottom, new Loop(build.HeightOf(0.83f), hips * 0.6f, 0.05f, Hips), seat, hem);

        // The loop names both thighs, so a hem isn't tied to one leg alone.
        Loop RoundLegs(float height, float halfWidth, float halfDepth) =>
            new(build.HeightOf(height), halfWidth, halfDepth, LeftThigh) { RightBone = RightThigh };
    }

    static void AddBand(BodyShape m, Loop low, Loop high, Color color) =>
        m.Tube(Sides, color, Between(low, high, 0.03f), Between(low, high, 0.5f));

    /// <summary>
    /// Interpolating both loops follows the straight side of the trunk between them, and the extra
    /// 0.007 m keeps the band outside the cloth, where it can be seen.
    /// </summary>
    static Loop Between(Loop low, Loop high, float t) => new(
        Vector3.Lerp(low.Middle, high.Middle, t), float.Lerp(low.HalfWidth, high.HalfWidth, t) + 0.007f,
        float.Lerp(low.HalfDepth, high.HalfDepth, t) + 0.007f, high.Bone);
}
