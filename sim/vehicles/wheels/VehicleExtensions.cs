/*
 * Supplies stateless conversions that VehicleToWheelsSystem chains for each car: wheel speed to
 * engine speed, then torque from the curve, then torque at the wheels.
 */
namespace Streethaul.Sim.Vehicles.Wheels;

/// <summary>Converts between quantities of the engine, the wheels and the road.</summary>
public static class VehicleExtensions
{
    /// <summary>Converts radians a second to revolutions a minute.</summary>
    public const float WheelRotationSpeedToEngineRpm = 9.549296f;

    public static float LinearToRotationSpeed(float speed, float radius) => speed / radius;
    public static float RotationToLinearSpeed(float speed, float radius) => speed * radius;
    public static float TorqueToForce(float torque, float radius) => torque / radius;
    public static float ForceToTorque(float force, float radius) => force * radius;

    public static float EvaluateTorque(in this VehicleEngine engine, float rpm) => engine.Torque.Evaluate(rpm);
    /// <summary>
    /// With a TransmissionRate of 10, a wheel at 20 radians a second gives 20 * 10 * 9.549296,
    /// about 1910 revolutions a minute.
    /// </summary>
    public static float TransmitWheelRotationSpeedToEngineRpm(in this VehicleEngine engine, float wheelRotationSpeed) =>
        wheelRotationSpeed * engine.TransmissionRate * WheelRotationSpeedToEngineRpm;
    /// <summary>
    /// Multiplies by the same rate that speeds the engine up, so without losses power stays equal.
    /// </summary>
    public static float TransmitEngineTorqueToWheelTorque(in this VehicleEngine engine, float torque) => torque * engine.TransmissionRate;
}
