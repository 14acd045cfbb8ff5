namespace Streethaul.Content;

/// <summary>A ring of low wooded hills round a town, behind which its lawn ends.</summary>
static class TownHills
{
    public const string Name = "Hills";

    const int Sides = 96;

    /// <summary>
    /// The height of each ring of corners, as a share of the hill's height. The first ring lies below the edge of the lawn, the last one is
    /// the far side of the hills.
    /// </summary>
    static readonly float[] slope = [-0.01f, 0.10f, 0.28f, 0.52f, 0.78f, 1, 0.85f, 0];

    /// <summary>Where the first ring lies, and the width of each, as shares of the distance to the edge of the lawn.</summary>
    const float First = 0.96f, Width = 0.16f;

    /// <summary>The greatest height, as a share of the same distance.</summary>
    const float Steepness = 0.22f;

    static readonly Color meadow = Color.Hex("86ad5d"), wood = Color.Hex("4f8048");

    /// <param name="lawn">Metres from the middle to the edge of the lawn.</param>
    public static void Add(SceneObject root, Vector3 middle, float lawn)
    {
        var m = new MeshBuilder();
        for (var ring = 1; ring < slope.Length; ring++)
            for (var side = 0; side < Sides; side++)
            {
                var (near, far) = (Corner(ring - 1, side), Corner(ring, side));
                var (nearNext, farNext) = (Corner(ring - 1, side + 1), Corner(ring, side + 1));
                m.Triangle(near, far, farNext, ColorOf(ring, side));
                m.Triangle(near, farNext, nearNext, ColorOf(ring, side + Sides));
            }
        var hills = TownGround.Show(root, Name, m, CityMaterials.Hills);
        hills.Transform.Position = middle;
        hills.Add<MeshCollider>(c => c.Mesh = hills.Get<MeshRenderer>()!.Mesh);

        Vector3 Corner(int ring, int side)
        {
            side %= Sides;
            var angle = side * MathF.Tau / Sides;
            var hill = 0.64f + 0.2f * MathF.Sin(3 * angle + 1) + 0.11f * MathF.Sin(7 * angle + 2) + 0.05f * MathF.Sin(13 * angle);
            var uneven = 0.92f + 0.16f * Pick(ring, side);
            var beyondRing = ring == 0 ? 0 : 0.5f * Pick(side, ring);
            var away = lawn * (First + Width * (ring + beyondRing));
            return new(MathF.Sin(angle) * away, lawn * Steepness * slope[ring] * hill * uneven, MathF.Cos(angle) * away);
        }
    }

    static Color ColorOf(int ring, int side) =>
        (Color.Lerp(meadow, wood, Math.Clamp((ring - 1) / 3f, 0, 1)) * (0.94f + 0.1f * Pick(ring, side))).WithAlpha(Surface.Plain);

    /// <summary>Returns a number from 0 to 1 that looks random.</summary>
    static float Pick(int a, int b) => new Random(a * 1000 + b).NextSingle();
}
