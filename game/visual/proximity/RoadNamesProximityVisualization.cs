using System.Numerics;

namespace Streethaul.Visual;

/// <summary>Street names on the asphalt. They read the right way round for the truck and fade with the distance.</summary>
public sealed class RoadNamesProximityVisualization(float processDistanceSquared, int objectsProcessedPerFrame, MyTextMeshPool roadNamePool)
    : MemoryVisualizingProximityProcessor<RoadName>(processDistanceSquared, objectsProcessedPerFrame)
{
    const float fadeDistance = 100;
    static readonly Vector3 roadNameYOffset = new(0, 0.12f, 0);
    static readonly Quaternion defaultRoadNameRotation = Rotations.Look(-Vector3.UnitY, Vector3.UnitZ);

    protected override bool Show(RoadName feature)
    {
        var shown = roadNamePool.Get();
        shown._transform.Place(feature.featureCenter + roadNameYOffset, feature.originalRotation);
        (shown._textMesh.Text, shown._textMesh.Size, shown._textMesh.Box) = (feature.streetName, feature.fontSize, feature.rectTransformSizeDelta);
        feature.visualizedTextMesh = shown;
        Adjust(feature, shown);
        return true;
    }

    protected override bool Hide(RoadName feature)
    {
        feature.visualizedTextMesh!._transform.Rotation = defaultRoadNameRotation;
        roadNamePool.Release(feature.visualizedTextMesh);
        feature.visualizedTextMesh = null;
        return true;
    }

    protected override void ProcessObject(RoadName feature, float sqrMagnitude)
    {
        if (feature.visualizedTextMesh is { } shown) Adjust(feature, shown);
    }

    void Adjust(RoadName feature, ProceduralTextMeshObject shown)
    {
        var readsReversed = ReadingScore(feature.reverseRotationUp) > ReadingScore(feature.originalRotationUp);
        var rotation = readsReversed ? feature.reverseRotation : feature.originalRotation;
        if (shown._transform.Rotation != rotation) shown._transform.Rotation = rotation;
        var distance = Vector3.Distance(shown._transform.Position, centerTransform.Position);
        shown._textMesh.Color = shown._textMesh.Color.WithAlpha(Math.Clamp(1 - distance / fadeDistance, 0, 1));
    }

    float ReadingScore(Vector3 up) => Vector3.Dot(up, centerTransform.Forward) - Vector3.Dot(up, centerTransform.Right);
}
