/*
 * Two independent helpers for scene objects, each run by a call to its public method.
 */
namespace Streethaul.Sim.Samples;

/// <summary>Removes the ragdoll of a character. Only the physics body and the collider of its root object are kept.</summary>
public sealed class RemoveRagdollHelper : SceneComponent
{
    public void Remove()
    {
        // The joints go first, while the bodies they connect still exist. ToArray takes a
        // snapshot, so that destroying components doesn't disturb the enumeration.
        foreach (var joint in Object.GetInChildren<Joint>(includeInactive: true).ToArray())
            joint.DestroyNow();
        foreach (var collider in Object.GetInChildren<Collider>(includeInactive: true).ToArray())
            if (collider.Object != Object)
                collider.DestroyNow();
        foreach (var body in Object.GetInChildren<Body>(includeInactive: true).ToArray())
            if (body.Object != Object)
                body.DestroyNow();
        // The helper has done its work and removes itself too.
        DestroyNow();
    }
}

/// <summary>Logs the size of a mesh in the world.</summary>
public sealed class MeshRendererInfoDebug : SceneComponent
{
    public bool searchInChild = true;
    public MeshRenderer? meshRenderer;

    public void ShowInfo()
    {
        var renderer = searchInChild ? Object.GetInChildren<MeshRenderer>().FirstOrDefault() : meshRenderer;
        if (renderer is null)
        {
            Log.Info("MeshRenderer not found");
            return;
        }
        // Without a mesh, the default bounds are used.
        var bounds = WorldBoundsOf(renderer.Mesh?.Bounds ?? default, renderer.Transform);
        Log.Info($"size = {bounds.Size}");
        Log.Info($"bounds = {bounds}");
    }

    static Bounds WorldBoundsOf(Bounds local, Transform transform)
    {
        Span<Vector3> corners = stackalloc Vector3[8];
        // The three low bits of i choose the signs of x, y and z. For example, i = 5 gives (1, -1,
        // 1), and 0 to 7 give all eight corners.
        for (var i = 0; i < corners.Length; i++)
            corners[i] = transform.ToWorld(local.Center + local.Extents * new Vector3((i & 1) * 2 - 1, (i & 2) - 1, (i & 4) / 2 - 1));
        return Bounds.Around(corners);
    }
}
