using System.Numerics;

namespace Streethaul.Visual;

/// <summary>Writes street names on the asphalt, so that they can be read from the truck. They fade with distance.</summary>
public sealed class RoadNamesProximityVisualization(float processDistanceSquared, int objectsProcessedPerFrame, MyTextMeshPool roadNamePool)
    : MemoryVisualizingProximityProcessor<RoadName>(processDistanceSquared, objectsProcessedPerFrame)
{
    const float fadeDistance = 100;

    protected override bool Show(RoadName feature)
    {
        Adjust(feature, RoadNamesOnAsphalt.Show(feature, roadNamePool));
        return true;
    }

    protected override bool Hide(RoadName feature)
    {
        RoadNamesOnAsphalt.Remove(feature, roadNamePool);
        return true;
    }

    protected override void ProcessObject(RoadName feature, float sqrMagnitude)
    {
        if (feature.visualizedTextMesh is { } shown)
            Adjust(feature, shown);
    }

    void Adjust(RoadName feature, ProceduralTextMeshObject shown)
    {
        var readsReversed = ReadingScore(feature.reverseRotationUp) > ReadingScore(feature.originalRotationUp);
        var rotation = readsReversed ? feature.reverseRotation : feature.originalRotation;
        if (shown._transform.Rotation != rotation)
            shown._transform.Rotation = rotation;
        // The reference point lies far ahead of the truck. Measured from there, a name would fade just when it is near enough to be read.
        var distance = Vector3.Distance(shown._transform.Position, (Camera.Main?.Transform ?? centerTransform).Position);
        shown._textMesh.Color = shown._textMesh.Color.WithAlpha(Math.Clamp(1 - distance / fadeDistance, 0, 1));
    }

    float ReadingScore(Vector3 up) => Vector3.Dot(up, centerTransform.Forward) - Vector3.Dot(up, centerTransform.Right);
}
