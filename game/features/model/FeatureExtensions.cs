namespace Streethaul.Features;

public static class FeatureExtensions
{
    /// <summary><see cref="FeatureType.MultiPolygon"/> isn't included: only the meshes of the minimap have it.</summary>
    static readonly FeatureType[] polygonTypes = [FeatureType.GenericPolygon];

    public static bool IsPolygonType(this Feature feature) => Array.IndexOf(polygonTypes, feature.GetFeatureType) >= 0;
}
