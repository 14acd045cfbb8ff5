namespace Streethaul.Content.Samples;

/// <summary>A fence round a town, so that the player doesn't leave the ground.</summary>
static class TownFence
{
    const float Height = 1.2f, Gap = 4; // metres

    /// <summary>
    /// Height in metres of the invisible wall behind the fence. The player can neither climb over it nor be thrown over it.
    /// </summary>
    const float WallHeight = 12;

    const float WallThickness = 4; // metres

    static readonly Color wood = Color.Hex("a9825a"), post = Color.Hex("6f5138");

    public static void Add(SceneObject town, Bounds edge)
    {
        for (var side = 0; side < 4; side++)
        {
            var rotation = Rotations.Yaw(side * 90);
            var (away, length) = side % 2 == 0 ? (edge.Extents.Z, edge.Size.X) : (edge.Extents.X, edge.Size.Z);
            var o = town.Scene.Create("Fence", town);
            o.Transform.Place((edge.Center + Vector3.Transform(Vector3.UnitZ, rotation) * away).OnGround(), rotation);
            o.Add<MeshRenderer>(r =>
            {
                r.Mesh = Build(length);
                r.Material = CityMaterials.Plain;
            });
            o.Add<BoxCollider>(c =>
            {
                c.Center = new(0, WallHeight / 2, WallThickness / 2);
                c.Size = new(length + 2 * WallThickness, WallHeight, WallThickness);
            });
        }
    }

    static Mesh Build(float length)
    {
        var m = new MeshBuilder();
        var gaps = (int)MathF.Ceiling(length / Gap);
        for (var i = 0; i < gaps; i++)
        {
            var x = length * (i / (float)gaps - 0.5f);
            m.Box(new(x - 0.08f, 0, 0), new(x + 0.08f, Height, 0.16f), post);
        }
        foreach (var y in (ReadOnlySpan<float>)[0.4f, 0.85f])
            m.Box(new(-length / 2, y, -0.05f), new(length / 2, y + 0.16f, 0), wood);
        return m.ToMesh("Fence");
    }
}
