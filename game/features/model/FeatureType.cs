namespace Streethaul.Features;

/// <summary>The kind of a feature's geometry.</summary>
public enum FeatureType
{
    Line,
    GenericPolygon,
    MultiPolygon,
    Point,
}
