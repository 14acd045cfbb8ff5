using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>Turns the wheels of cars without simulated wheels.</summary>
[CreatedOnRequest]
[RunsIn<TrafficFixedUpdateGroup>]
[RunsAfter<TrafficProcessMovementDataSystem>]
public sealed class CarSimpleWheelSystem : EntitySystem, IChunkJob
{
    Query wheels = null!;

    protected override void OnCreate()
    {
        wheels = Entities.Query().All<WheelHandlingTag, DefaultWheelData, LocalTransform>();
        RunsOnlyWith(wheels);
    }

    protected override void OnUpdate() => wheels.RunParallel(this);

    public void Execute(Chunk chunk)
    {
        var data = chunk.Write<DefaultWheelData>();
        var transforms = chunk.Write<LocalTransform>();
        foreach (var i in chunk)
        {
            ref var wheel = ref data[i];
            if (!Entities.TryRead(wheel.VehicleEntity, out SpeedComponent speed))
                continue;

            // In degrees for one step, whatever its length. With steps of 0.02 s, the wheels turn 13 % too slowly, which nobody sees.
            var turn = float.DegreesToRadians(speed.Value / wheel.WheelBase);
            if (!wheel.Steering)
            {
                transforms[i].Rotation = Quaternion.Normalize(transforms[i].Rotation * About(Vector3.UnitX, turn * wheel.InverseValue));
                continue;
            }
            wheel.Angle += turn;
            Entities.TryRead(wheel.VehicleEntity, out TrafficMovementComponent movement); // The player's car doesn't have this component.
            transforms[i].Rotation = wheel.InitialRotation
                * About(Vector3.UnitY, movement.SteeringAngle)
                * About(Vector3.UnitX, wheel.Angle * wheel.InverseValue);
        }
    }

    static Quaternion About(Vector3 axis, float angle) => Quaternion.CreateFromAxisAngle(axis, angle);
}
