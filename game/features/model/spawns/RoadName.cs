using System.Numerics;

namespace Streethaul.Features;

/// <summary>A street's name, drawn on the asphalt. It is turned so that the player can read it from either direction.</summary>
public sealed class RoadName : PointFeature, ILODActor
{
    public static readonly FeatureSlot Slot = FeatureSlot.Of<RoadName>();

    public readonly float maxRoadNameGap = 35;

    /// <summary>The object that shows the text. The visualization sets it.</summary>
    public ProceduralTextMeshObject? visualizedTextMesh;
    public readonly Vector2 rectTransformSizeDelta;
    public readonly float fontSize;

    // ---- "original" is for players who drive along the road, "reverse" for those who drive against it ----

    public readonly Vector3 originalRotationUp, reverseRotationUp; // the direction of the text's upper side
    public readonly Vector3 streetNameHorizontalAlignment;
    public readonly Quaternion originalRotation, reverseRotation;

    public readonly string streetName;

    public RoadName(Vector3 position, Vector3 tileCenter, Vector3 originalRotationUp, Vector3 reverseRotationUp,
        Vector3 streetNameHorizontalAlignment, string streetName, Quaternion originalRotation, Quaternion reverseRotation,
        float fontSize, Vector2 rectTransformSizeDelta) : base(position, tileCenter)
    {
        this.originalRotationUp = originalRotationUp;
        this.reverseRotationUp = reverseRotationUp;
        this.streetNameHorizontalAlignment = streetNameHorizontalAlignment;
        this.streetName = streetName;
        this.originalRotation = originalRotation;
        this.reverseRotation = reverseRotation;
        this.fontSize = fontSize;
        this.rectTransformSizeDelta = rectTransformSizeDelta;
    }
}
