/*
 * Builds meshes from simple shapes: boxes, lumps, rods, turned profiles and single triangles.
 * Models in one version are static fields made once, while those with a choice of colour are
 * methods that build a new mesh at each call. Both go through Build, which runs the given code on
 * an empty builder, welds the result and turns it into a mesh. Repeating pieces are designed so
 * that their pattern continues in the next piece.
 */
namespace Streethaul.Content.Samples;

/// <summary>
/// Models of the animals, plants and paths in the valley of splines. Pieces of paths run along z, and their middle is the origin.
/// </summary>
static class ValleyModels
{
    /// <summary>
    /// These colours must stay above the meshes. Static fields are initialized in the order of the
    /// text, and a mesh runs its building code at once, so a colour declared further down would
    /// still have its default value.
    /// </summary>
    static readonly Color
        planks = Color.Hex("c08a52"), sleeper = Color.Hex("6d533b"), gravel = Color.Hex("a8a193"), sand = Color.Hex("dcc79a"),
        leaf = Color.Hex("5b9440"), skin = Color.Hex("7ec850"), darkSkin = Color.Hex("5fae3c"), ink = Color.Hex("23262b");

    static Mesh Build(string name, Action<MeshBuilder> add)
    {
        var m = new MeshBuilder();
        add(m);
        m.Weld();
        return m.ToMesh(name);
    }

    /// <summary>Adds a tube along z. The rings are given from its back to its front.</summary>
    static void Tube(MeshBuilder m, int sides, ReadOnlySpan<Ring> rings, Vector3 at = default) =>
        m.Lathe(rings, sides, Matrix4x4.CreateRotationX(MathF.PI / 2) * Matrix4x4.CreateTranslation(at));

    // ---- paths ----

    /// <summary>A piece of track with ballast, 6 m long.</summary>
    public static readonly Mesh Track = Build("Track", m =>
    {
        for (var z = -3f; z < 3; z += 1.5f)
        {
            m.Quad(new(-1.3f, 0.16f, z), new(-1.3f, 0.16f, z + 1.5f), new(1.3f, 0.16f, z + 1.5f), new(1.3f, 0.16f, z), gravel);
            // The sides of the ballast slope down to -0.1, below ground at height 0, so no gap
            // shows along the edge.
            m.Quad(new(1.3f, 0.16f, z), new(1.3f, 0.16f, z + 1.5f), new(1.9f, -0.1f, z + 1.5f), new(1.9f, -0.1f, z), gravel * 0.94f);
            m.Quad(new(-1.9f, -0.1f, z), new(-1.9f, -0.1f, z + 1.5f), new(-1.3f, 0.16f, z + 1.5f), new(-1.3f, 0.16f, z), gravel * 0.94f);
            // The top of the rails, 0.34, is also ValleyRailway.RailHeight, at which carriages and
            // wagons are placed. Change both together.
            m.BoxPair(new(0.66f, 0.2f, z), new(0.76f, 0.34f, z + 1.5f), Palette.Steel);
        }
        // Eight sleepers fit, from -2.7 to 2.55. The next piece starts with one at 6 - 2.7 = 3.3,
        // again 0.75 further, so the spacing is even across the joint.
        for (var z = -2.7f; z < 3; z += 0.75f)
            m.Box(new(-1.1f, 0.12f, z - 0.14f), new(1.1f, 0.22f, z + 0.14f), sleeper);
    });

    /// <summary>A piece of footpath, 4 m long.</summary>
    public static readonly Mesh FootPath = Build("FootPath", m =>
    {
        // The strips start at -2, -1, 0 and 1. The remainder of -1 is -1, not 0, so light and dark
        // also alternate at negative z.
        for (var z = -2f; z < 2; z++)
            m.Quad(
                new(-0.9f, 0.06f, z), new(-0.9f, 0.06f, z + 1), new(0.9f, 0.06f, z + 1),
                new(0.9f, 0.06f, z), sand * (z % 2 == 0 ? 1 : 0.97f));
    });

    /// <summary>A piece of a wooden bridge with railings, 5 m long.</summary>
    public static readonly Mesh Boardwalk = Build("Boardwalk", m =>
    {
        for (var i = 0; i < 10; i++)
        {
            var z = -2.5f + i * 0.5f;
            // Each board is 0.44 wide in a step of 0.5, which leaves a gap of 0.06, also between
            // two pieces. The remainder goes through 0, 3, 2, 1 and varies the shade from 0.92 to
            // 1.07.
            m.Box(new(-1.5f, 0.5f, z + 0.03f), new(1.5f, 0.6f, z + 0.47f), planks * (0.92f + 0.05f * (i * 7 % 4)));
            m.BoxPair(new(1.4f, 1.45f, z), new(1.5f, 1.55f, z + 0.5f), Palette.White);
        }
        // Posts at a quarter of the length from each end are 2.5 m apart within a piece and from
        // one piece to the next. They end at 1.45, where the handrail begins.
        foreach (var z in (ReadOnlySpan<float>)[-1.25f, 1.25f])
            m.BoxPair(new(1.38f, -0.6f, z - 0.08f), new(1.52f, 1.45f, z + 0.08f), Palette.White);
    });

