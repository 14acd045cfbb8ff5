using System.Numerics;

namespace Streethaul.Visual;

/// <summary>Writes street names on the asphalt, so that they can be read from the truck. They fade with distance.</summary>
public sealed class RoadNamesProximityVisualization(float processDistanceSquared, int objectsProcessedPerFrame, MyTextMeshPool roadNamePool)
    : MemoryVisualizingProximityProcessor<RoadName>(processDistanceSquared, objectsProcessedPerFrame)
{
    const float fadeDistance = 100;

    /// <summary>
    /// A name turns round only if its reading score grows by more than this. Otherwise, a name on a street that runs askew to the truck
    /// would turn to and fro while the truck sways on its springs.
    /// </summary>
    const float LeastGain = 0.2f;

    protected override bool Show(RoadName feature)
    {
        var shown = RoadNamesOnAsphalt.Show(feature, roadNamePool);
        Turn(feature, shown, leastGain: 0);
        Fade(shown);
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
        Turn(feature, shown, LeastGain);
        Fade(shown);
    }

    void Turn(RoadName feature, ProceduralTextMeshObject shown, float leastGain)
    {
        var gain = ReadingScore(feature.reverseRotationUp) - ReadingScore(feature.originalRotationUp);
        if (MathF.Abs(gain) < leastGain)
            return;
        var rotation = gain > 0 ? feature.reverseRotation : feature.originalRotation;
        if (shown._transform.Rotation != rotation)
            shown._transform.Rotation = rotation;
    }

    void Fade(ProceduralTextMeshObject shown)
    {
        // The reference point lies far ahead of the truck. Measured from there, a name would fade just when it is near enough to be read.
        var distance = Vector3.Distance(shown._transform.Position, (Camera.Main?.Transform ?? centerTransform).Position);
        shown._textMesh.Color = shown._textMesh.Color.WithAlpha(Math.Clamp(1 - distance / fadeDistance, 0, 1));
    }

    float ReadingScore(Vector3 up) => Vector3.Dot(up, centerTransform.Forward) - Vector3.Dot(up, centerTransform.Right);
}
