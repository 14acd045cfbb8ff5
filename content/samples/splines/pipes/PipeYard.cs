/*
 * Builds the static surroundings of the pipe scene, with Add as the only entry point. Grass,
 * paving and slabs go into one mesh, the tanks into a second one, and each tree becomes an object
 * of its own. The slabs share their 2 m spacing with the grid on which pipes are laid, so the two
 * values have to change together. The tree layout comes from a fixed seed and is the same in each
 * run.
 */
namespace Streethaul.Content.Samples;

/// <summary>A paved yard on which the user lays pipes, with tanks and trees round it.</summary>
static class PipeYard
{
    /// <summary>
    /// Slab centres run from -HalfX to HalfX and from -HalfZ to HalfZ, so both should stay
    /// multiples of Grid. These values give 27 by 19 slabs.
    /// </summary>
    const float HalfX = 26, HalfZ = 18, Grid = 2;

    public static void Add(Scene scene)
    {
        var m = new MeshBuilder();
        // The layers lie at different heights so that they don't flicker: grass at -0.12, the top
        // of the paving at -0.02 and the slabs at 0.
        m.Quad(new(-500, -0.12f, -500), new(-500, -0.12f, 700), new(500, -0.12f, 700), new(500, -0.12f, -500), Color.Hex("8fb560"));
        m.Box(new(-HalfX - 1, -0.5f, -HalfZ - 1), new(HalfX + 1, -0.02f, HalfZ + 1), Color.Hex("8d959c"));
        Color light = Color.Hex("c9c4b8"), dark = Color.Hex("c0baad");
        // Each slab is a cell of the pipes' grid.
        for (var x = -HalfX; x <= HalfX; x += Grid)
            for (var z = -HalfZ; z <= HalfZ; z += Grid)
                StreetPieces.Flat(m, x - 0.97f, x + 0.97f, z - 0.97f, z + 0.97f, 0, ((int)(x + z) / 2 & 1) == 0 ? light : dark);
        SampleStage.AddGround(scene, m, size: 1000);
        AddTanks(scene);
        AddTrees(scene);
    }

    static void AddTanks(Scene scene)
    {
        var m = new MeshBuilder();
        foreach (var (x, z, radius, height) in (ReadOnlySpan<(float, float, float, float)>)
            [(-17, 28, 5.5f, 8), (-3, 30, 6.5f, 6.5f), (12, 29, 5, 9.5f), (23, 27, 3.6f, 7), (35, 12, 5, 7), (36, -1, 4, 9)])
        {
            Color wall = Color.Hex("eef0ee"), stripe = Color.Hex("3f8fd0");
            m.Lathe(
                [
                    new(radius, 0, wall), new(radius, height * 0.7f, stripe), new(radius, height * 0.82f, wall),
                    new(radius, height, wall * 0.9f), new(0, height + radius * 0.2f, wall)
                ],
                20,
                new Vector3(x, 0, z));
            m.Lathe([new(radius + 0.5f, 0.25f, Color.Hex("bfb7a9")), new(radius, 0.3f, Color.Hex("bfb7a9"))], 20, new Vector3(x, 0, z));
        }
        scene.Create("Tanks").Add<MeshRenderer>(r =>
        {
            r.Mesh = m.ToMesh("Tanks");
            r.Material = CityMaterials.Plain;
        });
    }

    static void AddTrees(Scene scene)
    {
        Mesh[] kinds = [TreeModels.Pine, TreeModels.Birch, TreeModels.Limes[0], TreeModels.Bush];
        var random = new Random(3);
        for (var i = 0; i < 420; i++)
        {
            var (x, z) = ((random.NextSingle() - 0.5f) * 300, random.NextSingle() * 240 - 60);
            // Keeps trees off the yard and the tanks, and off the strip down to the lowest z of
            // -60. Skipped tries aren't repeated, so fewer than 420 trees can appear.
            if (MathF.Abs(x) < 44 && z < 40)
                continue;
            var tree = Parts.AddMesh(scene.Create("Tree"), kinds[random.Next(kinds.Length)], CityMaterials.Plain);
            tree.Transform.Place(new(x, -0.1f, z), Rotations.Yaw(random.Next(360)));
        }
    }
}
