using System.Numerics;

namespace Streethaul.Features;

/// <summary>An area that belongs to a mission's route: the ground beside its streets, or the area inside the route's boundary.</summary>
public sealed class HighlightPolygon : Feature
{
    public static readonly FeatureSlot Slot = FeatureSlot.Of<HighlightPolygon>(),
        BoundaryDefininingPolygonsSlot = FeatureSlot.Of<HighlightPolygon>("BoundaryDefinition"),
        ImportantAreaSlot = FeatureSlot.Of<HighlightPolygon>("ImportantArea");

    /// <summary>The direction of the street segment that the polygon surrounds. Zero for other polygons.</summary>
    public Vector3 segmentDirection;
    public readonly Vector3[] WorldPointArray;
    public readonly Edge[] polygonEdges;

    /// <summary>For the rectangle around a street segment: its long sides.</summary>
    public readonly Edge[] parallelEdges;
    public readonly Vector3 centroid;

    /// <summary>The points as seen from above, from which the boundary around several polygons is computed.</summary>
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
