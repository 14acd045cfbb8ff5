using System.Numerics;

namespace Streethaul.Visual;

/// <summary>Places street names on the asphalt, turns them to the reader, and returns them to their pool.</summary>
static class RoadNamesOnAsphalt
{
    /// <summary>With this scale the largest letters fit into one lane.</summary>
    const float MetresPerPoint = 0.05f;

    /// <summary>
    /// A name turns round only if it can then be read clearly better. Otherwise, a name on a street that runs askew to the truck would turn
    /// to and fro while the truck sways on its springs.
    /// </summary>
    const float LeastGain = 0.2f;

    static readonly Vector3 yOffset = new(0, 0.12f, 0);
    static readonly Quaternion defaultRotation = Rotations.Look(-Vector3.UnitY, Vector3.UnitZ);

    public static ProceduralTextMeshObject Show(RoadName feature, MyTextMeshPool pool, Transform reader)
    {
        var shown = pool.Get();
        shown._transform.Place(feature.featureCenter + yOffset, feature.originalRotation);
        (shown._textMesh.Text, shown._textMesh.Size, shown._textMesh.Box) =
            (feature.streetName, feature.fontSize * MetresPerPoint, feature.rectTransformSizeDelta);
        feature.visualizedTextMesh = shown;
        Turn(feature, shown, reader, leastGain: 0);
        return shown;
    }

    /// <summary>Turns a name that is shown, so that the reader doesn't see it upside down.</summary>
    public static void Turn(RoadName feature, ProceduralTextMeshObject shown, Transform reader, float leastGain = LeastGain)
    {
        // A name is easy to read if its upper side points ahead of the reader or to his left.
        var gain = Vector3.Dot(feature.reverseRotationUp - feature.originalRotationUp, reader.Forward - reader.Right);
        if (MathF.Abs(gain) < leastGain)
            return;
        var rotation = gain > 0 ? feature.reverseRotation : feature.originalRotation;
        if (shown._transform.Rotation != rotation)
            shown._transform.Rotation = rotation;
    }

    public static void Remove(RoadName feature, MyTextMeshPool pool)
    {
        feature.visualizedTextMesh!._transform.Rotation = defaultRotation;
        pool.Release(feature.visualizedTextMesh);
        feature.visualizedTextMesh = null;
    }
}
