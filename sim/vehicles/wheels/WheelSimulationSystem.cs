namespace Streethaul.Sim.Vehicles.Wheels;

/// <summary>Calculates each wheel's rotation, and the forces of its spring and tyre on the car.</summary>
[CreatedOnRequest]
[RunsIn<PhysicsSimGroup>]
[RunsAfter<VehicleToWheelsSystem>]
public sealed class WheelSimulationSystem : EntitySystem
{
    Query wheels = null!;

    protected override void OnCreate()
    {
        wheels = Entities.Query()
            .All<WheelHandlingTag, Wheel, WheelInput, WheelContact>()
            .All<WheelSuspension, WheelFriction, WheelBrakes, WheelControllable>()
            .All<WheelOutput, WheelContactVelocity>();
        RunsOnlyWith(Entities.Query().All<WheelHandlingTag>());
    }

    protected override void OnUpdate() => wheels.RunParallel(new WheelSimulationJob(Entities, World.Time.DeltaTime));

    /// <summary>A brake can stop a wheel but never reverse its rotation.</summary>
    public static void ApplyBrakeTorque(ref WheelOutput output, float wheelInertia, float brakeTorque, float deltaTime)
    {
        if (brakeTorque <= 0)
            return;
        var stopping = -output.RotationSpeed * wheelInertia / deltaTime;
        output.RotationSpeed += deltaTime * Math.Clamp(stopping, -brakeTorque, brakeTorque) / wheelInertia;
    }

    /// <summary>Bends the straight line from 0 to 1 into a curve above or below it.</summary>
    public static float Bias(float x, float bias)
    {
        var k = MathF.Pow(1 - bias, 3);
        return k * x / (k * x - x + 1);
    }
}
