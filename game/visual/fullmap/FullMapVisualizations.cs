/*
 * Binds each kind of feature on a prepared route to the streamed city's visualizer that builds it,
 * so both cities share one way of drawing. The base class calls Show for a feature that isn't
 * visualized yet, writes the level of detail into it, hands it to the visualizer and takes the
 * feature's own flag as the result; Hide runs only for features whose flag is set. Most types here
 * add nothing but their type, by which the manager finds slots and reports progress. Buildings,
 * landcover and decorations also override a step, and the overrides keep the base call so that the
 * flag stays right.
 */
namespace Streethaul.Visual;

/// <summary>Buildings inside the route's boundary have roofs and cast shadows. All others are plain walls.</summary>
public sealed class FullMapBuildingVisualization(int lodLevel, int frameLimit, BuildingProximityVisualization visualizer)
    : FullMapVisualization<BuildingPolygon>(frameLimit, visualizer)
{
    /// <summary>
    /// The level is fixed when the visualizer is created and is written to each building just
    /// before it is built, so buildings that need different levels need separate instances.
    /// </summary>
    protected override int LodLevel => lodLevel;

    /// <summary>A building that reaches into a lane isn't shown.</summary>
    protected override bool Show(BuildingPolygon feature) => !feature.ExitMarked && base.Show(feature);
}

/// <summary>Landcover beside the route is shown with a soft border.</summary>
public abstract class FullMapLandcoverVisualization(bool useLod0Mesh, int frameLimit, LandcoverProximityVisualization visualizer)
    : FullMapVisualization<LandcoverPolygon>(frameLimit, visualizer)
{
    /// <summary>
    /// The base writes this to the feature before building it: true gives level 0, the most
    /// detailed, and false gives level 1.
    /// </summary>
    protected override int LodLevel => useLod0Mesh ? 0 : 1;
}

public sealed class FullMapFarmlandVisualization(bool useLod0Mesh, int frameLimit, FarmlandProximityVisualization visualizer)
    : FullMapLandcoverVisualization(useLod0Mesh, frameLimit, visualizer);

public sealed class FullMapGrassVisualization(bool useLod0Mesh, int frameLimit, GrassProximityVisualization visualizer)
    : FullMapLandcoverVisualization(useLod0Mesh, frameLimit, visualizer);

public sealed class FullMapForestVisualization(bool useLod0Mesh, int frameLimit, ForestProximityVisualization visualizer)
    : FullMapLandcoverVisualization(useLod0Mesh, frameLimit, visualizer);

public sealed class FullMapGardenVisualization(bool useLod0Mesh, int frameLimit, GardenProximityVisualization visualizer)
    : FullMapLandcoverVisualization(useLod0Mesh, frameLimit, visualizer);

/// <summary>
/// Lakes and rivers are both WaterPolygon features, so the feature type can't tell them apart.
/// FullMapProgress.PartOf reports them separately by the type of their visualizer.
/// </summary>
public sealed class FullMapLakeVisualization(int frameLimit, LakeProximityVisualization visualizer)
    : FullMapVisualization<WaterPolygon>(frameLimit, visualizer);

public sealed class FullMapRiverVisualization(int frameLimit, RiverProximityVisualization visualizer)
    : FullMapVisualization<WaterPolygon>(frameLimit, visualizer);

/// <summary>
/// The manager looks up the street slot by this type when it sizes the spline pools, which has to
/// happen before the first street is built.
/// </summary>
public sealed class FullMapSplineRoadVisualization(int frameLimit, SplineRoadProximityVisualization visualizer)
    : FullMapVisualization<Road>(frameLimit, visualizer);

public sealed class FullMapJunctionMeshVisualization(int frameLimit, JunctionMeshProximityVisualization visualizer)
    : FullMapVisualization<EasyJunction>(frameLimit, visualizer);

public sealed class FullMapLandcoverSpawnsVisualization(int frameLimit, LandcoverSpawnsProximityVisualization visualizer)
    : FullMapVisualization<SpawnPositionFeature>(frameLimit, visualizer);

/// <summary>Shows ready-made buildings and other decorations, and gives each ready-made building a colour.</summary>
public sealed class FullMapBuildingDecorationsVisualization(int frameLimit, BuildingDecorationsProximityVisualization visualizer,
    VisualizationConfiguration configuration) : FullMapVisualization<PolygonalSpawnPositionFeature>(frameLimit, visualizer)
{
    protected override bool Show(PolygonalSpawnPositionFeature feature)
    {
        // False means that the visualizer left the feature unshown. Returning here keeps the
        // colour step away from a feature without an object, and Hide won't be called for it
        // either.
        if (!base.Show(feature))
            return false;
        // This comes after the base call because the spawned object must exist before it can be
        // given a colour.
        configuration.ConfigureBuildingDecoration(feature.spawnedObject!, feature);
        return true;
    }

    protected override void Hide(PolygonalSpawnPositionFeature feature)
    {
        // The object must still be attached to the feature here, so this comes before the base
        // call, which hands the feature back to the visualizer.
        configuration.ClearBuildingDecoration(feature.spawnedObject!, feature.spawnClass);
        base.Hide(feature);
    }
}

public sealed class FullMapRouteBoundaryVisualization(int frameLimit, RouteBoundaryLineProximityVisualization visualizer)
    : FullMapVisualization<RouteBoundaryLine>(frameLimit, visualizer);

/// <summary>
/// PartOf has no case for the minimap visualizers, so their share is written to
/// BuildingDecorations. Whichever of them ran last sets that value, and it can drop back when the
/// next one starts.
/// </summary>
public sealed class FullMapMinimapBuidingsVisualization(int frameLimit, MinimapBuildingsProximityVisualization visualizer)
    : FullMapVisualization<MeshCluster>(frameLimit, visualizer);

public sealed class FullMapMinimapRoadsVisualization(int frameLimit, MinimapRoadClusters visualizer)
    : FullMapVisualization<MeshCluster>(frameLimit, visualizer);

/// <summary>
/// PostVisualize searches the manager's kinds for this type to add objects that were placed late,
/// so exactly this type has to be among them.
/// </summary>
public sealed class FullMapRoadSideVisualization(int frameLimit, RoadSideProximityVisualization visualizer)
    : FullMapVisualization<SpawnPositionFeature>(frameLimit, visualizer)
{
    /// <summary>The objects that are shown now. The list changes when objects are shown or hidden.</summary>
    public IReadOnlyList<Transform> GetSpawnedTransforms() => visualizer.GetSpawnedTransforms();
}

public sealed class FullMapMinimapWaterVisualization(int frameLimit, MinimapWaterProximityVisualization visualizer)
    : FullMapVisualization<MeshCluster>(frameLimit, visualizer);

public sealed class FullMapMinimapLandcoverVisualization(int frameLimit, MinimapLandcoverClusters visualizer)
    : FullMapVisualization<MeshCluster>(frameLimit, visualizer);
