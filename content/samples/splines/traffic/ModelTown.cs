/*
 * Fills the four quarters between the crossing streets with two rows of houses each, then scatters
 * trees. One random generator with a fixed seed runs through all rows and then the trees, so the
 * town is the same in each run. An additional draw in one row therefore changes everything placed
 * after it. Positions rest on the size of the ring road in ModelRoads.
 */
namespace Streethaul.Content.Samples;

/// <summary>Adds houses along the streets, and trees in the gardens and round the town.</summary>
static class ModelTown
{
    const float Pavement = 7.5f, FromJunction = 13, Trees = 1100;

    static readonly HouseModel[] houses =
        [new(4, 3, Roof.Hip, 1), new(5, 2, Roof.Hip, 3), new(4, 4, Roof.Flat, 0), new(6, 3, Roof.Hip, 0), new(5, 3, Roof.Flat, 2)];

    public static void Add(Scene scene)
    {
        var random = new Random(11);
        foreach (var east in (ReadOnlySpan<int>)[-1, 1])
            foreach (var north in (ReadOnlySpan<int>)[-1, 1])
            {
                // The first row faces the street that leads east and west. The second one faces the ring road.
                AddRow(scene, east, north * (Pavement + HouseModel.Depth / 2), north > 0 ? 180 : 0, ModelRoads.HalfX - 22, random);
                // The house fronts keep the same distance from the road's middle as in the first
                // row: 56 - 7.5 puts them at 48.5 m. The row ends 8 m earlier, at 60 m instead of
                // 68.
                AddRow(
                    scene,
                    east,
                    north * (ModelRoads.HalfZ - Pavement - HouseModel.Depth / 2),
                    north > 0 ? 0 : 180,
                    ModelRoads.HalfX - 30,
                    random);
            }
        AddTrees(scene, random);
    }

    /// <summary>
    /// Works with distances from the junction, and side mirrors them to the east or west. A house 8
    /// m wide at the start of a row has its middle at 17 or -17.
    /// </summary>
    static void AddRow(Scene scene, int side, float z, float yaw, float until, Random random)
    {
        var x = FromJunction;
        while (true)
        {
            var house = houses[random.Next(houses.Length)];
            // The first house that doesn't fit ends the row, even if a narrower one would still
            // fit.
            if (x + house.Width > until)
                return;
            var o = scene.Create("House");
            o.Transform.Place(new(side * (x + house.Width / 2), 0, z), Rotations.Yaw(yaw));
            var color = CityMaterials.WallPaints[random.Next(CityMaterials.WallPaints.Length)];
            o.Add<MeshRenderer>(r =>
            {
                r.Mesh = house.Mesh;
                r.Material = CityMaterials.MediumBuilding;
                r.Properties = color;
            });
            // About one house in three is followed by a gap of 5 m; the others stand wall to wall.
            x += house.Width + (random.Next(3) == 0 ? 5 : 0);
        }
    }

    static void AddTrees(Scene scene, Random random)
    {
        Mesh[] kinds = [TreeModels.Limes[0], TreeModels.Limes[1], TreeModels.Birch, TreeModels.Pine, TreeModels.Bush];
        for (var i = 0; i < Trees; i++)
        {
            // Covers x from -280 to 280 and z from -147 to 273. Only tries that land in the
            // gardens between the two rows or beyond the tram track are kept, so Trees is the
            // number of tries and not of trees.
            var (x, z) = ((random.NextSingle() - 0.5f) * 560, (random.NextSingle() - 0.35f) * 420);
            var isInGarden = MathF.Abs(x) is > 12 and < 72 && MathF.Abs(z) is > 24 and < 32;
            var isOutside = MathF.Abs(x) > 120 || z > 86 || z < -104;
            if (!isInGarden && !isOutside)
                continue;
            var tree = Parts.AddMesh(scene.Create("Tree"), kinds[random.Next(kinds.Length)], CityMaterials.Plain);
            tree.Transform.Place(new(x, -0.1f, z), Rotations.Yaw(random.Next(360)));
            tree.Transform.LocalScale = new(0.9f + 0.5f * random.NextSingle());
        }
    }
}
