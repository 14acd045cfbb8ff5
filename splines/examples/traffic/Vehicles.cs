namespace Streethaul.Splines.Examples.Traffic;

/// <summary>Puts vehicles on splines in separate parts, so that long vehicles bend at their joints in a curve.</summary>
static class Vehicles
{
    const string wheelHolder = "wheel_holder";

    /// <summary>Each child of the vehicle becomes an object on the spline. Wheels keep their position relative to the vehicle.</summary>
    public static SplineObject AddToSpline(Spline spline, SceneObject vehicle, Vector3 position)
    {
        var so = spline.CreateDeformation(vehicle, position, Quaternion.Identity);
        foreach (var child in vehicle.Transform.Children.ToArray())
        {
            var part = spline.CreateFollower(child.Object, child.LocalPosition, child.LocalRotation, vehicle.Transform);
            if (child.Object.Name.Contains(wheelHolder))
                part.LockPosition = 1;
        }
        return so;
    }

    public static void RemoveWheels(SceneObject vehicle, bool hasTrailer)
    {
        if (vehicle.GetInChildren<Vehicle>().FirstOrDefault() is not { } component)
            return;
        if (hasTrailer)
            component.wheels.Clear();
        else
            component.Destroy();
    }

    /// <summary>Half of the vehicle's length along the z axis, but at least 1 metre. The vehicle must not have been rotated yet.</summary>
    public static float HalfLength(SceneObject vehicle)
    {
        var z = vehicle.Transform.Position.Z;
        var rear = z - 1;
        var front = z + 1;
        foreach (var shown in vehicle.GetInChildren<MeshRenderer>())
        {
            if (shown.Mesh is not { } mesh)
                continue;
            var middle = shown.Transform.ToWorld(mesh.Bounds.Center).Z;
            rear = Math.Min(rear, middle - mesh.Bounds.Extents.Z);
            front = Math.Max(front, middle + mesh.Bounds.Extents.Z);
        }
        return (front - rear) / 2;
    }
}
