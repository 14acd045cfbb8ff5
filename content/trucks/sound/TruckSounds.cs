namespace Streethaul.Content;

/// <summary>Adds the truck's sounds, each at the place from which it comes.</summary>
static class TruckSounds
{
    /// <summary>
    /// Metres up to which the sounds keep their full volume. With a trailer the camera is 26 m
    /// behind the truck, and the engine must still be louder than the city there.
    /// </summary>
    const float Reach = 22;

    public static void Add(SceneObject o, PalloweCarController truck)
    {
        var engine = At(1, TruckShape.FrontAxle);
        var driveline = Source(o, "Driveline", At(0.6f, 0), Sounds.Driveline, 0.12f, loops: true);
        var tyres = Source(o, "Tyres", At(0, TruckShape.RearAxle), Sounds.Tyres, 0, loops: true);
        truck.palloweSoundController = o.Add<PalloweSoundController>(s =>
        {
            s.useSounds = true;
            s.palloweCarController = truck;
            s.engineAudio = driveline;
            s.tireAudio = tyres;
            s.maxVolume = 2;
        });
        o.Add<EngineSound>(d =>
        {
            d.Truck = truck;
            d.Idle = Source(o, "EngineIdle", engine, Sounds.EngineIdle, 0, loops: true);
            d.Coasting = Source(o, "EngineCoasting", engine, Sounds.EngineCoasting, 0, loops: true);
            d.Pulling = Source(o, "EnginePulling", engine, Sounds.EnginePulling, 0, loops: true);
            d.Shift = Source(o, "Shift", engine, Sounds.Shift, 0.14f);
        });
        o.Add<AirHorn>(h => h.Source = Source(o, "Horn", At(3, TruckShape.FrontAxle + 1), Sounds.Horn, 0, loops: true));
        o.Add<RelayAndBrakeSound>(c =>
        {
            c.Truck = truck;
            c.AirBrake = Source(o, "AirBrake", At(0.5f, 0), Sounds.AirBrake, 0);
            c.Relay = Source(o, "Relay", At(1.6f, TruckShape.FrontAxle + 1), Sounds.RelayOn, 0.6f);
        });
        AddHits(o, engine);
        foreach (var wheel in (ReadOnlySpan<SuspensionWheel>)[truck.frontLeftWheelCollider, truck.frontRightWheelCollider])
            AddBump(wheel);
    }

    /// <summary>
    /// Places a sound in line with the driver's seat. At the truck's middle the driver would hear it in the right ear only.
    /// </summary>
    static Vector3 At(float height, float ahead) => new(TruckShape.DriverEye.X, height, ahead);

    public static void AddHits(SceneObject o, Vector3 middle) =>
        o.Add<CollisionSound>(h => h.Source = Source(o, "Crash", middle, Sounds.Crash, 0));

    /// <summary>Adds a sound that is played when the ground pushes the wheel three times as hard as while the truck stands.</summary>
    static void AddBump(SuspensionWheel wheel)
    {
        const float newtonAtRest = 9.81f * PlayerTruck.Mass / 4;
        wheel.Object.Add<AudioSource>(s =>
        {
            s.Clip = Sounds.Bump;
            s.Volume = 0.5f;
            s.Reach = Reach;
        });
        wheel.Object.Add<PalloweSuspensionBumpDetector>(d =>
        {
            d.bumpForceThreshold = 3 * newtonAtRest;
            d.cooldownTime = 0.3f;
        });
    }

    public static AudioSource Source(SceneObject o, string name, Vector3 position, AudioClip clip, float volume, bool loops = false) =>
        Parts.AddChild(o, name, position).Add<AudioSource>(s =>
        {
            s.Clip = clip;
            s.Volume = volume;
            s.Loops = loops;
            s.Reach = Reach;
        });
}
