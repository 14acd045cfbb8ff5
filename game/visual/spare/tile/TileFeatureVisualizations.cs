/*
 * Turns the polygons of one feature slot into scene objects, each with a pooled mesh. Create walks
 * through the slot over several frames, picks a calculated mesh for each feature and calls Show,
 * which builds and places the object and then calls Configure for its look. Subclasses supply the
 * slot, the object name and the configuration step: buildings pass on their height, while flat
 * areas only need a delegate that sets up the renderer. Created renderers go to the caller's list.
 */
using System.Collections;
using System.Numerics;

namespace Streethaul.Visual;

using static StringHelper;

/// <summary>Shows each feature of a slot with a mesh of its own.</summary>
public abstract class TileFeatureVisualization(
    FeatureSlot slot,
    string sceneObjectName,
    MyMeshPool meshPool,
    bool blockVisualization,
    int objectsPerFrame)
    : TileMeshFactory(meshPool, blockVisualization, objectsPerFrame)
{
    /// <summary>
    /// Water and land use are built quickly, so a frame can show one more than <see cref="TileMeshFactory.ObjectsPerFrame"/>.
    /// </summary>
    int FeaturesPerFrame =>
        this is LakeVisualization or RiverVisualization or IndustrialLanduseVisualization or ResidentialLanduseVisualization
            ? ObjectsPerFrame + 1 : ObjectsPerFrame;

    /// <summary>
    /// Called by Show when mesh and position are set, so an override can rely on both or change
    /// them.
    /// </summary>
    protected abstract void Configure(VisualizationConfiguration configuration, MeshRenderer renderer, PolygonMeshInfo info);

    public override IEnumerator Create(
        Tile tile,
        string tileID,
        Transform parent,
        VisualizationConfiguration configuration,
        List<MeshRenderer> referenceList)
    {
        // As an iterator, the method runs nothing until its first step, so the factory becomes
        // busy then and not at the call.
        IsBusy = true;
        // A slot without features counts as empty, so Finish still runs.
        var features = tile.GetFeatures<Polygon>(slot) ?? [];
        for (var i = 0; i < features.Count; i++)
        {
            // Pauses between groups, never before the first feature. With 3 per frame and 7
            // features it pauses before indexes 3 and 6. Features without a usable mesh count too.
            // The divisor must not be zero, or the second feature throws.
            if (i > 0 && i % FeaturesPerFrame == 0)
                yield return null;
            var feature = features[i];
            // The first of the three meshes that isn't null is chosen, and only then is its
            // success checked. A feature with no mesh, or whose chosen mesh failed, gets no
            // object.
            if ((feature.polygonMeshInfo_LOD0 ?? feature.polygonMeshInfo ?? feature.polygonMeshInfo_LOD1) is { success: true } info)
                referenceList.Add(Show(PositionOf(feature, info), info, parent, configuration));
        }
        Finish();
    }

    /// <summary>
    /// Buildings stand at the centroid of their mesh, as in CreateExtrudedBuilding. Other features
    /// use their own centre, so the position must match the point to which the vertices are
    /// relative.
    /// </summary>
    static Vector3 PositionOf(Polygon feature, PolygonMeshInfo info) => feature is BuildingPolygon ? info.centroid : feature.featureCenter;

    /// <summary>
    /// Doesn't record the renderer: the caller has to add it to its list. It doesn't check
    /// info.success either, so callers do that first.
    /// </summary>
    protected MeshRenderer Show(Vector3 position, PolygonMeshInfo info, Transform parent, VisualizationConfiguration configuration)
    {
        var mesh = MeshPool.Get();
        Meshing.WriteColoured(info, mesh);
        var shown = NewObject(sceneObjectName, parent, mesh);
        shown.Transform.Position = position;
        Configure(configuration, shown, info);
        return shown;
    }
}

