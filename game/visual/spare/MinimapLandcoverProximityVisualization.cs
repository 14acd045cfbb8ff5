namespace Streethaul.Visual;

/// <summary>Shows nothing, because the streamed city's minimap has no landcover.</summary>
public sealed class MinimapLandcoverProximityVisualization(float processDistanceSquared, int objectsProcessedPerFrame)
    : MemoryVisualizingProximityProcessor<MeshCluster>(processDistanceSquared, objectsProcessedPerFrame)
{
    protected override bool Show(MeshCluster feature) => false;
    protected override bool Hide(MeshCluster feature) => true;
}
