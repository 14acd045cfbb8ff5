/*
 * Builds each boundary wall from a pooled mesh and a pooled object with a box collider, turned to
 * run along its line. Hiding a wall gives both back to their separate pools and clears the
 * feature's reference.
 */
using System.Numerics;

namespace Streethaul.Visual;

/// <summary>Shows the walls along the boundary of a prepared route, which the truck can't leave.</summary>
public sealed class RouteBoundaryLineProximityVisualization(
    float processDistanceSquared,
    int objectsProcessedPerFrame,
    MyMeshPool meshPool,
    MyProceduralBoxCollisionObjectPool proceduralObjectPool,
    Transform parent,
    VisualizationConfiguration configuration,
    string routeBoundarySceneObjectName)
    : MemoryVisualizingProximityProcessor<RouteBoundaryLine>(processDistanceSquared, objectsProcessedPerFrame)
{
    /// <summary>
    /// Depth of the collider across the line; the visible mesh doesn't use it.
    /// </summary>
    const float Thickness = 0.5f;

    protected override bool Show(RouteBoundaryLine feature)
    {
        var mesh = meshPool.Get();
        Meshing.PolygonMeshV1(feature.meshInfo, mesh, VertexAttributesUsed.Tangents, false, false, true);
        var shown = proceduralObjectPool.Get();
        shown.Show(mesh, routeBoundarySceneObjectName, parent, feature.featureCenter);
        // Turns the local X axis, which carries the collider's length, onto the line. Direction
        // (1, 0, 0) gives 0 degrees and (0, 0, 1) gives -90.
        shown.meshTransform.Rotation = Rotations.Yaw(MathF.Atan2(-feature.lineDirection.Z, feature.lineDirection.X) * 180 / MathF.PI);
        var height = RouteBoundaryLine.boundaryHeight;
        // Raised by half the height, so that the box reaches from the object's origin up to the
        // full height.
        shown.boxCollider.Center = height / 2;
        shown.boxCollider.Size = new(feature.lineLength, height.Y, Thickness);
        configuration.ConfigureRouteBoundary(shown.meshRenderer);
        feature.MeshObject = shown;
        return true;
    }

    protected override bool Hide(RouteBoundaryLine feature)
    {
        // Read before the release, so that it doesn't depend on what the pool does with the
        // object.
        var mesh = feature.MeshObject!.mesh!;
        proceduralObjectPool.Release(feature.MeshObject);
        meshPool.Release(mesh);
        feature.MeshObject = null;
        return true;
    }
}
