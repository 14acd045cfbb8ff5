namespace Streethaul.Sim.Vehicles.Wheels;

/// <summary>Passes the engine's torque, the brakes and the steering to each wheel.</summary>
[CreatedOnRequest]
[RunsIn<PhysicsSimGroup>(OrderFirst = true)]
public sealed class VehicleToWheelsSystem : EntitySystem, IChunkJob
{
    /// <summary>
    /// Metres that no car drives in one step. A car that is this far from where it was has been moved there, for example by a scene.
    /// </summary>
    const float FarthestDriven = 3;

    Query vehicles = null!;

    protected override void OnCreate()
    {
        vehicles = Entities.Query()
            .All<DynamicBuffer<VehicleWheel>, LocalTransform, PhysicsMass>()
            .All<VehicleEngine, VehicleInput, VehicleOutput>()
            .Valued(PhysicsWorldIndex.Simulated);
        RunsOnlyWith(vehicles);
    }

    /// <summary>Can run in parallel, because no two cars share a wheel.</summary>
    protected override void OnUpdate() => vehicles.RunParallel(this);

    public void Execute(Chunk chunk)
    {
        var wheels = chunk.Read<DynamicBuffer<VehicleWheel>>();
        var transforms = chunk.Read<LocalTransform>();
        var masses = chunk.Read<PhysicsMass>();
        var engines = chunk.Read<VehicleEngine>();
        var inputs = chunk.Read<VehicleInput>();
        var outputs = chunk.Read<VehicleOutput>();
        foreach (var i in chunk)
        {
            var rpm = engines[i].TransmitWheelRotationSpeedToEngineRpm(outputs[i].MaxWheelRotationSpeed);
            var torque = engines[i].TransmitEngineTorqueToWheelTorque(engines[i].EvaluateTorque(rpm)) * inputs[i].Throttle;
            foreach (var wheel in wheels[i])
                SetInput(wheel.WheelEntity, transforms[i], 1 / masses[i].InverseMass, torque, inputs[i]);
        }
    }

    void SetInput(Entity wheel, in LocalTransform car, float mass, float torque, in VehicleInput input)
    {
        var origin = Entities.Read<WheelOrigin>(wheel).Value;
        var share = Entities.Read<WheelControllable>(wheel);
        var steering = Quaternion.CreateFromAxisAngle(Vector3.UnitY, input.Steering * share.MaxSteeringAngle);
        var turned = car.Rotation * steering;
        var position = car.Position + Vector3.Transform(origin.Position, car.Rotation);
        ref var led = ref Entities.Write<WheelInput>(wheel);
        // The contact is still that of the last step. If the ground at the car's old place pushed it, it would do so with a lever of many
        // metres, and fling the car out of the world.
        if (Vector3.DistanceSquared(position, led.LocalToWorld.Position) > FarthestDriven * FarthestDriven)
            Entities.Write<WheelContact>(wheel).IsInContact = false;
        led = new WheelInput
        {
            Up = Vector3.Transform(Vector3.UnitY, turned),
            LocalTransform = new RigidTransform { Rotation = origin.Rotation * steering, Position = origin.Position },
            LocalToWorld = new RigidTransform
            {
                Rotation = turned,
                Position = position,
            },
            MassMultiplier = mass,
            Torque = torque * share.DriveRate,
            Brake = input.Brake * share.BrakeRate,
            Handbrake = input.Handbrake * share.HandbrakeRate,
        };
    }
}
