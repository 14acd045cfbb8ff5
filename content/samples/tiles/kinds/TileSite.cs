namespace Streethaul.Content.Samples;

/// <summary>A tile without a road. It turns into a street as soon as one of its neighbours has a road that leads to it.</summary>
static class TileSite
{
    static readonly Color sand = Color.Hex("c9b27c");

    public static void Draw(MeshBuilder paving, MeshBuilder things)
    {
        const float half = 6.5f;
        const float height = 0.35f; // if it were lower, lawns would be drawn over it
        things.Polygon(
            [new(-half, height, 2 - half), new(-half, height, half - 2), new(2 - half, height, half), new(half - 2, height, half),
                new(half, height, half - 2), new(half, height, 2 - half), new(half - 2, height, -half), new(2 - half, height, -half)],
            sand);
        for (var side = 0; side < 4; side++)
        {
            var turn = Rotations.Yaw(side * 90);
            things.Add(PavementProps.Barrier, Vector3.Transform(new(0, 0, half + 0.6f), turn), side * 90);
            foreach (var x in (ReadOnlySpan<float>)[-2.4f, 2.4f])
                things.Add(PavementProps.Cone, Vector3.Transform(new(x, 0, half + 0.4f), turn), 0);
        }
        things.Lump(new(-1.5f, 0.5f, 1), new(2.4f, 1.3f, 2), sand * 0.92f, 3);
        things.Lump(new(2.4f, 0.3f, -1.8f), new(1.5f, 0.8f, 1.4f), sand * 0.86f, 5);
    }
}
