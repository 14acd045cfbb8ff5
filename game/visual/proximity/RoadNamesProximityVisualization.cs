using System.Numerics;

namespace Streethaul.Visual;

/// <summary>Writes street names on the asphalt, so that they can be read from the truck. They fade with distance.</summary>
public sealed class RoadNamesProximityVisualization(float processDistanceSquared, int objectsProcessedPerFrame, MyTextMeshPool roadNamePool)
    : MemoryVisualizingProximityProcessor<RoadName>(processDistanceSquared, objectsProcessedPerFrame)
{
    const float fadeDistance = 100;

    protected override bool Show(RoadName feature)
    {
        Fade(RoadNamesOnAsphalt.Show(feature, roadNamePool, centerTransform));
        return true;
    }

    protected override bool Hide(RoadName feature)
    {
        RoadNamesOnAsphalt.Remove(feature, roadNamePool);
        return true;
    }

    protected override void ProcessObject(RoadName feature, float sqrMagnitude)
    {
        if (feature.visualizedTextMesh is not { } shown)
            return;
        RoadNamesOnAsphalt.Turn(feature, shown, centerTransform);
        Fade(shown);
    }

    void Fade(ProceduralTextMeshObject shown)
    {
        // The reference point lies far ahead of the truck. Measured from there, a name would fade just when it is near enough to be read.
        var distance = Vector3.Distance(shown._transform.Position, (Camera.Main?.Transform ?? centerTransform).Position);
        shown._textMesh.Color = shown._textMesh.Color.WithAlpha(Math.Clamp(1 - distance / fadeDistance, 0, 1));
    }
}
