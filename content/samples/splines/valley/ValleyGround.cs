/*
 * Builds the ground of the valley with its edge, the sea, trees and flowers. Height is the one
 * source of the ground's shape: the terrain samples it on a grid, and the trees ask it where they
 * may stand. The flowers don't ask, because they are kept inside the flat part. Random numbers
 * have fixed seeds, so the island is the same at each start.
 */
using Streethaul.Splines.Examples;

namespace Streethaul.Content.Samples;

/// <summary>An island in the sea. Its flat valley at height 0 is surrounded by hills.</summary>
static class ValleyGround
{
    /// <summary>
    /// With 101 samples over 320 m, the grid points are 3.2 m apart. Lowest and Highest are the
    /// limits of the stored heights, and Height has to stay between them.
    /// </summary>
    const float Side = 320, Lowest = -3, Highest = 37, Valley = 92, Sea = -9;
    const int Samples = 101, Trees = 1300, Flowers = 260;

    static readonly Color
        meadow = Color.Hex("93bd5c"),
        grass = Color.Hex("7aa94e"),
        rock = Color.Hex("a39a8a"),
        summit = Color.Hex("b7b49c"),
        soil = Color.Hex("8d7356");

    public static Terrain Add(Scene scene)
    {
        var o = scene.Create("Terrain");
        o.Layer = Layers.Ground;
        // The terrain extends from its origin towards +x and +z and upwards, so its corner is
        // moved by half a side to put the valley's middle at 0, and its base is at Lowest.
        o.Transform.Position = new(-Side / 2, Lowest, -Side / 2);
        var terrain = o.Add<Terrain>(t =>
        {
            t.Size = new(Side, Highest - Lowest, Side);
            t.Material = CityMaterials.Plain;
            t.Paint = ColorOf;
            // Heights are listed row by row, with x changing fastest: index 102 is x = 1, z = 1.
            t.SetHeights(Samples, [.. Enumerable.Range(0, Samples * Samples).Select(i => Sample(i % Samples, i / Samples))]);
        });
        scene.Create("TerrainWall").Add<TerrainWall>(w =>
        {
            w.terrain = terrain;
            w.Material = CityMaterials.Plain;
            w.TopColor = soil;
            w.BottomColor = rock * 0.7f;
        });
        var sea = new MeshBuilder();
        sea.Quad(new(-2000, Sea, -2000), new(-2000, Sea, 2000), new(2000, Sea, 2000), new(2000, Sea, -2000), Color.Hex("4f9fc4"));
        scene.Create("Sea").Add<MeshRenderer>(r =>
        {
            r.Mesh = sea.ToMesh("Sea");
            r.Material = CityMaterials.Plain;
        });
        AddTrees(scene);
        AddFlowers(scene);
        return terrain;
    }

    static float Sample(int x, int z)
    {
        const float step = Side / (Samples - 1);
        // Scales a height to the range from 0 to 1. The valley floor at 0 becomes 3 / 40 = 0.075.
        return (Height(x * step - Side / 2, z * step - Side / 2) - Lowest) / (Highest - Lowest);
    }

    /// <summary>Returns the height of the ground. The hills are lower in the south, where the camera is at first.</summary>
    static float Height(float x, float z)
    {
        // The sine has five waves round the circle and shifts the foot of the hills by up to 7, so
        // the flat part ends between 85 and 99 m from the middle.
        var outwards = new Vector2(x, z).Length() + 7 * MathF.Sin(MathF.Atan2(z, x) * 5);
        // This is 0 in the valley, which keeps the floor exactly flat, and reaches 1 after 50 m of
        // slope.
        var rise = SmoothStep.Of(Math.Clamp((outwards - Valley) / 50, 0, 1));
        // The waves add up to at most 11.2, so this is between 1.8 and 24.2. With the largest
        // factor below, 1.4, the highest possible ground is 33.9, which is under Highest.
        var hills = 13
            + 6 * MathF.Sin(x * 0.047f + 1) * MathF.Cos(z * 0.041f)
            + 4 * MathF.Sin(x * 0.11f + z * 0.07f)
            + 1.2f * MathF.Sin(x * 0.31f - z * 0.37f);
        return rise * hills * Math.Clamp(0.9f + z / 200, 0.25f, 1.4f);
    }

