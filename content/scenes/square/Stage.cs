namespace Streethaul.Content;

/// <summary>A low stage with a ramp at each end, which pedestrians cross. Lengths are in metres.</summary>
static class Stage
{
    const float Height = 0.6f, Ramp = 7, HalfWidth = 1.8f;
    static readonly Color planks = Color.Hex("a9815a"), sides = Color.Hex("7d6550");

    /// <summary>Adds a stage that runs from west to east.</summary>
    public static void Add(Town town, float from, float to, float z)
    {
        Vector3[] profile = [new(from, 0, z), new(from + Ramp, Height, z), new(to - Ramp, Height, z), new(to, 0, z)];
        town.Ramp(profile);
        var south = new Vector3(0, 0, -HalfWidth);
        var north = new Vector3(0, 0, HalfWidth);
        var m = new MeshBuilder();
        for (var i = 1; i < profile.Length; i++)
            m.Quad(profile[i - 1] + south, profile[i - 1] + north, profile[i] + north, profile[i] + south, planks);
        m.Polygon([.. profile.Select(corner => corner + south)], sides);
        m.Polygon([.. profile.Reverse().Select(corner => corner + north)], sides);
        var stage = town.Root.Scene.Create("Stage", town.Root);
        stage.Transform.Position = town.At(0, 0);
        var mesh = m.ToMesh("Stage");
        stage.Add<MeshRenderer>(r =>
        {
            r.Mesh = mesh;
            r.Material = CityMaterials.Plain;
        });
        stage.Add<MeshCollider>(c => c.Mesh = mesh); // or those who fall would sink through the planks
    }
}
