using System.Numerics;

namespace Streethaul.Features;

/// <summary>A piece of the tile's ground with holes for what has a surface of its own.</summary>
public sealed class GroundPolygon : Polygon
{
    public static readonly FeatureSlot Slot = FeatureSlot.Of<GroundPolygon>();

    public GroundPolygon(float renderHeight, Vector3 tileCenter, Vector3[] polygonLocalPoints, Vector3[][] polygonHoles)
        : base(new MapArea(polygonLocalPoints, polygonHoles, tileCenter), renderHeight)
    {
        CalculateEdges();
        CalculateArea();
        CalculateBounds();
        polygonMeshInfo = Meshing.CalculateFlatPolygonMeshingInfoWithHoles(polygonLocalPoints, polygonHoles, featureCenter, renderHeight);
    }

    /// <summary>Set and cleared by the visualization.</summary>
    public EngineObject? MeshObject { get; set; }
    public EngineObject? CollisionObject { get; set; }
}
