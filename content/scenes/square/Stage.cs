namespace Streethaul.Content;

/// <summary>A low stage with a ramp at each end, over which people walk. Metres from the town's own place.</summary>
static class Stage
{
    const float Height = 0.6f, Ramp = 7, HalfWidth = 1.8f;
    static readonly Color planks = Color.Hex("a9815a"), sides = Color.Hex("7d6550");

    /// <summary>Leads to the east.</summary>
    public static void Add(Town town, float from, float to, float z)
    {
        Vector3[] way = [new(from, 0, z), new(from + Ramp, Height, z), new(to - Ramp, Height, z), new(to, 0, z)];
        town.Ramp(way);
        var south = new Vector3(0, 0, -HalfWidth);
        var north = new Vector3(0, 0, HalfWidth);
        var m = new MeshBuilder();
        for (var i = 1; i < way.Length; i++)
            m.Quad(way[i - 1] + south, way[i - 1] + north, way[i] + north, way[i] + south, planks);
        m.Polygon([.. way.Select(corner => corner + south)], sides);
        m.Polygon([.. way.Reverse().Select(corner => corner + north)], sides);
        var stage = town.Root.Scene.Create("Stage", town.Root);
        stage.Transform.Position = town.At(0, 0);
        stage.Add<MeshRenderer>(r =>
        {
            r.Mesh = m.ToMesh("Stage");
            r.Material = CityMaterials.Plain;
        });
    }
}
