namespace Streethaul.Features;

public static class FeatureExtensions
{
    /// <summary>The type for areas with several parts isn't included.</summary>
    static readonly FeatureType[] polygonTypes = [FeatureType.GenericPolygon];

    public static bool IsPolygonType(this Feature feature) => Array.IndexOf(polygonTypes, feature.GetFeatureType) >= 0;
}
