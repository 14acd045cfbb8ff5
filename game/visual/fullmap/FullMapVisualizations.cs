namespace Streethaul.Visual;

/// <summary>Buildings beside the route and inside the job's outline have roofs and cast shadows. All others are plain walls.</summary>
public sealed class FullMapBuildingVisualization(int lodLevel, int frameLimit, BuildingProximityVisualization look)
    : FullMapVisualization<BuildingPolygon>(frameLimit, look)
{
    protected override int LodLevel => lodLevel;

    /// <summary>A building that reaches into a lane isn't shown.</summary>
    protected override bool Show(BuildingPolygon feature) => !feature.ExitMarked && base.Show(feature);
}

/// <summary>Landcover beside the route is shown with a soft border.</summary>
public abstract class FullMapLandcoverVisualization(bool useLod0Mesh, int frameLimit, LandcoverProximityVisualization look)
    : FullMapVisualization<LandcoverPolygon>(frameLimit, look)
{
    protected override int LodLevel => useLod0Mesh ? 0 : 1;
}

public sealed class FullMapFarmlandVisualization(bool useLod0Mesh, int frameLimit, FarmlandProximityVisualization look)
    : FullMapLandcoverVisualization(useLod0Mesh, frameLimit, look);

public sealed class FullMapGrassVisualization(bool useLod0Mesh, int frameLimit, GrassProximityVisualization look)
    : FullMapLandcoverVisualization(useLod0Mesh, frameLimit, look);

public sealed class FullMapForestVisualization(bool useLod0Mesh, int frameLimit, ForestProximityVisualization look)
    : FullMapLandcoverVisualization(useLod0Mesh, frameLimit, look);

public sealed class FullMapGardenVisualization(bool useLod0Mesh, int frameLimit, GardenProximityVisualization look)
    : FullMapLandcoverVisualization(useLod0Mesh, frameLimit, look);

public sealed class FullMapLakeVisualization(int frameLimit, LakeProximityVisualization look)
    : FullMapVisualization<WaterPolygon>(frameLimit, look);

public sealed class FullMapRiverVisualization(int frameLimit, RiverProximityVisualization look)
    : FullMapVisualization<WaterPolygon>(frameLimit, look);

public sealed class FullMapSplineRoadVisualization(int frameLimit, SplineRoadProximityVisualization look)
    : FullMapVisualization<Road>(frameLimit, look);

public sealed class FullMapJunctionMeshVisualization(int frameLimit, JunctionMeshProximityVisualization look)
    : FullMapVisualization<EasyJunction>(frameLimit, look);

public sealed class FullMapLandcoverSpawnsVisualization(int frameLimit, LandcoverSpawnsProximityVisualization look)
    : FullMapVisualization<SpawnPositionFeature>(frameLimit, look);

/// <summary>Also gives each premade building a colour.</summary>
public sealed class FullMapBuildingDecorationsVisualization(int frameLimit, BuildingDecorationsProximityVisualization look,
    VisualizationConfiguration configuration) : FullMapVisualization<PolygonalSpawnPositionFeature>(frameLimit, look)
{
    protected override bool Show(PolygonalSpawnPositionFeature feature)
    {
        if (!base.Show(feature))
            return false;
        configuration.ConfigureBuildingDecoration(feature.spawnedObject!, feature);
        return true;
    }

    protected override void Hide(PolygonalSpawnPositionFeature feature)
    {
        configuration.ClearBuildingDecoration(feature.spawnedObject!, feature.spawnClass);
        base.Hide(feature);
    }
}

public sealed class FullMapRouteBoundaryVisualization(int frameLimit, RouteBoundaryLineProximityVisualization look)
    : FullMapVisualization<RouteBoundaryLine>(frameLimit, look);

public sealed class FullMapMinimapBuidingsVisualization(int frameLimit, MinimapBuildingsProximityVisualization look)
    : FullMapVisualization<MeshCluster>(frameLimit, look);

public sealed class FullMapMinimapRoadsVisualization(int frameLimit, MinimapRoadClusters look)
    : FullMapVisualization<MeshCluster>(frameLimit, look);

public sealed class FullMapRoadSideVisualization(int frameLimit, RoadSideProximityVisualization look)
    : FullMapVisualization<SpawnPositionFeature>(frameLimit, look)
{
    /// <summary>The objects that are shown now; always the same list.</summary>
    public IReadOnlyList<Transform> GetSpawnedTransforms() => look.GetSpawnedTransforms();
}

public sealed class FullMapMinimapWaterVisualization(int frameLimit, MinimapWaterProximityVisualization look)
    : FullMapVisualization<MeshCluster>(frameLimit, look);

public sealed class FullMapMinimapLandcoverVisualization(int frameLimit, MinimapLandcoverClusters look)
    : FullMapVisualization<MeshCluster>(frameLimit, look);
