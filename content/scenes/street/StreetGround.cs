/*
 * Builds what is seen as three meshes and what is driven on as two colliders: the pavement mesh
 * itself, and one large box for everything at road height.
 */
namespace Streethaul.Content;

using static StreetPlan;

/// <summary>The ground of the scene: asphalt everywhere, and raised blocks on it.</summary>
static class StreetGround
{
    const float Margin = 60, CellLength = 40;

    public static void Add(Scene scene)
    {
        Show(scene, "Asphalt", CityMaterials.Plain, AddAsphalt);
        var blocks = Show(scene, "Pavements", CityMaterials.Plain, m => Array.ForEach(Blocks, block => PavementShape.Add(m, block)));
        // The collider takes the mesh that is drawn, so kerbs are felt where they are seen.
        blocks.Add<MeshCollider>(c => c.Mesh = blocks.Get<MeshRenderer>()!.Mesh);
        Show(scene, "RoadPaint", CityMaterials.RoadPaint, RoadPaintShape.Add);
        var ground = scene.Create("Ground");
        ground.Layer = Layers.Ground;
        ground.Add<BoxCollider>(c =>
        {
            // Half of the height of 10 puts the top at y = 0, level with the asphalt.
            c.Center = new(0, -5, 100);
            c.Size = new(800, 10, 800);
        });
    }

    static SceneObject Show(Scene scene, string name, Material material, Action<MeshBuilder> add)
    {
        var m = new MeshBuilder();
        add(m);
        return TownGround.Show(scene, name, m, material);
    }

    static void AddAsphalt(MeshBuilder m)
    {
        var asphalt = Color.Hex("6b7078");
        var min = new Vector2(StreetsNorthX[0] - Margin, StreetsEastZ[0] - Margin);
        var max = new Vector2(StreetsNorthX[^1] + Margin, OutskirtsEnd);
        // Strips start at z = -173, and the last one ends at 347, 7 metres past OutskirtsEnd.
        for (var z = min.Y; z < max.Y; z += CellLength)
            m.Quad(new(min.X, 0, z), new(min.X, 0, z + CellLength), new(max.X, 0, z + CellLength), new(max.X, 0, z), asphalt);
    }
}