    static Color ColorOf(Vector3 place, Vector3 normal)
    {
        var patch = 0.5f + 0.5f * MathF.Sin(place.X * 0.09f + 2 * MathF.Sin(place.Z * 0.05f)) * MathF.Sin(place.Z * 0.08f);
        var speck = 0.985f + 0.03f * (MathF.Sin(place.X * 12.9f + place.Z * 78.2f) * 0.5f + 0.5f);
        var green = Color.Lerp(meadow, grass, Math.Clamp(patch + place.Y / 30, 0, 1));
        // Rock begins to show where normal.Y is below 0.86, a slope of about 31 degrees, and
        // covers the ground completely below about 0.75. It is mixed in last, so steep places are
        // rocky at the summits too.
        var bare = Math.Clamp((0.86f - normal.Y) * 9, 0, 1);
        return Color.Lerp(Color.Lerp(green, summit, Math.Clamp((place.Y - 19) / 9, 0, 1)), rock, bare) * speck;
    }

    static void AddTrees(Scene scene)
    {
        Mesh[] kinds =
        [
            TreeModels.Pine, TreeModels.Pine, TreeModels.Birch, TreeModels.SimpleLimes[0], TreeModels.SimpleLimes[2], TreeModels.Bush
        ];
        var random = new Random(7);
        for (var i = 0; i < Trees; i++)
        {
            var (x, z) = ((random.NextSingle() - 0.5f) * (Side - 8), (random.NextSingle() - 0.5f) * (Side - 8));
            var height = Height(x, z);
            // The first test keeps trees off the valley floor, where the examples are. The others
            // leave out ground that rises or falls more than 0.5 m per metre. A rejected place
            // isn't replaced, so Trees is the number of attempts.
            if (height < 1 || MathF.Abs(Height(x + 1, z) - height) > 0.5f || MathF.Abs(Height(x, z + 1) - height) > 0.5f)
                continue;
            var tree = Parts.AddMesh(scene.Create("Tree"), kinds[random.Next(kinds.Length)], CityMaterials.Plain);
            tree.Transform.Place(new(x, height - 0.2f, z), Rotations.Yaw(random.Next(360)));
            tree.Transform.LocalScale = new(0.9f + 0.7f * random.NextSingle());
        }
    }

    /// <summary>Adds flowers in groups all over the meadow.</summary>
    static void AddFlowers(Scene scene)
    {
        var kinds = Array.ConvertAll(["f28ab2", "ffffff", "ffc646", "8f7fe0"], hex => ValleyModels.Flowers(Color.Hex(hex)));
        var random = new Random(5);
        for (var i = 0; i < Flowers; i++)
        {
            // Each group has its own middle and its own colour.
            var group = new Random(i / 9);
            // The generator is created anew from i / 9, so nine flowers in a row get the same
            // angle, distance and colour. The calls must stay in the same order for each of them.
            var (sin, cos) = MathF.SinCos(group.NextSingle() * MathF.Tau);
            // Middles are at most 70 from the centre and flowers at most 5.5 from them in x and z.
            // That is less than 78 in all, so the ground there is at height 0.
            var middle = new Vector3(sin, 0, cos) * (12 + 58 * group.NextSingle());
            var o = Parts.AddShadowless(scene.Create("Flowers"), kinds[group.Next(kinds.Length)], CityMaterials.Plain);
            o.Transform.Place(
                middle + new Vector3(random.NextSingle() - 0.5f, 0, random.NextSingle() - 0.5f) * 11,
                Rotations.Yaw(random.Next(360)));
        }
    }
}
