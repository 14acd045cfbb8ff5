namespace Streethaul.Content;

/// <summary>A ring of low wooded hills on the lawn round a town.</summary>
static class TownHills
{
    public const string Name = "Hills";

    const int Sides = 96;

    /// <summary>
    /// The height of each ring of corners, as a share of the hill's height. The first ring lies below the lawn, the last one is the far
    /// side of the hills.
    /// </summary>
    static readonly float[] slope = [-0.01f, 0.10f, 0.28f, 0.52f, 0.78f, 1, 0.85f, 0];

    /// <summary>Where the first ring lies, and the width of each, as shares of the distance to the foot of the hills.</summary>
    const float First = 0.96f, Width = 0.16f;

    /// <summary>The greatest height, as a share of the same distance.</summary>
    const float Steepness = 0.22f;

    static readonly Color meadow = Color.Hex(CityMaterials.Meadow), wood = Color.Hex("4f8048");

    /// <param name="foot">Metres from the middle to the foot of the hills.</param>
    public static void Add(SceneObject root, Vector3 middle, float foot)
    {
        var random = new Random(2);
        var m = new MeshBuilder();
        var near = Corners(0, foot, random);
        for (var ring = 1; ring < slope.Length; ring++)
        {
            var far = Corners(ring, foot, random);
            var color = Color.Lerp(meadow, wood, MathF.Min((ring - 1) / 3f, 1));
            for (var side = 0; side < Sides; side++)
            {
                var next = (side + 1) % Sides;
                m.Triangle(near[side], far[side], far[next], Shade(color));
                m.Triangle(near[side], far[next], near[next], Shade(color));
            }
            near = far;
        }
        var hills = TownGround.Show(root, Name, m, CityMaterials.Hills);
        hills.Transform.Position = middle;
        hills.Add<MeshCollider>(c => c.Mesh = hills.Get<MeshRenderer>()!.Mesh);

        Color Shade(Color color) => color * (0.94f + 0.1f * random.NextSingle());
    }

    static Vector3[] Corners(int ring, float foot, Random random)
    {
        var corners = new Vector3[Sides];
        for (var side = 0; side < Sides; side++)
        {
            var angle = side * MathF.Tau / Sides;
            var hill = 0.64f + 0.2f * MathF.Sin(3 * angle + 1) + 0.11f * MathF.Sin(7 * angle + 2) + 0.05f * MathF.Sin(13 * angle);
            var height = foot * Steepness * slope[ring] * hill * (0.92f + 0.16f * random.NextSingle());
            var away = foot * (First + Width * (ring == 0 ? 0 : ring + 0.5f * random.NextSingle()));
            corners[side] = new(MathF.Sin(angle) * away, height, MathF.Cos(angle) * away);
        }
        return corners;
    }
}
