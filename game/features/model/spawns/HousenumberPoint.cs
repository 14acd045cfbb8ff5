using System.Numerics;

namespace Streethaul.Features;

/// <summary>The position of a house number on the map. The nearest wall gets an entrance.</summary>
public sealed class HousenumberPoint : PointFeature
{
    public static readonly FeatureSlot
        Slot = FeatureSlot.Of<HousenumberPoint>(),
        HighlightSlot = FeatureSlot.Of<HousenumberPoint>("Highlight"),
        WithinBoundsSlot = FeatureSlot.Of<HousenumberPoint>("WithinBounds"),
        OutOfBoundsSlot = FeatureSlot.Of<HousenumberPoint>("OutOfBounds");

    public readonly string classProperty, geometryType, subClass, lyr, housenumber;

    /// <summary>The id from the map. It hides the id of the base class, which stays 0.</summary>
    public new readonly long id;

    public HousenumberPoint(
        Vector3 point,
        string classProperty,
        string geometryType,
        string subClass,
        string lyr,
        string housenumber,
        long id)
        : base(point)
    {
        this.classProperty = classProperty;
        this.geometryType = geometryType;
        this.subClass = subClass;
        this.lyr = lyr;
        this.housenumber = housenumber;
        this.id = id;
    }
}