    /// <summary>A piece of a branch with leaves and blossoms, 2 m long.</summary>
    public static Mesh Garland(Color blossom) => Build("Garland", m =>
    {
        Tube(m, 6, [new(0.12f, -1, Palette.Bark), new(0.12f, 0, Palette.Bark), new(0.12f, 1, Palette.Bark)]);
        for (var i = 0; i < 6; i++)
        {
            // A turn of 2.4 radians, about 137.5 degrees, spreads the leaves round the branch
            // without putting them in rows.
            var (sin, cos) = MathF.SinCos(i * 2.4f);
            var place = new Vector3(cos * 0.22f, sin * 0.22f, -0.85f + i * 0.33f);
            m.Lump(place, new(0.34f, 0.3f, 0.3f), leaf * (0.92f + 0.05f * (i % 4)), i + 1, 0);
            // The blossom is in the same direction as its leaf but 2.1 times as far from the axis,
            // at 0.46 instead of 0.22, so the leaf doesn't cover it.
            m.Lump(place * new Vector3(2.1f, 2.1f, 1) + new Vector3(0, 0, 0.12f), new(0.16f), blossom, i, 0);
        }
    });

    /// <summary>A piece of a striped tube, 1.5 m long.</summary>
    public static readonly Mesh Hose = Build("Hose", m =>
    {
        Color red = Color.Hex("e5484d"), white = Palette.White;
        // The back of a piece is red and its front is white, so pieces laid end to end make
        // stripes. The rings between the ends let the tube bend within a piece.
        Tube(
            m,
            14,
            [new(0.75f, -0.75f, red), new(0.75f, -0.375f, red), new(0.75f, 0, white), new(0.75f, 0.375f, white), new(0.75f, 0.75f, white)]);
    });

    // ---- animals and plants ----

    /// <summary>The caterpillar is 8 m long, and is bent along a spline.</summary>
    public static readonly Mesh Caterpillar = Build("Caterpillar", m =>
    {
        for (var i = 0; i < 7; i++)
        {
            // The lumps are 1 m apart and reach 0.72 to the front and back, so they overlap and
            // the body has no gaps.
            m.Lump(new(0, 0.85f, i - 3.2f), new(0.8f, 0.78f, 0.72f), i % 2 == 0 ? skin : darkSkin, 2);
            m.BoxPair(new(0.35f, 0, i - 3.3f), new(0.6f, 0.4f, i - 3.1f), ink);
        }
        m.Lump(new(0, 1.25f, 3.6f), new(0.95f, 0.95f, 0.85f), Color.Hex("f2b63c"), 2);
        foreach (var x in (ReadOnlySpan<float>)[-0.38f, 0.38f])
        {
            m.Lump(new(x, 1.5f, 4.3f), new(0.24f, 0.3f, 0.14f), Palette.White, 1);
            // The pupil reaches z 4.51 and the white of the eye 4.44, so the pupil stands out in
            // front.
            m.Lump(new(x, 1.5f, 4.43f), new(0.11f, 0.15f, 0.08f), ink, 1);
            m.Rod(new(x, 2, 3.7f), new(x * 1.6f, 2.8f, 3.9f), 0.05f, 0.04f, 4, ink);
            m.Lump(new(x * 1.6f, 2.85f, 3.9f), new(0.14f), Color.Hex("e5484d"), 1, 0);
        }
    });

    /// <summary>The beetle is 1.4 m long.</summary>
    public static readonly Mesh Beetle = Build("Beetle", m =>
    {
        // The shell uses Palette.Painted() instead of a fixed colour; BeetlePaths sets a different
        // _Color for the beetles. The other parts keep their ink colour.
        m.Lump(new(0, 0.3f, -0.1f), new(0.5f, 0.42f, 0.6f), Palette.Painted(), 0);
        m.Lump(new(0, 0.3f, 0.48f), new(0.3f, 0.26f, 0.26f), ink, 0);
        // The line along the back reaches 0.735, just above the top of the shell at 0.72, so only
        // a thin edge of this box is visible.
        m.Box(new(-0.02f, 0.3f, -0.7f), new(0.02f, 0.735f, 0.4f), ink);
        foreach (var (x, z) in (ReadOnlySpan<(float, float)>)[(0.24f, 0.12f), (0.3f, -0.3f)])
        {
            m.Lump(new(x, 0.6f, z), new(0.1f, 0.07f, 0.1f), ink, 0, 0);
            m.Lump(new(-x, 0.6f, z), new(0.1f, 0.07f, 0.1f), ink, 0, 0);
        }
        foreach (var z in (ReadOnlySpan<float>)[-0.35f, 0, 0.35f])
            m.BoxPair(new(0.3f, 0.06f, z - 0.04f), new(0.62f, 0.13f, z + 0.04f), ink);
    });

