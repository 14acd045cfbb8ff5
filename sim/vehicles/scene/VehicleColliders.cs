/*
 * Fits a collider to a car's meshes: a convex hull on the mesh's own object, or a box on the car.
 * Both box methods rely on BoundsIn to bring mesh bounds into the car's space, and reuse a box
 * that the car already has.
 */
namespace Streethaul.Sim.Vehicles;

/// <summary>Gives a scene car a collider that fits its meshes.</summary>
static class VehicleColliders
{
    public static Collider Make(SceneObject car, MeshRenderer shown, bool box)
    {
        if (!box)
            return shown.Get<MeshCollider>() ?? AddHull(car, shown);
        var made = car.GetOrAdd<BoxCollider>();
        var bounds = BoundsIn(car.Transform, shown);
        made.Center = bounds.Center;
        made.Size = bounds.Size;
        return made;
    }

    /// <summary>Adds a box that encloses all meshes of the car.</summary>
    public static BoxCollider MakeRoundAll(SceneObject car)
    {
        Bounds? all = null;
        foreach (var shown in car.GetInChildren<MeshRenderer>())
        {
            var bounds = BoundsIn(car.Transform, shown);
            // The newest box grows to include the earlier ones, then replaces them as the running
            // total.
            if (all is { } known)
                bounds.Include(known);
            all = bounds;
        }
        var made = car.GetOrAdd<BoxCollider>();
        // Without meshes, the box keeps the size it has.
        if (all is not { } whole)
            return made;
        made.Center = whole.Center;
        made.Size = whole.Size;
        return made;
    }

    static MeshCollider AddHull(SceneObject car, MeshRenderer shown)
    {
        shown.Object.Layer = car.Layer;
        return shown.Object.Add<MeshCollider>(c =>
        {
            c.Mesh = shown.Mesh;
            c.IsConvex = true;
        });
    }

    static Bounds BoundsIn(Transform car, MeshRenderer shown)
    {
        var corners = new Vector3[8];
        var bounds = shown.Mesh?.Bounds ?? default;
        for (var i = 0; i < corners.Length; i++)
        {
            // The three bits of i choose the signs of X, Y and Z: 5 gives (1, -1, 1). All eight
            // corners are needed because the mesh may be rotated against the car.
            var side = new Vector3((i & 1) * 2 - 1, (i & 2) - 1, (i & 4) / 2 - 1);
            corners[i] = car.ToLocal(shown.Transform.ToWorld(bounds.Center + bounds.Extents * side));
        }
        return Bounds.Around(corners);
    }
}
