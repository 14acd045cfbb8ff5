namespace Streethaul.Content;

/// <summary>A truck that can be driven at once, for scenes without a job.</summary>
public static class TestTrip
{
    /// <param name="heading">Degrees from north to the right.</param>
    /// <param name="way">Where the truck goes when it drives by itself.</param>
    public static PalloweCarController Add(Scene scene, Vector3 position, float heading, DrivingLine way, Template? trailer = null)
    {
        var o = scene.Create(PlayerTruck.Template);
        o.Transform.Place(position, Rotations.Yaw(heading));
        var truck = o.Get<PalloweCarController>()!;
        if (trailer is not null) Couple(scene.Create(trailer), truck);
        if (PilotOrder.Of(scene.Host).IsOn)
        {
            var pilot = o.Add<Autopilot>(p => p.truck = truck);
            pilot.Follow(way);
        }
        return truck;
    }

    static void Couple(SceneObject trailer, PalloweCarController truck) =>
        trailer.Add<StartsCoupled>(c => (c.truck, c.fifthWheel) = (truck, truck.Object.Child(PlayerTruck.FifthWheelName)!.Transform));
}
