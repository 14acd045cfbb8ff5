/*
 * Builds hats from tubes through loops round the head, all bound to the head bone. Heights are
 * relative to the build's own height for 1.8 m, so a hat moves along with the size of the person.
 */
namespace Streethaul.Content.Samples;

static class HatShape
{
    const int Sides = 8;

    static readonly Color band = Color.Hex("8c2f2b"), badge = Color.Hex("e9c04a"), visor = Color.Hex("15161a");

    /// <summary>Adds a hat with a wide brim, and a ribbon round its crown.</summary>
    public static void AddFedora(BodyShape m, PersonLook look)
    {
        var color = look.HeadgearColor;
        var top = look.Build.HeightOf(1.8f);
        // The middle loop is the brim: it is 0.155 m wide to each side, against 0.085 and 0.098 m
        // for its neighbours.
        m.Tube(
            Sides,
            color,
            At(top, -0.056f, 0.085f, 0.1f),
            At(top, -0.05f, 0.155f, 0.18f, tilt: -0.012f),
            At(top, -0.04f, 0.098f, 0.118f));
        m.Tube(Sides, band, At(top, -0.044f, 0.1f, 0.12f), At(top, -0.012f, 0.097f, 0.117f));
        // It starts with the band's last loop, so no gap shows. The final loop has no width and
        // lies 15 mm below the rim, which closes the crown with a dent.
        m.Tube(Sides, color, At(top, -0.012f, 0.097f, 0.117f), At(top, 0.065f, 0.078f, 0.1f, tilt: 0.012f), At(top, 0.05f, 0, 0));
    }

    /// <summary>Adds a cap that is flat and wide on top, with a visor and a badge.</summary>
    public static void AddPoliceCap(BodyShape m, PersonLook look)
    {
        var color = look.HeadgearColor;
        var top = look.Build.HeightOf(1.8f);
        m.Tube(Sides, visor, At(top, -0.058f, 0.092f, 0.108f), At(top, -0.018f, 0.094f, 0.11f));
        m.Tube(
            Sides,
            color,
            At(top, -0.018f, 0.094f, 0.11f),
            At(top, 0.028f, 0.135f, 0.15f, tilt: 0.022f),
            At(top, 0.044f, 0.11f, 0.125f, tilt: 0.018f),
            At(top, 0.046f, 0, 0));
        Vector3 left = new(-0.07f, top - 0.05f, 0.09f), tip = new(-0.05f, top - 0.066f, 0.168f);
        Vector3 right = left with { X = -left.X }, rightTip = tip with { X = -tip.X };
        m.Face(visor, PersonBone.Head, left, tip, rightTip, right);
        // The same corners in reverse order make the visor visible from the other side too.
        m.Face(visor, PersonBone.Head, right, rightTip, tip, left);
        m.Face(
            badge,
            PersonBone.Head,
            new(0.02f, top - 0.008f, 0.118f),
            new(0, top - 0.03f, 0.116f),
            new(-0.02f, top - 0.008f, 0.118f),
            new(0, top + 0.02f, 0.14f));
    }

    /// <summary>
    /// A negative height lies below the top, as with the brim at -0.05.
    /// </summary>
    static Loop At(float top, float above, float halfWidth, float halfDepth, float tilt = 0) =>
        new(top + above, halfWidth, halfDepth, PersonBone.Head, -0.005f, tilt);
}
