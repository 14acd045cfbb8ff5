/*
 * Sets the box and capsule colliders on the object itself from the bounds of one mesh, which are
 * used without a transformation. If no mesh is found, the colliders keep their size and are only
 * centered on the object's place on the spline; without a spline they stay unchanged.
 */
namespace Streethaul.Splines;

/// <summary>Adjusts the box and capsule colliders of an object to its bent mesh.</summary>
public static class SplineObjectColliders
{
    /// <param name="useOriginMesh">If true, adjusts them to the original mesh instead.</param>
    public static void UpdateExternalComponents(this SplineObject so, bool useOriginMesh)
    {
        foreach (var component in so.Object.Components)
        {
            if (component is not (BoxCollider or CapsuleCollider))
                continue;
            if (MeshOf(so, useOriginMesh) is { } mesh)
                Fit(component, mesh.Bounds);
            else if (so.splineParent is { } spline)
                Center(component, so.Transform.ToLocal(spline.SplinePositionToWorldPosition(so.splinePosition)));
        }
    }

    /// <summary>
    /// A container that lacks the wanted mesh leads to the renderer's mesh, then to the mesh
    /// collider's; the result is null only if all are missing.
    /// </summary>
    static Mesh? MeshOf(SplineObject so, bool useOriginMesh)
    {
        var first = so.meshContainers.Count > 0 ? so.meshContainers[0] : null;
        return (useOriginMesh ? first?.originMesh : first?.GetInstanceMesh())
            ?? so.Get<MeshRenderer>()?.Mesh
            ?? so.Get<MeshCollider>()?.Mesh;
    }

    static void Fit(Component collider, Bounds mesh)
    {
        if (collider is BoxCollider box)
        {
            box.Center = mesh.Center;
            box.Size = mesh.Size;
        }
        if (collider is not CapsuleCollider post)
            return;
        post.Center = mesh.Center;
        if (post.IsBall)
        {
            post.Radius = Math.Max(mesh.Extents.X, Math.Max(mesh.Extents.Y, mesh.Extents.Z));
            return;
        }
        // A flat mesh with extents 2, 0.1 and 1 gets radius 2 and height 2 instead of 0.2.
        post.Radius = Math.Max(mesh.Extents.X, mesh.Extents.Z);
        post.Height = Math.Max(mesh.Size.Y, post.Radius);
    }

    static void Center(Component collider, System.Numerics.Vector3 center)
    {
        if (collider is BoxCollider box)
            box.Center = center;
        if (collider is CapsuleCollider post)
            post.Center = center;
    }
}
