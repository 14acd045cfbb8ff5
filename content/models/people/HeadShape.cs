/*
 * Builds a head from tubes and a few flat faces, all bound to the head bone. Add finds the height
 * of the crown from the build, and the other methods measure everything from there in fixed
 * metres, so a taller person's head sits higher but isn't larger. The face is left open at the
 * top; the hair, the skin of a bald head or the headscarf closes it. Other headgear is put over
 * the hair and therefore has to be wider than it.
 */
namespace Streethaul.Content;

/// <summary>The face, the hair and the headgear.</summary>
static class HeadShape
{
    /// <summary>
    /// With eight sides, a loop has a flat panel in the middle of its front, on which the eyes and
    /// the nose lie.
    /// </summary>
    const int Sides = 8;

    static readonly Color eye = Color.Hex("1e1c1c");

    public static void Add(BodyShape m, PersonLook look)
    {
        var top = look.Build.HeightOf(1.8f);
        AddFace(m, look.Skin, top);
        // The scarf replaces the hair as well, so hair must not be added under it.
        if (look.Headgear == Headgear.Headscarf)
        {
            AddHeadscarf(m, look.HeadgearColor, top);
            return;
        }
        AddHair(m, look, top);
        AddHeadgear(m, look, top);
    }

    static void AddFace(BodyShape m, Color skin, float top)
    {
        m.Tube(Sides, skin, At(top, -0.243f, 0, 0, 0.03f), At(top, -0.228f, 0.05f, 0.058f, 0.018f), At(top, -0.15f, 0.076f, 0.09f),
            At(top, -0.07f, 0.08f, 0.097f), At(top, -0.02f, 0.06f, 0.075f));
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            // The smaller x comes first for both eyes, so the same corner order makes both face
            // forwards. They span 8 to 26 mm from the middle, within the front panel's 30 mm, and
            // lie 3 to 4 mm before it. Moved outwards or back, they would sink into the face.
            var inner = side * 0.017f - 0.009f;
            var outer = side * 0.017f + 0.009f;
            m.Face(
                eye,
                PersonBone.Head,
                new(inner, top - 0.108f, 0.0905f),
                new(outer, top - 0.108f, 0.0905f),
                new(outer, top - 0.083f, 0.0915f),
                new(inner, top - 0.083f, 0.0915f));
        }
        // The upper end and the sides of the nose lie about 1 mm inside the face, which hides its
        // open back.
        Vector3 bridge = new(0, top - 0.105f, 0.086f),
            tip = new(0, top - 0.14f, 0.111f),
            right = new(0.015f, top - 0.148f, 0.082f),
            left = right with { X = -right.X };
        m.Face(skin, PersonBone.Head, bridge, tip, right);
        m.Face(skin, PersonBone.Head, bridge, left, tip);
        m.Face(skin, PersonBone.Head, tip, left, right);
    }

    static void AddHair(BodyShape m, PersonLook look, float top)
    {
        if (look.Haircut == Haircut.Bald)
        {
            // Starts on the surface of the face, 3 cm below the crown, and closes the opening
            // above it.
            m.Tube(Sides, look.Skin, At(top, -0.03f, 0.064f, 0.08f), At(top, 0.002f, 0, 0));
            // A ring of hair round the sides and back. It is shifted backwards so far that its
            // front disappears inside the forehead.
            m.Tube(Sides, look.Hair, At(top, -0.125f, 0.086f, 0.1f, -0.014f, 0.05f), At(top, -0.075f, 0.084f, 0.1f, -0.016f, 0.01f));
            return;
        }
        // Every haircut but the bald one starts with this shell; those without a case below
        // consist of it alone. The tilt lifts the hairline to about 5 cm below the crown in front,
        // clear of the eyes, and lowers it to about 15 cm behind.
        m.Tube(
            Sides,
            look.Hair,
            At(top, -0.1f, 0.087f, 0.104f, -0.008f, 0.055f),
            At(top, -0.018f, 0.072f, 0.088f, -0.006f, 0.01f),
            At(top, 0.014f, 0, 0, -0.01f));
        switch (look.Haircut)
        {
            // The end at -0.24 is level with the chin, which lies at -0.243; long hair hangs 16 cm
            // lower.
            case Haircut.Bob:
                AddHangingHair(m, look.Hair, top, -0.24f, 0.088f);
                break;
            case Haircut.Long:
                AddHangingHair(m, look.Hair, top, -0.4f, 0.082f);
                break;
            case Haircut.Bun:
                m.Tube(
                    5, look.Hair, At(top, -0.08f, 0, 0, -0.115f), At(top, -0.045f, 0.045f, 0.045f, -0.115f),
                    At(top, 0, 0.04f, 0.04f, -0.11f), At(top, 0.025f, 0, 0, -0.1f));
                break;
            case Haircut.Ponytail:
                m.Tube(
                    4, look.Hair, At(top, -0.33f, 0, 0, -0.15f), At(top, -0.24f, 0.035f, 0.03f, -0.15f),
                    At(top, -0.06f, 0.03f, 0.03f, -0.12f), At(top, -0.03f, 0, 0, -0.1f));
                break;
        }
    }

    /// <summary>Adds long hair that hangs down the neck and beside the cheeks.</summary>
    static void AddHangingHair(BodyShape m, Color hair, float top, float end, float halfWidth) =>
        m.Tube(
            6, hair, At(top, end, halfWidth * 0.9f, 0.03f, -0.075f),
            At(top, -0.16f, halfWidth + 0.012f, 0.06f, -0.045f), At(top, -0.06f, halfWidth, 0.05f, -0.04f));

    static void AddHeadgear(BodyShape m, PersonLook look, float top)
    {
        var color = look.HeadgearColor;
        switch (look.Headgear)
        {
            case Headgear.Cap:
                AddDome(m, color, top, 0.03f, 0.012f);
                m.Face(
                    color,
                    PersonBone.Head,
                    new(-0.06f, top - 0.045f, 0.08f),
                    new(-0.05f, top - 0.055f, 0.175f),
                    new(0.05f, top - 0.055f, 0.175f),
                    new(0.06f, top - 0.045f, 0.08f));
                // The underside of the peak: the corners run the other way round, so that it faces
                // down, and lie 3 mm lower, so that the two faces don't coincide.
                m.Face(
                    color * 0.6f,
                    PersonBone.Head,
                    new(0.06f, top - 0.048f, 0.08f),
                    new(0.05f, top - 0.058f, 0.175f),
                    new(-0.05f, top - 0.058f, 0.175f),
                    new(-0.06f, top - 0.048f, 0.08f));
                break;
            case Headgear.Beanie:
                AddDome(m, color, top, 0.05f, 0.02f);
                break;
            case Headgear.SunHat:
                // The second loop is the edge of the brim. Going out to it and back in gives the
                // brim an underside and an upper side, so the order of the loops matters.
                m.Tube(Sides, color, At(top, -0.055f, 0.08f, 0.1f), At(top, -0.065f, 0.175f, 0.195f), At(top, -0.045f, 0.092f, 0.11f),
                    At(top, 0.035f, 0.075f, 0.092f), At(top, 0.045f, 0, 0));
                break;
            case Headgear.Helmet:
                m.Tube(
                    Sides, color, At(top, -0.06f, 0.085f, 0.1f), At(top, -0.062f, 0.115f, 0.15f, 0.015f), At(top, -0.04f, 0.102f, 0.122f),
                    At(top, 0.03f, 0.075f, 0.09f), At(top, 0.05f, 0, 0));
                break;
        }
    }

    /// <summary>
    /// The height is that of the tip above the crown. It has to stay above 0.014, where the hair
    /// ends, or the hair would stick out. The tilt lifts the rim off the forehead and lowers it at
    /// the neck.
    /// </summary>
    static void AddDome(BodyShape m, Color color, float top, float height, float tilt) =>
        m.Tube(
            Sides,
            color,
            At(top, -0.06f, 0.093f, 0.11f, -0.005f, tilt),
            At(top, height - 0.026f, 0.076f, 0.092f, -0.005f),
            At(top, height, 0, 0, -0.008f));

    /// <summary>The headscarf leaves the face free and reaches the shoulders.</summary>
    static void AddHeadscarf(BodyShape m, Color color, float top) =>
        m.Tube(
            Sides, color, At(top, -0.36f, 0.12f, 0.1f, -0.01f),
            At(top, -0.25f, 0.075f, 0.08f, -0.008f), At(top, -0.12f, 0.094f, 0.085f, -0.03f),
            At(top, -0.025f, 0.084f, 0.1f, -0.006f, 0.01f), At(top, 0.025f, 0, 0, -0.01f));

    /// <summary>
    /// Negative values of above lie below the crown: with a top of 1.8, -0.07 gives a loop at 1.73
    /// m. A negative forward moves it towards the back of the head.
    /// </summary>
    static Loop At(float top, float above, float halfWidth, float halfDepth, float forward = 0, float tilt = 0) =>
        new(top + above, halfWidth, halfDepth, PersonBone.Head, forward, tilt);
}
