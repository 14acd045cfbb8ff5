namespace Streethaul.Splines.Examples.Traffic;

/// <summary>Takes vehicles apart for a spline, so that long ones bend round corners at their joints.</summary>
static class Vehicles
{
    const string wheelHolder = "wheel_holder";

    /// <summary>Every part below the vehicle is carried by itself; wheels stay where the vehicle has them.</summary>
    public static SplineObject PutOn(Spline spline, SceneObject vehicle, Vector3 place)
    {
        var so = spline.CreateDeformation(vehicle, place, Quaternion.Identity);
        foreach (var child in vehicle.Transform.Children.ToArray())
        {
            var part = spline.CreateFollower(child.Object, child.LocalPosition, child.LocalRotation, vehicle.Transform);
            if (child.Object.Name.Contains(wheelHolder))
                part.LockPosition = 1;
        }
        return so;
    }

    public static void Thin(SceneObject vehicle, bool hasTrailer)
    {
        if (vehicle.GetInChildren<Vehicle>().FirstOrDefault() is not { } component)
            return;
        if (hasTrailer)
            component.wheels.Clear();
        else
            component.Destroy();
    }

    /// <summary>Along z, of a vehicle that stands in the world as it was made.</summary>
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
