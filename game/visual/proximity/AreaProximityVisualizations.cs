namespace Streethaul.Visual;

/// <summary>What grows on the ground. Near areas have a soft border.</summary>
public abstract class LandcoverProximityVisualization(float processDistanceSquared, int objectsProcessedPerFrame, MeshPlace place, float lod0DistanceSquared)
    : MeshProximityVisualization<LandcoverPolygon>(processDistanceSquared, objectsProcessedPerFrame, place)
{
    protected override float[] LodDistancesSquared { get; } = [lod0DistanceSquared > 0 ? lod0DistanceSquared : 0.1f * processDistanceSquared];

    protected abstract void Configure(VisualizationConfiguration configuration, MeshRenderer renderer);

    protected override ProceduralMeshObject? Build(LandcoverPolygon feature)
    {
        var isNear = feature.CurrentLodLevel == 0;
        var shown = Place.Show(isNear ? feature.polygonMeshInfo_LOD0 : feature.polygonMeshInfo_LOD1,
            VertexAttributesUsed.Tangents | (isNear ? VertexAttributesUsed.Colors : 0), recalculates: true, feature.featureCenter);
        if (shown is not null) Configure(Place.Configuration, shown.meshRenderer);
        return shown;
    }

    protected override void ProcessObjectLodChanged(LandcoverPolygon feature, int lodLevel)
    {
        ClearFeature(feature);
        VisualizeFeature(feature);
    }
}

public class FarmlandProximityVisualization(float processDistanceSquared, int objectsProcessedPerFrame, MeshPlace place, float lod0DistanceSquared)
    : LandcoverProximityVisualization(processDistanceSquared, objectsProcessedPerFrame, place, lod0DistanceSquared)
{
    protected override void Configure(VisualizationConfiguration configuration, MeshRenderer renderer) => configuration.ConfigureFarmland(renderer);
}

public class GrassProximityVisualization(float processDistanceSquared, int objectsProcessedPerFrame, MeshPlace place, float lod0DistanceSquared)
    : LandcoverProximityVisualization(processDistanceSquared, objectsProcessedPerFrame, place, lod0DistanceSquared)
{
    protected override void Configure(VisualizationConfiguration configuration, MeshRenderer renderer) => configuration.ConfigureGrass(renderer);
}

public class ForestProximityVisualization(float processDistanceSquared, int objectsProcessedPerFrame, MeshPlace place, float lod0DistanceSquared)
    : LandcoverProximityVisualization(processDistanceSquared, objectsProcessedPerFrame, place, lod0DistanceSquared)
{
    protected override void Configure(VisualizationConfiguration configuration, MeshRenderer renderer) => configuration.ConfigureForest(renderer);
}

public class GardenProximityVisualization(float processDistanceSquared, int objectsProcessedPerFrame, MeshPlace place, float lod0DistanceSquared)
    : LandcoverProximityVisualization(processDistanceSquared, objectsProcessedPerFrame, place, lod0DistanceSquared)
{
    protected override void Configure(VisualizationConfiguration configuration, MeshRenderer renderer) => configuration.ConfigureGarden(renderer);
}

/// <summary>What the ground is used for.</summary>
public abstract class LanduseProximityVisualization(float processDistanceSquared, int objectsProcessedPerFrame, MeshPlace place)
    : MeshProximityVisualization<LandusePolygon>(processDistanceSquared, objectsProcessedPerFrame, place)
{
    protected abstract void Configure(VisualizationConfiguration configuration, MeshRenderer renderer);

    protected override ProceduralMeshObject? Build(LandusePolygon feature)
    {
        var shown = Place.Show(feature.polygonMeshInfo, VertexAttributesUsed.Tangents | VertexAttributesUsed.Colors, recalculates: false, feature.featureCenter);
        if (shown is not null) Configure(Place.Configuration, shown.meshRenderer);
        return shown;
    }
}

public class IndustrialProximityVisualization(float processDistanceSquared, int objectsProcessedPerFrame, MeshPlace place)
    : LanduseProximityVisualization(processDistanceSquared, objectsProcessedPerFrame, place)
{
    protected override void Configure(VisualizationConfiguration configuration, MeshRenderer renderer) => configuration.ConfigureIndustrialLanduse(renderer);
}

public class ResidentialProximityVisualization(float processDistanceSquared, int objectsProcessedPerFrame, MeshPlace place)
    : LanduseProximityVisualization(processDistanceSquared, objectsProcessedPerFrame, place)
{
    protected override void Configure(VisualizationConfiguration configuration, MeshRenderer renderer) => configuration.ConfigureResidentialLanduse(renderer);
}

public abstract class WaterProximityVisualization(float processDistanceSquared, int objectsProcessedPerFrame, MeshPlace place)
    : MeshProximityVisualization<WaterPolygon>(processDistanceSquared, objectsProcessedPerFrame, place)
{
    protected abstract void Configure(VisualizationConfiguration configuration, MeshRenderer renderer);

    protected override ProceduralMeshObject? Build(WaterPolygon feature)
    {
        var shown = Place.Show(feature.polygonMeshInfo_LOD0, VertexAttributesUsed.Tangents | VertexAttributesUsed.Colors, recalculates: false, feature.featureCenter);
        if (shown is not null) Configure(Place.Configuration, shown.meshRenderer);
        return shown;
    }
}

public class LakeProximityVisualization(float processDistanceSquared, int objectsProcessedPerFrame, MeshPlace place)
    : WaterProximityVisualization(processDistanceSquared, objectsProcessedPerFrame, place)
{
    protected override void Configure(VisualizationConfiguration configuration, MeshRenderer renderer) => configuration.ConfigureLake(renderer);
}

public class RiverProximityVisualization(float processDistanceSquared, int objectsProcessedPerFrame, MeshPlace place)
    : WaterProximityVisualization(processDistanceSquared, objectsProcessedPerFrame, place)
{
    protected override void Configure(VisualizationConfiguration configuration, MeshRenderer renderer) => configuration.ConfigureRiver(renderer);
}

public sealed class GroundProximityVisualization(float processDistanceSquared, int objectsProcessedPerFrame, MeshPlace place)
    : MeshProximityVisualization<GroundPolygon>(processDistanceSquared, objectsProcessedPerFrame, place)
{
    protected override ProceduralMeshObject? Build(GroundPolygon feature)
    {
        var shown = Place.Show(feature.polygonMeshInfo, VertexAttributesUsed.Tangents, recalculates: true, feature.featureCenter);
        if (shown is not null) Place.Configuration.ConfigureGround(shown.meshRenderer);
        return shown;
    }
}
