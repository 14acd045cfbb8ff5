namespace Streethaul.Geometry;

public static class FeatureExtensions
{
    /// <summary>Areas of several parts are none.</summary>
    public static bool IsPolygonType(this Feature feature) => feature.GetFeatureType == FeatureType.GenericPolygon;
}
