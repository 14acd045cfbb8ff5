/*
 * Turns the pedal, gear and steering values held by PalloweCarController into motor torque, brake
 * torque and steering angle on its wheels. It keeps no state of its own: results go to the wheels
 * or back into the truck's fields. In each physics step the controller calls Accelerate, Brake,
 * Handbrake, Steer and SlowDown in this order, and later ones overwrite what earlier ones set.
 * Then it reads the standstill, speed and wheel rotation for the next step.
 */
using System.Numerics;

namespace Streethaul.Driving;

/// <summary>Applies the pedals, the gear and the steering to the truck's wheels.</summary>
sealed class Drivetrain(PalloweCarController truck)
{
    /// <summary>Speed in km/h up to which the front wheels can be turned fully.</summary>
    const float FullLockSpeed = 20;

    /// <summary>Speed in m/s below which a coasting truck counts as standing.</summary>
    const float Standing = 0.1f;

    public void Accelerate()
    {
        // With the engine off, the wheels keep their last torque here, so OnStartCar has to call
        // ClearMotor itself.
        if (!truck.isStarted)
            return;
        var pedal = truck.currentAccelerationValue;
        if (pedal <= 0 || truck.currentGear == AutomaticGears.Neutral)
        {
            ClearMotor();
        }
        else if (truck.currentGear == AutomaticGears.Drive)
        {
            // Torque fades linearly with speed: at 65 of 130 km/h a full pedal gives 2500 of 5000
            // on each driven wheel. Reverse has no such fade, only a cut at its top speed.
            truck.speedFactor = ShareOf(truck.currentSpeed, truck.maxForwardSpeed);
            if (truck.currentSpeed < truck.maxForwardSpeed)
                Drive(pedal * truck.horsePower * (1 - truck.speedFactor));
            else
                ClearMotor();
        }
        else if (truck.currentSpeed > -truck.maxReverseSpeed)
            Drive(-pedal * truck.horsePower);
        else
            ClearMotor();
    }

    void Drive(float torque)
    {
        var wheels = truck.wheels;
        if (truck.driveType is DriveTypes.FWD or DriveTypes.AWD)
            wheels[0].MotorTorque = wheels[1].MotorTorque = torque;
        if (truck.driveType is DriveTypes.RWD or DriveTypes.AWD)
            wheels[2].MotorTorque = wheels[3].MotorTorque = torque;
    }

    public void Brake()
    {
        var pedal = truck.currentBrakeValue;
        if (pedal <= 0)
        {
            ClearBrakes();
        }
        else if (truck is { stationary: true, UseSimpleControlls: true } && truck.currentGear != AutomaticGears.Neutral)
        {
            // Must come before the gear is set to Neutral, because the new gear is the negated
            // current one: Drive (1) becomes Reverse (-1), but Neutral would stay 0.
            truck.SwitchDirectionLater();
            truck.currentGear = AutomaticGears.Neutral;
            ClearBrakes();
            ClearMotor();
            // The pedal still held becomes the throttle for the next gear; Accelerate ignores it
            // while in Neutral. The brake value is zeroed so that Handbrake doesn't brake the rear
            // wheels with it in this same step.
            truck.currentAccelerationValue = pedal;
            truck.currentBrakeValue = 0;
        }
        else
            truck.wheels[0].BrakeTorque = truck.wheels[1].BrakeTorque = pedal * truck.brakePower;
    }

    public void Handbrake()
    {
        var left = truck.wheels[2];
        var right = truck.wheels[3];
        var handbrake = truck.currentHandbrakeValue;
        if (handbrake > 0)
            left.MotorTorque = right.MotorTorque = 0;
        // The handbrake replaces the pedal's torque on the rear wheels and isn't added to it.
        left.BrakeTorque = right.BrakeTorque =
            handbrake > 0 ? handbrake * truck.handbrakeForce : truck.currentBrakeValue * truck.brakePower;
    }

