using System.Numerics;

namespace Streethaul.Features;

/// <summary>Compares the smallest rectangle round a building with its box along the axes.</summary>
public sealed class BuildingPlacement
{
    public readonly Polygon originalPolygon, minimumBoundingRectangle;
    public SimplePolygon axisAlignedBoundingRectangle;
    public float minimumBoundingRectangleArea, axisAlignedBoundingRectangleArea;
    public readonly List<int> roadNeighborhood = [];

    /// <param name="shrinkAAbox">The more the box is larger than the rectangle, the more it shrinks.</param>
    public BuildingPlacement(
        Polygon originalPolygon,
        Polygon minimumBoundingRectangle,
        SimplePolygon axisAlignedBoundingRectangle,
        bool shrinkAAbox)
    {
        this.originalPolygon = originalPolygon;
        this.minimumBoundingRectangle = minimumBoundingRectangle;
        this.axisAlignedBoundingRectangle = axisAlignedBoundingRectangle;
        CalculateAreas();
        if (shrinkAAbox && minimumBoundingRectangleArea < axisAlignedBoundingRectangleArea)
            ShrinkAABox(2 - MathF.Sqrt(axisAlignedBoundingRectangleArea / minimumBoundingRectangleArea));
    }

    public void CalculateAreas()
    {
        minimumBoundingRectangleArea = AreaOf(minimumBoundingRectangle.polygonWorldEdges);
        axisAlignedBoundingRectangleArea = AreaOf(axisAlignedBoundingRectangle.polygonEdges);
    }

    static float AreaOf(Edge[] rectangle) => rectangle[0].magnitude * rectangle[1].magnitude;

    /// <summary>Scales the box about its middle. The areas stay as they were measured.</summary>
    public void ShrinkAABox(float factor)
    {
        var box = axisAlignedBoundingRectangle;
        axisAlignedBoundingRectangle =
            new SimplePolygon(Array.ConvertAll(box.pointArray, point => Vector3.Lerp(box.centroid, point, factor)));
    }
}
