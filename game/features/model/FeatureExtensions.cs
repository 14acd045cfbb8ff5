namespace Streethaul.Features;

public static class FeatureExtensions
{
    /// <summary>Areas of several parts are none.</summary>
    static readonly FeatureType[] polygonTypes = [FeatureType.GenericPolygon];

    public static bool IsPolygonType(this Feature feature) => Array.IndexOf(polygonTypes, feature.GetFeatureType) >= 0;
}
