using System.Numerics;

namespace Streethaul.Visual;

/// <summary>Places street names on the asphalt, and returns them to their pool.</summary>
static class RoadNamesOnAsphalt
{
    /// <summary>With this scale the largest letters fit into one lane.</summary>
    const float MetresPerPoint = 0.05f;

    static readonly Vector3 yOffset = new(0, 0.12f, 0);
    static readonly Quaternion defaultRotation = Rotations.Look(-Vector3.UnitY, Vector3.UnitZ);

    public static ProceduralTextMeshObject Show(RoadName feature, MyTextMeshPool pool)
    {
        var shown = pool.Get();
        shown._transform.Place(feature.featureCenter + yOffset, feature.originalRotation);
        (shown._textMesh.Text, shown._textMesh.Size, shown._textMesh.Box) =
            (feature.streetName, feature.fontSize * MetresPerPoint, feature.rectTransformSizeDelta);
        feature.visualizedTextMesh = shown;
        return shown;
    }

    public static void Remove(RoadName feature, MyTextMeshPool pool)
    {
        feature.visualizedTextMesh!._transform.Rotation = defaultRotation;
        pool.Release(feature.visualizedTextMesh);
        feature.visualizedTextMesh = null;
    }
}
