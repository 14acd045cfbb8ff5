/*
 * Matches the cab's steering wheel and instruments to the truck's state. Show handles the number
 * first, because that step advances truck.smoothedSpeed, which the slider and the needle read
 * afterwards. Parts that the truck doesn't have are skipped.
 */
using System.Globalization;
using System.Numerics;

namespace Streethaul.Driving;

/// <summary>Moves the steering wheel and the instruments in the cab.</summary>
sealed class TruckDashboard(PalloweCarController truck)
{
    const float FollowSpeed = 5, NeedleAtRest = 115;
    const int NeedleSweep = 230;

    /// <summary>
    /// Differs from 0, so that a first speed of 0 is written too.
    /// </summary>
    int shownSpeed = -1;

    public void TurnSteeringWheel()
    {
        if (truck.steeringWheel is not { } wheel)
            return;
        var maxAngle = truck.maxSteerAngle;
        // Maps the range from -maxAngle to maxAngle to 0 to 1. With a maximum of 30, an angle of
        // 15 gives 45 / 60 = 0.75, and the wheel turns by -0.5 of its maximum.
        var share = Math.Clamp((maxAngle + truck.frontLeftWheelCollider.SteerAngle) / (2 * maxAngle), 0, 1);
        wheel.LocalRotation = Rotations.Euler(TiltOf(wheel), 0, truck.maxSteeringWheelRotation * (1 - 2 * share));
    }

    static float TiltOf(Transform t) =>
        -Rotations.Degrees(MathF.Asin(Math.Clamp(Vector3.Transform(Vector3.UnitZ, t.LocalRotation).Y, -1, 1)));

    public void Show(float seconds)
    {
        truck.breakLightDash?.SetActive(truck.currentBrakeValue > 0);
        if (truck.currentSpeedLabel_Dashboard is { } label)
            ShowNumber(label, seconds);
        if (truck.accelerationSlider is not null)
            truck.accelerationSlider.Value = truck.smoothedSpeed / truck.maxForwardSpeed;
        if (truck.speedArm is not null)
        {
            // The cast applies to the speed alone, so the needle moves in whole units. At 50.9 of
            // 100 it turns 50 * 230 / 100 = 115 and stands at 0.
            var turned = (int)truck.smoothedSpeed * NeedleSweep / truck.maxForwardSpeed;
            truck.speedArm.LocalRotation = Rotations.Euler(0, 0, NeedleAtRest - turned);
        }
    }

    /// <summary>Also smooths the speed for the other instruments. So they stand still in a cab that has no number.</summary>
    void ShowNumber(WorldText label, float seconds)
    {
        // Closes a tenth of the gap in 0.02 seconds. The clamp prevents overshooting in frames
        // longer than 0.2 seconds.
        truck.smoothedSpeed += (MathF.Abs(truck.currentSpeed) - truck.smoothedSpeed) * Math.Clamp(seconds * FollowSpeed, 0, 1);
        var rounded = (int)truck.smoothedSpeed;
        if (rounded == shownSpeed)
            return;
        shownSpeed = rounded;
        label.Text = rounded.ToString(CultureInfo.InvariantCulture);
    }
}
