/*
 * Fills each closed side of each block with houses, wall to wall. Extent gives the stretch that a
 * row may use, AddRow moves along it by the width of each house, and Choose picks the next model
 * or ends the row. One generator with a fixed seed serves all rows in turn, so a change in one row
 * can alter those after it.
 */
namespace Streethaul.Content;

using static StreetPlan;

/// <summary>Rows of houses round the blocks.</summary>
static class StreetHouses
{
    static readonly HouseModel[] models =
    [
        new(4, 4, Roof.Flat, 0), new(5, 4, Roof.Hip, 1), new(6, 4, Roof.Flat, 2), new(4, 3, Roof.Hip, 3),
        new(5, 5, Roof.Flat, 1), new(6, 3, Roof.Hip, 0), new(4, 5, Roof.Hip, 2), new(5, 3, Roof.Flat, 3),
    ];

    public static void Add(Scene scene)
    {
        var random = new Random(5);
        foreach (var block in Blocks)
            foreach (var side in (ReadOnlySpan<Sides>)[Sides.North, Sides.East, Sides.South, Sides.West])
                if (block.Houses.HasFlag(side))
                    AddRow(scene, block, side, random);
    }

    static void AddRow(Scene scene, Block block, Sides side, Random random)
    {
        var (min, max) = (block.Min + new Vector2(PavementWidth), block.Max - new Vector2(PavementWidth));
        // Positions are the middles of houses, so half the depth puts the outer walls at the
        // pavement's inner edge.
        var inside = HouseModel.Depth / 2;
        var (from, to) = Extent(block, side);
        var last = random.Next(CityMaterials.WallPaints.Length);
        // The 0.01 keeps a rounding error from costing a bay when the rest fits exactly.
        while (Choose((int)((to - from + 0.01f) / HouseModel.Bay), random) is { } model)
        {
            var middle = from + model.Width / 2;
            var (position, yaw) = side switch
            {
                Sides.North => (new Vector3(middle, KerbHeight, max.Y - inside), 0),
                Sides.East => (new Vector3(max.X - inside, KerbHeight, middle), 90),
                Sides.South => (new Vector3(middle, KerbHeight, min.Y + inside), 180),
                _ => (new Vector3(min.X + inside, KerbHeight, middle), 270),
            };
            // The step is 1 to Length - 1, so neighbours differ if there are two or more paints:
            // with four, 2 is followed by 3, 0 or 1.
            last = (last + 1 + random.Next(CityMaterials.WallPaints.Length - 1)) % CityMaterials.WallPaints.Length;
            AddHouse(scene, model, position, yaw, CityMaterials.WallPaints[last]);
            from += model.Width;
        }
    }

    /// <summary>
    /// Rows in the north and the south include the corners of the block. Where no street
    /// ends a row, the row continues into the next block's houses.
    /// </summary>
    static (float From, float To) Extent(Block block, Sides side)
    {
        const float overlap = PavementWidth + HouseModel.Bay;
        var isAlongX = side is Sides.North or Sides.South;
        var (from, to) = isAlongX ? (block.Min.X, block.Max.X) : (block.Min.Y, block.Max.Y);
        var (first, last) = isAlongX ? (Sides.West, Sides.East) : (Sides.South, Sides.North);
        // Without a street, the row reaches past the block. Rows in the east and west stop a
        // house's depth earlier where another row holds the corner.
        float Inset(Sides end) =>
            !block.Streets.HasFlag(end) ? -overlap
                : !isAlongX && block.Houses.HasFlag(end) ? PavementWidth + HouseModel.Depth : PavementWidth;
        from += Inset(first);
        to -= Inset(last);
        // Houses take whole bays, so some length may be left over. If the first end has no street,
        // from moves up and the gap lies there: for 10.5 bays, by half a bay.
        return block.Streets.HasFlag(first) ? (from, to) : (to - MathF.Floor((to - from) / HouseModel.Bay) * HouseModel.Bay, to);
    }

    /// <summary>Returns null if no house fits. Avoids houses that would leave a gap too narrow for another house.</summary>
    static HouseModel? Choose(int baysLeft, Random random)
    {
        // With 9 bays left, a model of 6 would leave 3 and is out, while one of 5 leaves 4. If no
        // model passes, any that fits will do.
        var fitting = Array.FindAll(models, m => baysLeft - m.Bays is 0 or >= 4);
        if (fitting.Length == 0)
            fitting = Array.FindAll(models, m => m.Bays <= baysLeft);
        return fitting.Length == 0 ? null : fitting[random.Next(fitting.Length)];
    }

    static void AddHouse(Scene scene, HouseModel model, Vector3 position, float yaw, PropertyBlock color)
    {
        var o = scene.Create("House");
        o.Transform.Place(position, Rotations.Yaw(yaw));
        o.Add<MeshRenderer>(r =>
        {
            r.Mesh = model.Mesh;
            r.Material = CityMaterials.MediumBuilding;
            r.Properties = color;
        });
        o.Add<BoxCollider>(c =>
        {
            c.Center = new(0, model.Height / 2, 0);
            c.Size = new(model.Width, model.Height, HouseModel.Depth);
        });
    }
}
