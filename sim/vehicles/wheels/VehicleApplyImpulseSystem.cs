using Streethaul.Sim.Traffic;

namespace Streethaul.Sim.Vehicles.Wheels;

/// <summary>Applies the forces of the wheels to their car, and records how the car moves afterwards.</summary>
[CreatedOnRequest]
[RunsIn<PhysicsSimGroup>]
[RunsAfter<WheelSimulationSystem>]
public sealed class VehicleApplyImpulseSystem : EntitySystem, IChunkJob
{
    /// <summary>
    /// Metres a second below which a braked car is held still, and its tyres don't push it. Otherwise it would rock on its springs, and
    /// creep aside by a metre in a quarter of an hour.
    /// </summary>
    const float Standing = 0.1f;

    /// <summary>The share of its rolling from side to side that a held car keeps in each step.</summary>
    const float RollKept = 0.3f;

    /// <summary>Cosine of the tilt from which a car isn't held: it has tipped over, and is being put back onto its wheels.</summary>
    const float Tilted = 0.9f;

    Query vehicles = null!;

    protected override void OnCreate()
    {
        vehicles = Entities.Query().All<PhysicsVelocity, VehicleOutput, SpeedComponent, VelocityComponent>().All<VehicleInput>()
            .All<PhysicsMass, DynamicBuffer<VehicleWheel>, LocalTransform>().Valued(PhysicsWorldIndex.Simulated);
        RunsOnlyWith(vehicles);
    }

    protected override void OnUpdate() => vehicles.RunParallel(this);

    public void Execute(Chunk chunk)
    {
        var bodies = chunk.Write<PhysicsVelocity>();
        var outputs = chunk.Write<VehicleOutput>();
        var speeds = chunk.Write<SpeedComponent>();
        var velocities = chunk.Write<VelocityComponent>();
        var inputs = chunk.Read<VehicleInput>();
        var masses = chunk.Read<PhysicsMass>();
        var wheels = chunk.Read<DynamicBuffer<VehicleWheel>>();
        var transforms = chunk.Read<LocalTransform>();
        var trailers = chunk.Read<TrailerDataComponent>();
        foreach (var i in chunk)
        {
            outputs[i].MaxWheelRotationSpeed = 0;
            if (wheels[i].Length == 0)
                continue;
            // A trailer has no brakes of its own. If it weren't held together with its car, it would push that slowly round.
            ref readonly var brakes = ref trailers.IsEmpty ? ref inputs[i] : ref Entities.Read<VehicleInput>(trailers[i].Owner);
            var isHeld = IsHeld(brakes, bodies[i], transforms[i]);
            foreach (var wheel in wheels[i])
            {
                Push(wheel.WheelEntity, masses[i], transforms[i], isHeld, ref bodies[i]);
                if (Entities.Read<WheelControllable>(wheel.WheelEntity).DriveRate > 0
                    && Entities.Read<WheelOutput>(wheel.WheelEntity).RotationSpeed is var spin
                    && spin > outputs[i].MaxWheelRotationSpeed)
                    outputs[i].MaxWheelRotationSpeed = spin;
            }
            if (isHeld)
                Stop(ref bodies[i]);
            outputs[i].LocalVelocity = Vector3.Transform(bodies[i].Linear, Quaternion.Inverse(transforms[i].Rotation));
            velocities[i].Value = bodies[i].Linear;
            speeds[i].Value = Math.Abs(outputs[i].LocalVelocity.Z);
        }
    }

    static bool IsHeld(in VehicleInput input, in PhysicsVelocity body, in LocalTransform car) =>
        input.Throttle == 0
        && input.Brake + input.Handbrake > 0
        && body.Linear.Flat().LengthSquared() < Standing * Standing
        && car.Up.Y > Tilted;

    static void Stop(ref PhysicsVelocity body)
    {
        body.Linear = new Vector3(0, body.Linear.Y, 0);
        body.Angular = new Vector3(body.Angular.X, 0, body.Angular.Z * RollKept);
    }

    void Push(Entity wheel, in PhysicsMass mass, in LocalTransform car, bool isHeld, ref PhysicsVelocity body)
    {
        ref readonly var contact = ref Entities.Read<WheelContact>(wheel);
        if (!contact.IsInContact)
            return;
        ref readonly var output = ref Entities.Read<WheelOutput>(wheel);
        var point = contact.Point + Vector3.UnitY * Entities.Read<Wheel>(wheel).ApplyImpulseOffset;
        body.ApplyImpulse(mass, car, isHeld ? output.SuspensionImpulse : output.SuspensionImpulse + output.FrictionImpulse, point);
    }
}
