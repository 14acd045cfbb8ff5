using System.Numerics;

namespace Streethaul.Features;

/// <summary>Holds two rectangles around a building: the smallest one at any angle, and the one along the x and z axes.</summary>
public sealed class BuildingPlacement
{
    public readonly Polygon originalPolygon, minimumBoundingRectangle;
    public SimplePolygon axisAlignedBoundingRectangle;
    public float minimumBoundingRectangleArea, axisAlignedBoundingRectangleArea;
    public readonly List<int> roadNeighborhood = [];

    /// <param name="shrinkAAbox">
    /// Whether the rectangle along the axes is made smaller. The larger it is compared to the smallest rectangle, the more it shrinks.
    /// </param>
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

    /// <summary>Scales the rectangle along the axes about its centre. The stored areas aren't updated.</summary>
    public void ShrinkAABox(float factor)
    {
        var box = axisAlignedBoundingRectangle;
        axisAlignedBoundingRectangle =
            new SimplePolygon(Array.ConvertAll(box.pointArray, point => Vector3.Lerp(box.centroid, point, factor)));
    }
}