/// <summary>
/// Buildings are the one kind here whose look depends on the mesh info, and they can also be
/// created singly, outside the routine of Create.
/// </summary>
public sealed class BuildingVisualization(MyMeshPool meshPool, bool blockVisualization, int objectsPerFrame)
    : TileFeatureVisualization(BuildingPolygon.Slot, "Building", meshPool, blockVisualization, objectsPerFrame)
{
    /// <summary>Shows a single building, if its mesh could be calculated.</summary>
    /// <param name="debugMaterial">Whether the building stands out by the configuration's debug material.</param>
    public void CreateExtrudedBuilding(
        PolygonMeshInfo meshInfo,
        List<MeshRenderer> createdMeshHolders,
        VisualizationConfiguration configuration,
        Transform parent,
        bool debugMaterial)
    {
        if (!meshInfo.success)
            return;
        var shown = Show(meshInfo.centroid, meshInfo, parent, configuration);
        // Must come after Show, whose Configure step would otherwise have the last word on the
        // material. Without a debug material in the configuration the normal look stays.
        if (debugMaterial && configuration.debugBuildingMaterial is { } material)
            shown.Material = material;
        createdMeshHolders.Add(shown);
    }

    protected override void Configure(VisualizationConfiguration configuration, MeshRenderer renderer, PolygonMeshInfo info) =>
        configuration.ConfigureBuilding(renderer.Object, renderer, info.renderHeight);
}

/// <summary>Shows features that lie flat on the ground and differ only in their material.</summary>
public abstract class TileAreaVisualization(
    FeatureSlot slot,
    string sceneObjectName,
    MyMeshPool meshPool,
    bool blockVisualization,
    int objectsPerFrame,
    Action<VisualizationConfiguration, MeshRenderer> configure)
    : TileFeatureVisualization(slot, sceneObjectName, meshPool, blockVisualization, objectsPerFrame)
{
    /// <summary>
    /// Drops the mesh info, as the delegate needs only the configuration and the renderer.
    /// </summary>
    protected override void Configure(VisualizationConfiguration configuration, MeshRenderer renderer, PolygonMeshInfo info) =>
        configure(configuration, renderer);
}

public sealed class GrassVisualization(MyMeshPool meshPool, bool blockVisualization, int objectsPerFrame)
    : TileAreaVisualization(GrassPolygon.Slot, TILE_GRASS_OBJECT_NAME, meshPool, blockVisualization, objectsPerFrame,
        (c, r) => c.ConfigureGrass(r));

public sealed class ForestVisualization(MyMeshPool meshPool, bool blockVisualization, int objectsPerFrame)
    : TileAreaVisualization(ForestPolygon.Slot, TILE_FOREST_OBJECT_NAME, meshPool, blockVisualization, objectsPerFrame,
        (c, r) => c.ConfigureForest(r));

public sealed class FarmlandVisualization(MyMeshPool meshPool, bool blockVisualization, int objectsPerFrame)
    : TileAreaVisualization(FarmlandPolygon.Slot, TILE_FARMLAND_OBJECT_NAME, meshPool, blockVisualization, objectsPerFrame,
        (c, r) => c.ConfigureFarmland(r));

/// <summary>
/// FeaturesPerFrame in the base class tests for this type by name, as it does for rivers and both
/// kinds of land use. A new quick kind gets the extra feature per frame only if it is added to that
/// test.
/// </summary>
public sealed class LakeVisualization(MyMeshPool meshPool, bool blockVisualization, int objectsPerFrame)
    : TileAreaVisualization(LakePolygon.Slot, TILE_LAKE_OBJECT_NAME, meshPool, blockVisualization, objectsPerFrame,
        (c, r) => c.ConfigureLake(r));

public sealed class RiverVisualization(MyMeshPool meshPool, bool blockVisualization, int objectsPerFrame)
    : TileAreaVisualization(RiverPolygon.Slot, TILE_RIVER_OBJECT_NAME, meshPool, blockVisualization, objectsPerFrame,
        (c, r) => c.ConfigureRiver(r));

/// <summary>
/// Has the same object name as residential land use, so the name in the scene doesn't tell the two
/// apart.
/// </summary>
public sealed class IndustrialLanduseVisualization(MyMeshPool meshPool, bool blockVisualization, int objectsPerFrame)
    : TileAreaVisualization(IndustrialLandusePolygon.Slot, "Landuse", meshPool, blockVisualization, objectsPerFrame,
        (c, r) => c.ConfigureIndustrialLanduse(r));

public sealed class ResidentialLanduseVisualization(MyMeshPool meshPool, bool blockVisualization, int objectsPerFrame)
    : TileAreaVisualization(ResidentialLandusePolygon.Slot, "Landuse", meshPool, blockVisualization, objectsPerFrame,
        (c, r) => c.ConfigureResidentialLanduse(r));
