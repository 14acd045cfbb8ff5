using System.Numerics;

namespace Streethaul.Visual;

/// <summary>Street names on the asphalt, all of them, to be read along their streets.</summary>
public sealed class FullMapRoadNamesVisualization(int frameLimit, MyTextMeshPool roadNamePool) : FullMapFeatures<RoadName>(frameLimit)
{
    static readonly Vector3 yOffset = new(0, 0.12f, 0);
    static readonly Quaternion defaultRoadNameRotation = Rotations.Look(-Vector3.UnitY, Vector3.UnitZ);

    protected override bool Show(RoadName feature)
    {
        var shown = roadNamePool.Get();
        shown._transform.Place(feature.featureCenter + yOffset, feature.originalRotation);
        (shown._textMesh.Text, shown._textMesh.Size, shown._textMesh.Box) = (feature.streetName, feature.fontSize, feature.rectTransformSizeDelta);
        feature.visualizedTextMesh = shown;
        return true;
    }

    protected override void Hide(RoadName feature)
    {
        feature.visualizedTextMesh!._transform.Rotation = defaultRoadNameRotation;
        roadNamePool.Release(feature.visualizedTextMesh);
        feature.visualizedTextMesh = null;
    }
}
