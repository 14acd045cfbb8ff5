namespace Streethaul.Content;

/// <summary>Floor, walls, windows and shelves of the garage.</summary>
static class GarageRoom
{
    const float Width = 26, Depth = 22, Height = 11, Thick = 0.3f;
    static readonly Color wall = Color.Hex("8f949a"), skirting = Color.Hex("5b636b"), floor = Color.Hex("8d919c"), pane = Color.Hex("a8c6cf"),
        line = Color.Hex("f2c230");

    public static void Add(Scene scene)
    {
        var room = scene.Create("Room");
        Parts.Shown(room, Build(), CityMaterials.Plain);
        foreach (var (x, z) in (ReadOnlySpan<(float, float)>)[(-4.5f, -3), (5.5f, -2.5f), (-5, 3.5f)])
            Props.Cone.Place(scene, new(x, 0, z), 20);
    }

    static Mesh Build()
    {
        var m = new MeshBuilder();
        m.Box(new(-Width / 2, -0.1f, -Depth / 2), new(Width / 2, 0, Depth), floor);
        m.Box(new(-Width / 2, 0, -Depth / 2 - Thick), new(Width / 2, Height, -Depth / 2), wall);
        m.Box(new(-Width / 2, 0, -Depth / 2), new(Width / 2, 0.9f, -Depth / 2 + 0.05f), skirting);
        m.Box(new(-Width / 2 - Thick, 0, -Depth / 2), new(-Width / 2, Height, Depth), wall);
        for (var x = -9f; x <= 9; x += 4.5f) m.Box(new(x - 1.3f, 2.6f, -Depth / 2), new(x + 1.3f, 5, -Depth / 2 + 0.06f), pane);
        for (var x = -8f; x <= 8; x += 2) m.Box(new(x, 0, -6.1f), new(x + 1, 0.01f, -5.9f), line);
        for (var x = 8f; x <= 11; x += 3.2f) Shelf(m, new(x, 0, -9.5f), (int)x);
        return m.ToMesh("GarageRoom");
    }

    static void Shelf(MeshBuilder m, Vector3 at, int seed)
    {
        var random = new Random(seed);
        Color[] goods = [Palette.Wood, Palette.SignRed, Color.Hex("c9a227"), Color.Hex("2f8f83"), Color.Hex("bfa27a")];
        foreach (var x in (ReadOnlySpan<float>)[-1.4f, 1.4f]) m.Box(at + new Vector3(x - 0.05f, 0, -0.4f), at + new Vector3(x + 0.05f, 2.6f, 0.4f), Palette.Pole);
        for (var y = 0.2f; y < 2.4f; y += 0.85f)
        {
            m.Box(at + new Vector3(-1.4f, y - 0.06f, -0.4f), at + new Vector3(1.4f, y, 0.4f), Palette.Wood);
            for (var x = -1.25f; x < 0.8f; x += 0.65f)
            {
                var size = new Vector3(0.45f + random.NextSingle() * 0.15f, 0.3f + random.NextSingle() * 0.3f, 0.5f);
                var corner = at + new Vector3(x, y, -0.3f);
                m.Box(corner, corner + size, goods[random.Next(goods.Length)]);
            }
        }
    }
}
