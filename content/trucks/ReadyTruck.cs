namespace Streethaul.Content;

/// <summary>Adds a truck with a trailer that can be driven at once, for scenes without a job.</summary>
public static class ReadyTruck
{
    /// <param name="heading">Degrees clockwise from north.</param>
    /// <param name="path">The path that the truck follows with --drive.</param>
    public static (PalloweCarController Truck, TrailerHitch Trailer) Add(
        Scene scene,
        Vector3 position,
        float heading,
        DrivingLine path,
        Template trailer)
    {
        var o = scene.Create(PlayerTruck.Template);
        o.Transform.Place(position, Rotations.Yaw(heading));
        var truck = o.Get<PalloweCarController>()!;
        var coupled = scene.Create(trailer);
        coupled.Transform.Place(o.Transform.ToWorld(TruckShape.FifthWheel with { Y = 0 }), o.Transform.Rotation);
        coupled.Add<StartsCoupled>(c =>
        {
            c.truck = truck;
            c.fifthWheel = o.Child(PlayerTruck.FifthWheelName)!.Transform;
        });
        o.Add<FreeDriveStarter>(d => d.hasTrailer = true);
        if (PilotSettings.Of(scene.Host).IsOn)
            o.Add<Autopilot>(p => p.truck = truck).Follow(path);
        return (truck, coupled.Get<TrailerHitch>()!);
    }
}
