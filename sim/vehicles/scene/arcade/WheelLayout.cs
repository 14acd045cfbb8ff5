/*
 * Prepares the wheels for the suspension and tyre code. The first pass sets each wheel's own
 * values and sorts it into the driven and braked lists; the second compares wheels with each
 * other, so it needs every SpringOriginLocalPos from the first. The car's allWheels and
 * steeringWheels must be filled beforehand.
 */
namespace Streethaul.Sim.Vehicles;

/// <summary>Fills in each wheel's data from its position and rotation on the car.</summary>
static class WheelLayout
{
    public static void Fill(ArcadeVehicleController car)
    {
        // With the origin raised this far, a spring at rest length puts the wheel at its authored
        // position.
        var raised = new Vector3(0, car.m_SpringRestLength, 0);
        foreach (var wheel in car.allWheels)
        {
            wheel.BaseLocalPos = wheel.WheelTransform.LocalPosition + raised;
            wheel.SpringOriginLocalPos = car.Transform.ToLocal(wheel.WheelTransform.Position) + raised;
            wheel.InversionValue = Rotations.Degrees(WheelYaw.Of(wheel.WheelTransform)) < 1 ? 1 : -1;
            wheel.CurrentSuspensionLength = car.m_SpringRestLength;
            wheel.IsSteering = car.steeringWheels.Contains(wheel.WheelTransform);
            if (wheel.Driving)
                car.accWheels.Add(wheel);
            if (wheel.Braking)
                car.brakeWheels.Add(wheel);
        }
        foreach (var wheel in car.allWheels)
        {
            // The count includes the wheel itself, so 1 means that it is alone on its axle.
            var onAxle = car.allWheels.Count(other => IsBeside(wheel, other, 0.3f));
            wheel.SpringScaleFactor = onAxle == 1 && car.allWheels.Count == 3 ? 2 : 1;
            // FindIndex gives -1 without a partner, which turns anti-roll off.
            wheel.PairedAxleWheelIndex =
                car.allWheels.FindIndex(other => other != wheel && IsBeside(wheel, other, 0.2f) && IsRight(other) != IsRight(wheel));
        }
    }

    static bool IsBeside(ArcadeVehicleController.WheelData a, ArcadeVehicleController.WheelData b, float reach) =>
        MathF.Abs(a.SpringOriginLocalPos.Z - b.SpringOriginLocalPos.Z) < reach;

    static bool IsRight(ArcadeVehicleController.WheelData wheel) => wheel.SpringOriginLocalPos.X >= 0;
}
