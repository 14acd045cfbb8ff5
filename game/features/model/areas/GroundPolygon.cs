using System.Numerics;

namespace Streethaul.Features;

/// <summary>A piece of the tile's ground. It has holes where something else, such as water, has its own surface.</summary>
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

    /// <summary>The scene object that shows the ground. The visualization sets it.</summary>
    public ProceduralMeshObject? MeshObject { get; set; }

    /// <summary>The scene object with which the truck collides. The visualization sets it.</summary>
    public ProceduralCollisionObject? CollisionObject { get; set; }
}
