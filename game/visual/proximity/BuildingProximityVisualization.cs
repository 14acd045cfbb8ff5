namespace Streethaul.Visual;

/// <summary>Shows buildings: near ones in detail, with a shadow and a collider, far ones as simple shapes.</summary>
public class BuildingProximityVisualization(float processDistanceSquared, float lod0DistanceSquared, int objectsProcessedPerFrame,
    MyMeshPool meshPool, MyProceduralCollisionObjectPool objectPool, Transform parent, VisualizationConfiguration configuration)
    : MemoryVisualizingProximityProcessor<BuildingPolygon>(processDistanceSquared, objectsProcessedPerFrame)
{
    const string buildingSceneObjectName = "Building";

    protected override float[] LodDistancesSquared { get; } =
        [lod0DistanceSquared > 0 ? lod0DistanceSquared : 0.1f * processDistanceSquared];

    protected override int DefaultMaxVisualChangesPerFrame => 3;
    protected override bool HasLevels => true;

    protected override bool Show(BuildingPolygon feature)
    {
        if (feature.ExitMarked || feature.IsSkipped)
            return false;
        var isNear = feature.CurrentLodLevel == 0;
        if ((isNear ? feature.polygonMeshInfo_LOD0 : feature.polygonMeshInfo_LOD1) is not { success: true } info)
            return false;
        var mesh = meshPool.Get();
        Meshing.PolygonMeshV1(info, mesh, VertexAttributesUsed.Tangents | (isNear ? VertexAttributesUsed.Colors : 0), false, false, false);
        var shown = objectPool.Get();
        shown.Show(mesh, buildingSceneObjectName, parent, info.centroid);
        shown.meshCollider.Mesh = isNear ? mesh : null;
        shown.meshRenderer.CastsShadow = isNear;
        shown.meshRenderer.VariantPlace = feature.tileSpacePoints[0];
        configuration.ConfigureBuilding(shown.meshRenderer, info.renderHeight);
        shown.meshTransform.Object.Get<IHouseTrim>()?.AddTo(feature, isNear);
        feature.ProceduralMeshObject = shown;
        return true;
    }

    protected override bool Hide(BuildingPolygon feature)
    {
        var shown = feature.ProceduralMeshObject!;
        feature.ProceduralMeshObject = null;
        var mesh = shown.mesh!;
        shown.meshTransform.Object.Get<IHouseTrim>()?.Remove();
        objectPool.Release(shown);
        meshPool.Release(mesh);
        return true;
    }

    /// <summary>
    /// PERF: a new building already has the mesh for far away. If that is also its new level of detail, it needn't be built again.
    /// </summary>
    protected override void ProcessObjectLodChanged(BuildingPolygon feature, int lodLevel)
    {
        var hasFarMesh = feature.ProceduralMeshObject is { meshCollider.Mesh: null };
        if (lodLevel == 0 || !hasFarMesh)
            base.ProcessObjectLodChanged(feature, lodLevel);
    }

    /// <summary>A building that is marked to be left out is removed if it is shown.</summary>
    protected override void ProcessObject(BuildingPolygon feature, float sqrMagnitude)
    {
        if (!feature.IsSkipped && !feature.ExitMarked)
            return;
        feature.IsSkipped = true;
        ClearFeature(feature);
    }
}
