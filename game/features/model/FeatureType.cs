namespace Streethaul.Features;

/// <summary>The kind of geometry that a feature reports.</summary>
public enum FeatureType
{
    Line,
    GenericPolygon,
    MultiPolygon,
    Point,
}
