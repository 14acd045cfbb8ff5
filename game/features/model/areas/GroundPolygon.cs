using System.Numerics;

namespace Streethaul.Features;

/// <summary>A piece of the tile's ground with holes for what has a surface of its own.</summary>
public sealed class GroundPolygon : Polygon, MeshedObject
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
    public ProceduralMeshObject? MeshObject { get; set; }
    public ProceduralCollisionObject? CollisionObject { get; set; }
}