    public void Steer(float seconds)
    {
        // Zero up to 20 km/h, then rising to 1 at top speed: at 75 of 130 km/h it is 0.5, so 45
        // degrees become 22.5.
        var reduction = ShareOf(truck.currentSpeed - FullLockSpeed, truck.maxForwardSpeed - FullLockSpeed);
        var wantedAngle = truck.targetSteerAngle * (1 - reduction);
        // Closes a share of the remaining gap, 8% in a step of 0.02 s at steeringSpeed 4. The
        // clamp prevents overshooting in long steps.
        truck.currentSteerAngle += (wantedAngle - truck.currentSteerAngle) * Math.Clamp(seconds * truck.steeringSpeed, 0, 1);
        truck.wheels[0].SteerAngle = truck.wheels[1].SteerAngle = truck.currentSteerAngle;
    }

    public void SlowDown(float seconds)
    {
        if (truck.vehicleRB is not { } body || truck is not { currentAccelerationValue: 0, currentBrakeValue: 0, currentHandbrakeValue: 0 })
            return;
        var velocity = body.Velocity;
        var speed = body.Velocity.Length();
        var loss = seconds * truck.decelerationSpeed;
        // Scaling keeps the direction. The first case stops the truck without reversing it and
        // avoids dividing by a speed of zero.
        body.Velocity = speed <= loss ? Vector3.Zero : velocity * (1 - loss / speed);
        truck.speedFactor = 0;
        if (speed - loss >= Standing)
            return;
        ClearBrakes();
        ClearMotor();
    }

    public void ClearMotor()
    {
        foreach (var wheel in truck.wheels)
            wheel.MotorTorque = 0;
    }

    void ClearBrakes()
    {
        foreach (var wheel in truck.wheels)
            wheel.BrakeTorque = 0;
    }

    // ---- state of the wheels ----

    public bool IsStationary
    {
        get
        {
            // Goes by wheel rotation, not body speed; one wheel at the threshold is enough to
            // count as moving.
            foreach (var wheel in truck.wheels)
                if (MathF.Abs(wheel.Rpm) >= truck.stopThreshold)
                    return false;
            return true;
        }
    }

    /// <summary>
    /// Only the part of the velocity along the truck counts, so sideways sliding adds nothing.
    /// Needs vehicleRB, which FixedStep checks first.
    /// </summary>
    public float SpeedKmh => Vector3.Dot(Vector3.Transform(Vector3.UnitZ, truck.vehicleRB!.Rotation), truck.vehicleRB.Velocity) * 3.6f;

    public void ReadRpm()
    {
        truck.FrontLeftWheelRPM = truck.wheels[0].Rpm;
        truck.FrontRightWheelRPM = truck.wheels[1].Rpm;
        truck.RearLeftWheelRPM = truck.wheels[2].Rpm;
        truck.RearRightWheelRPM = truck.wheels[3].Rpm;
    }

    /// <summary>Runs in each frame, because the truck is drawn between two physics steps and its wheels must move with it.</summary>
    public void PlaceWheelMeshes()
    {
        Place(truck.frontLeftWheelMesh, truck.frontLeftWheelCollider);
        Place(truck.frontRightWheelMesh, truck.frontRightWheelCollider);
        Place(truck.rearLeftWheelMesh, truck.rearLeftWheelCollider);
        Place(truck.rearRightWheelMesh, truck.rearRightWheelCollider);
    }

    static void Place(Transform? mesh, SuspensionWheel wheel)
    {
        if (mesh is null)
            return;
        wheel.GetWorldPose(out var position, out var rotation);
        mesh.Place(position, rotation);
    }

    /// <summary>
    /// Negative shares become 0, and a whole of zero gives 0 instead of a division by zero.
    /// </summary>
    static float ShareOf(float value, float whole) => whole == 0 ? 0 : Math.Clamp(value / whole, 0, 1);
}