    /// <summary>The bird's wingspan is 1.6 m.</summary>
    public static Mesh Bird(Color color) => Build("Bird", m =>
    {
        m.Lump(Vector3.Zero, new(0.16f, 0.15f, 0.42f), color, 0, 0);
        m.Triangle(new(-0.05f, 0, 0.38f), new(0, 0.03f, 0.62f), new(0.05f, 0, 0.38f), Palette.Orange);
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            Vector3 root = new(0.08f * side, 0.05f, 0.18f), tail = new(0.08f * side, 0.05f, -0.2f), tip = new(0.8f * side, 0.3f, -0.12f);
            // Mirroring a wing with side = -1 would reverse the order of its corners and turn the
            // triangle over, so tip and tail are swapped. The second triangle has the opposite
            // order and is the darker underside.
            m.Triangle(root, side > 0 ? tip : tail, side > 0 ? tail : tip, color * 0.95f);
            m.Triangle(root, side > 0 ? tail : tip, side > 0 ? tip : tail, color * 0.8f);
        }
    });

    /// <summary>A paper dragon of 9 m, which is bent along a spline.</summary>
    public static readonly Mesh Dragon = Build("Dragon", m =>
    {
        Color red = Color.Hex("d8323a"), gold = Color.Hex("ffc646");
        for (var i = 0; i < 12; i++)
        {
            var z = -4.5f + i * 0.7f;
            // The body gets thicker towards the head, from 0.18 to 0.565. Each section widens by
            // 0.03, nearly the 0.035 by which the next one is larger, so only a small step remains
            // between them.
            var r = 0.18f + 0.035f * i;
            Tube(m, 8, [new(r, z, i % 2 == 0 ? red : gold), new(r + 0.03f, z + 0.7f, red)]);
            m.Triangle(new(0, r, z), new(0, r + 0.5f, z + 0.1f), new(0, r, z + 0.6f), gold);
            // The same fin with its corners in reverse order, so that it can be seen from the
            // other side too.
            m.Triangle(new(0, r, z + 0.6f), new(0, r + 0.5f, z + 0.1f), new(0, r, z), gold);
        }
        // The head reaches back to 3.4 and covers the open end of the last section at 3.9.
        m.Lump(new(0, 0.1f, 4.3f), new(0.8f, 0.7f, 0.9f), gold, 3);
        foreach (var x in (ReadOnlySpan<float>)[-0.4f, 0.4f])
        {
            m.Lump(new(x, 0.5f, 4.9f), new(0.2f), Palette.White, 1);
            m.Rod(new(x, 0.7f, 4.2f), new(x * 1.8f, 1.6f, 3.7f), 0.12f, 0.02f, 5, red);
        }
    });

    /// <summary>A hot-air balloon of 12 m. The bottom of its basket is the origin.</summary>
    public static Mesh Balloon(Color a, Color b) => Build("Balloon", m =>
    {
        // The profile goes from the middle of the bottom out and up to the rim, then inwards and
        // down to the floor at 0.3, which makes the basket hollow.
        m.Lathe(
            [
                new(0, 0, planks), new(0.8f, 0.02f, planks), new(0.95f, 1.2f, planks * 0.8f),
                new(0.85f, 1.2f, planks * 0.5f), new(0, 0.3f, planks)
            ],
            8);
        foreach (var (x, z) in (ReadOnlySpan<(float, float)>)[(1, 1), (1, -1), (-1, 1), (-1, -1)])
            m.Rod(new(x * 0.6f, 1.2f, z * 0.6f), new(x * 0.85f, 3.2f, z * 0.85f), 0.03f, 0.03f, 4, ink);
        ReadOnlySpan<(float Radius, float Height)> shape =
        [
            (1.2f, 3.2f), (2.5f, 5), (3.6f, 7), (3.9f, 8.8f), (3.4f, 10.6f), (2, 11.8f), (0, 12.3f)
        ];
        const int gores = 16;
        for (var i = 0; i + 1 < shape.Length; i++)
            for (var gore = 0; gore < gores; gore++)
            {
                Vector3 At((float Radius, float Height) ring, int step)
                {
                    // Step 16 is a full turn and gives the same place as step 0, which closes the
                    // balloon.
                    var (sin, cos) = MathF.SinCos(MathF.Tau * step / gores);
                    return new(cos * ring.Radius, ring.Height, sin * ring.Radius);
                }
                // Two neighbouring gores share a colour: 0 and 1 have a, 2 and 3 have b. The
                // number of gores must be a multiple of 4, or the stripes wouldn't alternate where
                // the circle closes.
                var color = gore / 2 % 2 == 0 ? a : b;
                // At the top the ring has radius 0, so two corners of a quad would coincide. A
                // triangle is enough there.
                if (shape[i + 1].Radius == 0)
                    m.Triangle(At(shape[i], gore), At(shape[i + 1], gore), At(shape[i], gore + 1), color);
                else
                    m.Quad(At(shape[i], gore), At(shape[i + 1], gore), At(shape[i + 1], gore + 1), At(shape[i], gore + 1), color);
            }
    });

    /// <summary>A group of flowers in one colour.</summary>
    public static Mesh Flowers(Color color) => Build("Flowers", m =>
    {
        for (var i = 0; i < 7; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 2.4f);
            // The flowers form a spiral, from 0.25 to 0.91 from the middle, so the later ones
            // don't stand on the earlier ones.
            var at = new Vector3(sin, 0, cos) * (0.25f + 0.11f * i);
            m.Triangle(at + new Vector3(-0.09f, 0, 0), at + new Vector3(0, 0.5f, 0), at + new Vector3(0.09f, 0, 0), leaf);
            m.Triangle(at + new Vector3(0.09f, 0, 0), at + new Vector3(0, 0.5f, 0), at + new Vector3(-0.09f, 0, 0), leaf);
            m.Lump(at + new Vector3(0, 0.5f, 0), new(0.15f, 0.11f, 0.15f), color, i, 0);
        }
    });

    /// <summary>A sunflower on a stem of 2 m. The middle of its face is the origin, and it faces +z.</summary>
    public static readonly Mesh Sunflower = Build("Sunflower", m =>
    {
        m.Rod(new(0, -2.1f, -0.1f), new(0, -0.1f, -0.1f), 0.06f, 0.045f, 5, leaf);
        m.Lump(new(0.25f, -1.2f, -0.1f), new(0.3f, 0.06f, 0.14f), leaf, 1, 0);
        m.Lump(new(-0.25f, -0.9f, -0.1f), new(0.3f, 0.06f, 0.14f), leaf, 2, 0);
        for (var i = 0; i < 14; i++)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * i / 14);
            // The tip of a petal lies halfway between the angles of its base corners. Neighbouring
            // petals share a corner, so the ring has no gaps at its base.
            var (sin1, cos1) = MathF.SinCos(MathF.Tau * (i + 0.5f) / 14);
            var (sin2, cos2) = MathF.SinCos(MathF.Tau * (i + 1) / 14);
            Vector3 a = new(cos * 0.26f, sin * 0.26f, 0.02f),
                tip = new(cos1 * 0.6f, sin1 * 0.6f, 0.08f),
                b = new(cos2 * 0.26f, sin2 * 0.26f, 0.02f);
            // The front of a petal is lighter than its back, which is the same triangle in reverse
            // order. The tip is at z 0.08 and the base at 0.02, so petals lean forward.
            m.Triangle(a, tip, b, Color.Hex("ffc21f"));
            m.Triangle(b, tip, a, Color.Hex("e0a010"));
        }
        // With a radius of 0.3, the centre covers the bases of the petals at 0.26.
        m.Lump(new(0, 0, 0.02f), new(0.3f, 0.3f, 0.1f), Color.Hex("5c3b20"), 1);
    });

    /// <summary>The mole rises 1.3 m out of its molehill.</summary>
    public static readonly Mesh Mole = Build("Mole", m =>
    {
        Color fur = Color.Hex("4b4550"), nose = Color.Hex("f08a9a");
        // The edge of the molehill is at -0.1, so it has no visible gap to level ground.
        m.Lathe([new(1.5f, -0.1f, sleeper), new(1, 0.3f, sleeper * 1.1f), new(0, 0.45f, sleeper)], 9);
        // The body reaches from -0.15 to 1.75, so its lower end is hidden in the hill, whose top
        // is at 0.45.
        m.Lump(new(0, 0.8f, 0), new(0.6f, 0.95f, 0.55f), fur, 0);
        m.Lump(new(0, 1.3f, 0.55f), new(0.16f, 0.14f, 0.16f), nose, 0);
        m.Lump(new(0, 1.15f, 0.42f), new(0.26f, 0.22f, 0.25f), fur * 1.25f, 0);
        foreach (var x in (ReadOnlySpan<float>)[-0.22f, 0.22f])
        {
            m.Lump(new(x, 1.45f, 0.42f), new(0.09f), ink, 0, 0);
            m.Lump(new(x * 2.6f, 0.75f, 0.35f), new(0.2f, 0.12f, 0.22f), nose, 0, 0);
        }
    });
}
