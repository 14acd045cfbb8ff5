using System.Numerics;

namespace Streethaul.Features;

/// <summary>Marks ground by its place on a prepared route: beside the streets to drive, or inside the job's outline.</summary>
public sealed class HighlightPolygon : Feature
{
    public static readonly FeatureSlot Slot = FeatureSlot.Of<HighlightPolygon>(),
        BoundaryDefininingPolygonsSlot = FeatureSlot.Of<HighlightPolygon>("BoundaryDefinition"),
        ImportantAreaSlot = FeatureSlot.Of<HighlightPolygon>("ImportantArea");

    /// <summary>Of the street's piece that the polygon lies round; none for other polygons.</summary>
    public Vector3 segmentDirection;
    public readonly Vector3[] WorldPointArray;
    public readonly Edge[] polygonEdges;

    /// <summary>The long sides of a piece's rectangle.</summary>
    public readonly Edge[] parallelEdges;
    public readonly Vector3 centroid;

    /// <summary>Seen from above, for the outline round several polygons.</summary>
    public readonly Vector2d[] worldPointVertices;

    public HighlightPolygon(Vector3[] points) : base(points)
    {
        WorldPointArray = points;
        polygonEdges = Rings.Edges(points);
        parallelEdges = points.Length < 4 ? [] : [polygonEdges[1], polygonEdges[3]];
        centroid = Rings.Mean(points);
        worldPointVertices = Array.ConvertAll(points, p => new Vector2d(p.X, p.Z));
    }

    public override FeatureType GetFeatureType => FeatureType.GenericPolygon;
    public override Edge[] GetFeatureEdges() => polygonEdges;
}
