namespace Streethaul.Sim.Vehicles.Wheels;

/// <summary>Applies the forces of the wheels to their car, and records how the car moves afterwards.</summary>
[CreatedOnRequest]
[RunsIn<PhysicsSimGroup>]
[RunsAfter<WheelSimulationSystem>]
public sealed class VehicleApplyImpulseSystem : EntitySystem, IChunkJob
{
    Query vehicles = null!;

    protected override void OnCreate()
    {
        vehicles = Entities.Query().All<PhysicsVelocity, VehicleOutput, SpeedComponent, VelocityComponent>()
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
        var masses = chunk.Read<PhysicsMass>();
        var wheels = chunk.Read<DynamicBuffer<VehicleWheel>>();
        var transforms = chunk.Read<LocalTransform>();
        foreach (int i in chunk)
        {
            outputs[i].MaxWheelRotationSpeed = 0;
            if (wheels[i].Length == 0)
                continue;
            foreach (var wheel in wheels[i])
            {
                Push(wheel.WheelEntity, masses[i], transforms[i], ref bodies[i]);
                if (Entities.Read<WheelControllable>(wheel.WheelEntity).DriveRate > 0
                    && Entities.Read<WheelOutput>(wheel.WheelEntity).RotationSpeed is var spin
                    && spin > outputs[i].MaxWheelRotationSpeed)
                    outputs[i].MaxWheelRotationSpeed = spin;
            }
            outputs[i].LocalVelocity = Vector3.Transform(bodies[i].Linear, Quaternion.Inverse(transforms[i].Rotation));
            velocities[i].Value = bodies[i].Linear;
            speeds[i].Value = Math.Abs(outputs[i].LocalVelocity.Z);
        }
    }

    void Push(Entity wheel, in PhysicsMass mass, in LocalTransform car, ref PhysicsVelocity body)
    {
        ref readonly var contact = ref Entities.Read<WheelContact>(wheel);
        if (!contact.IsInContact)
            return;
        ref readonly var output = ref Entities.Read<WheelOutput>(wheel);
        var point = contact.Point + Vector3.UnitY * Entities.Read<Wheel>(wheel).ApplyImpulseOffset;
        body.ApplyImpulse(mass, car, output.SuspensionImpulse + output.FrictionImpulse, point);
    }
}
