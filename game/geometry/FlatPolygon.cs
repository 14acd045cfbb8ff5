using System.Numerics;

namespace Streethaul.Geometry;

/// <summary>A polygon with holes in the ground plane: points, and index arrays that join them to edges and rings.</summary>
public sealed class FlatPolygon
{
    public Vector2[] points = [];
    public int[] edgeStart = [], edgeEnd = [];

    /// <summary>Per ring, the outer one first: the point at which it is entered, and its number of points.</summary>
    public int[] componentStart = [], componentCount = [];

    /// <summary>Per point. An edge's index says nothing about its points: go through these.</summary>
    public int[]? nextPoint, prevPoint, nextEdge, prevEdge;

    public float[]? lengths;
    public Vector2[]? edgeDirections;

    /// <summary>Indexed by point.</summary>
    public float[]? accumulatedLengths;
    public float[]? componentLengths;
    public float area, signedArea;
    public bool isValid = true;
}
