using System.Numerics;

namespace Streethaul.Engine;

/// <summary>Finds where a ray hits something visible, even without a collider. It checks every triangle, so it is for tools.</summary>
public static class ShownSurface
{
    /// <summary>Returns the nearest point that the ray hits, or null if there is none.</summary>
    public static Vector3? Under(Host host, Ray ray, int layerMask)
    {
        var nearest = float.MaxValue;
        foreach (var shown in host.FindAll<MeshRenderer>())
            if (shown is { IsVisible: true, Mesh: { } mesh } && (layerMask & 1 << shown.Object.Layer) != 0
                && Matrix4x4.Invert(shown.Transform.World, out var toMesh))
            {
                // The direction keeps the object's scale, so distances along the ray are the same in the mesh as in the world.
                var from = Vector3.Transform(ray.Origin, toMesh);
                var along = Vector3.TransformNormal(ray.Direction, toMesh);
                nearest = Math.Min(nearest, CollisionMeshCasts.Distance(mesh, from, along));
            }
        return nearest < float.MaxValue ? ray.At(nearest) : null;
    }
}
