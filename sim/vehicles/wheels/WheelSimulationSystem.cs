namespace Streethaul.Sim.Vehicles.Wheels;

/// <summary>Works out how each wheel spins, and how its spring and its tyre push the car.</summary>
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

    /// <summary>A brake can stop a wheel but never turn it back.</summary>
    public static void ApplyBrakeTorque(ref WheelOutput output, float wheelInertia, float brakeTorque, float deltaTime)
    {
        if (brakeTorque <= 0)
            return;
        float stopping = -output.RotationSpeed * wheelInertia / deltaTime;
        output.RotationSpeed += deltaTime * Math.Clamp(stopping, -brakeTorque, brakeTorque) / wheelInertia;
    }

    /// <summary>Bends a line from 0 to 1 up or down.</summary>
    public static float Bias(float x, float bias)
    {
        float k = MathF.Pow(1 - bias, 3);
        return k * x / (k * x - x + 1);
    }
}
