/*
 * Merges the features of a minimap layer into one mesh, so a tile needs at most one object per
 * layer. Create calls the subclass's Add for each feature, spread over frames; this appends
 * vertices and triangles to two lists that live as long as the factory. Show then copies the lists
 * into a pooled mesh, empties them and places the object on the minimap layer. Area layers append
 * ready flat meshes, and the road layer first makes a ribbon from each road's points.
 */
using System.Collections;
using System.Numerics;

namespace Streethaul.Visual;

using static StringHelper;

/// <summary>Builds one layer of a tile's minimap as a single mesh, a few features per frame.</summary>
public abstract class TileMinimapVisualization<T>(
    FeatureSlot[] slots,
    string sceneObjectName,
    float height,
    MyMeshPool meshPool,
    bool blockVisualization,
    int objectsPerFrame,
    Action<VisualizationConfiguration, MeshRenderer> configure) : TileMeshFactory(meshPool, blockVisualization,
    objectsPerFrame) where T : Feature
{
    /// <summary>
    /// Filled across several frames and emptied by Show. One run of Create must end before the next
    /// starts on the same factory, or their features would mix.
    /// </summary>
    protected readonly List<Vector3> positions = [];
    protected readonly List<int> triangles = [];

    /// <summary>
    /// Create divides by this, so an override must not return zero.
    /// </summary>
    protected virtual int FeaturesPerFrame => ObjectsPerFrame;

    protected abstract void Add(T feature, VisualizationConfiguration configuration);

    public override IEnumerator Create(
        Tile tile,
        string tileID,
        Transform parent,
        VisualizationConfiguration configuration,
        List<MeshRenderer> referenceList)
    {
        IsBusy = true;
        // Features of all the given slots come in one list and end up in the same mesh with one
        // material setup.
        var features = tile.GetFeatures<T>(slots);
        for (var i = 0; i < features.Count; i++)
        {
            if (i > 0 && i % FeaturesPerFrame == 0)
                yield return null;
            Add(features[i], configuration);
        }
        // Without any geometry no mesh is taken from the pool and no object appears.
        if (positions.Count > 0)
            referenceList.Add(Show(parent, configuration));
        Finish();
    }

    MeshRenderer Show(Transform parent, VisualizationConfiguration configuration)
    {
        var mesh = MeshPool.Get();
        // The spreads copy the lists into new collections, so clearing them below doesn't touch
        // the mesh.
        mesh.Positions = [.. positions];
        mesh.Triangles = [.. triangles];
        mesh.RecalculateBounds();
        mesh.Changed();
        positions.Clear();
        triangles.Clear();
        var shown = NewObject(sceneObjectName, parent, mesh);
        shown.Object.Layer = Layers.Minimap;
        // The vertices already contain each feature's place, so the object adds only the height of
        // its layer.
        shown.Transform.Position = new(0, height, 0);
        configure(configuration, shown);
        return shown;
    }

    /// <summary>
    /// Corners count from the feature's own first vertex and are shifted by the number of vertices
    /// already present. If 4 are there, corners 0, 1, 2 become 4, 5, 6. The count must be read
    /// before the new vertices are added.
    /// </summary>
    protected void Add(ReadOnlySpan<Vector3> vertices, ReadOnlySpan<int> corners, Vector3 place)
    {
        var first = positions.Count;
        foreach (var vertex in vertices)
            positions.Add(vertex + place);
        foreach (var corner in corners)
            triangles.Add(first + corner);
    }
}

/// <summary>
/// Flat vertices are relative to the feature's centre, which is added here because the combined
/// mesh has a single origin. Features without a successful flat mesh are left out.
/// </summary>
public abstract class MinimapAreasVisualization(
    FeatureSlot[] slots,
    string sceneObjectName,
    float height,
    MyMeshPool meshPool,
    bool blockVisualization,
    int objectsPerFrame,
    Action<VisualizationConfiguration, MeshRenderer> configure)
    : TileMinimapVisualization<Polygon>(slots, sceneObjectName, height, meshPool, blockVisualization, objectsPerFrame, configure)
{
    protected override void Add(Polygon feature, VisualizationConfiguration configuration)
    {
        if (feature.polygonMeshInfo_flat is { success: true } info)
            Add(info.vertices, info.triangles, feature.featureCenter);
    }
}

public sealed class MinimapBuildingsVisualization(MyMeshPool meshPool, bool blockVisualization, int objectsPerFrame)
    : MinimapAreasVisualization([BuildingPolygon.Slot], "MinimapBuildings", 0, meshPool, blockVisualization, objectsPerFrame,
        (c, r) => c.ConfigureMinimapCombinedMeshBuildings(r));

/// <summary>
/// Heights keep overlapping layers apart: land use at 0.09 lies under land cover at 0.1, and water
/// at 0.15 lies over both.
/// </summary>
public sealed class MinimapLandcoverVisualization(MyMeshPool meshPool, bool blockVisualization, int objectsPerFrame)
    : MinimapAreasVisualization([FarmlandPolygon.Slot, GrassPolygon.Slot, ForestPolygon.Slot], TILE_MINIMAP_LANDCOVER_OBJECT_NAME, 0.1f,
        meshPool, blockVisualization, objectsPerFrame, (c, r) => c.ConfigureMinimapLandcover(r));

public sealed class MinimapLanduseVisualization(MyMeshPool meshPool, bool blockVisualization, int objectsPerFrame)
    : MinimapAreasVisualization([IndustrialLandusePolygon.Slot, ResidentialLandusePolygon.Slot], "MinimapLanduse", 0.09f,
        meshPool, blockVisualization, objectsPerFrame, (c, r) => c.ConfigureMinimapLanduse(r));

public sealed class MinimapWaterVisualization(MyMeshPool meshPool, bool blockVisualization, int objectsPerFrame)
    : MinimapAreasVisualization(
        [LakePolygon.Slot, RiverPolygon.Slot],
        TILE_MINIMAP_WATER_OBJECT_NAME,
        0.15f,
        meshPool,
        blockVisualization,
        objectsPerFrame,
        (c, r) => c.ConfigureMinimapWater(r))
{
    protected override int FeaturesPerFrame => ObjectsPerFrame + 1;
}

public sealed class MinimapRoadsVisualization(MyMeshPool meshPool, bool blockVisualization, int objectsPerFrame)
    : TileMinimapVisualization<Road>([Road.Slot], "MinimapRoads", 0, meshPool, blockVisualization, objectsPerFrame,
        (c, r) => c.ConfigureCombinedMeshMinimapRoad(r))
{
    /// <summary>
    /// Scratch mesh refilled for each road. Its content is copied into the shared lists before the
    /// next road overwrites it.
    /// </summary>
    readonly Mesh ribbon = new();

    protected override void Add(Road feature, VisualizationConfiguration configuration)
    {
        Ribbon.Fill(ribbon, feature.featureWorldPoints, configuration.minimapRoadWidth);
        // No offset, as the ribbon is made from world points.
        Add(ribbon.Positions, ribbon.Triangles, Vector3.Zero);
    }
}
