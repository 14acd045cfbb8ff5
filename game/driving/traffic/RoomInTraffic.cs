using System.Numerics;

namespace Streethaul.Driving;

/// <summary>Removes traffic from where a vehicle is about to be placed.</summary>
static class RoomInTraffic
{
    const float Beside = 0.3f; // metres that are kept free on each side of the vehicle
    const float AheadAndBehind = 4; // metres that are kept free at each end of the vehicle

    public static void MakeFor(Body vehicle)
    {
        if (vehicle.Host.Service<ICityTraffic>() is not { } traffic)
            return;
        var box = VehicleBox.Of(vehicle);
        var center = vehicle.Position + Vector3.Transform(box.Center, vehicle.Rotation);
        traffic.MakeRoom(center, box.Size + 2 * new Vector3(Beside, 0, AheadAndBehind), vehicle.Rotation);
    }
}

public static class VehicleBox
{
    /// <summary>The box around all colliders of a vehicle, in the vehicle's own space.</summary>
    public static Bounds Of(Body vehicle)
    {
        Bounds? all = null;
        var components = vehicle.Object.Components;
        for (var i = 0; i < components.Count; i++) // PERF: asked for every car in every frame, and foreach would allocate
        {
            if (components[i] is not BoxCollider box)
                continue;
            var bounds = all ?? new Bounds(box.Center, box.Size);
            bounds.Include(new Bounds(box.Center, box.Size));
            all = bounds;
        }
        return all ?? default;
    }

    public static Vector3 FrontOf(Body vehicle) => vehicle.Transform.ToWorld(new(0, 0, Of(vehicle).Max.Z));
    public static Vector3 RearOf(Body vehicle) => vehicle.Transform.ToWorld(new(0, 0, Of(vehicle).Min.Z));
}
