namespace Streethaul.Sim.Vehicles;

/// <summary>The car's pose and movement at the start of a physics step, from which all forces of the step are calculated.</summary>
struct CarMotion
{
    Vector3 lastPosition;

    public float FixedDt, Mass, SteeringPower;
    public bool HasInput, AnyWheelGrounded;
    public Vector3 Position, Forward, Up, Right, Velocity, AngularVelocity;

    /// <summary>The rotation from the car's heading to that of its steered wheels.</summary>
    public Quaternion Steering;

    /// <summary>Speed along the car's forward axis, in metres a second.</summary>
    public float ForwardSpeed;
    public readonly float Speed => MathF.Abs(ForwardSpeed);
    public readonly float Direction => ForwardSpeed >= 0 ? 1 : -1;

    public void CalcData(ArcadeVehicleController car)
    {
        var body = car.Rigidbody!;
        FixedDt = car.Host.Time.FixedDelta;
        HasInput = car.Throttle != 0;
        Position = body.Position;
        Forward = Vector3.Transform(Vector3.UnitZ, body.Rotation);
        Up = Vector3.Transform(Vector3.UnitY, body.Rotation);
        Right = Vector3.Transform(Vector3.UnitX, body.Rotation);
        Mass = body.Mass;
        Velocity = body.IsKinematic ? (Position - lastPosition) / FixedDt : body.Velocity;
        lastPosition = Position;
        AngularVelocity = body.AngularVelocity;
        ForwardSpeed = Vector3.Dot(Forward, Velocity);
        SteeringPower = Speed < car.lowSpeedSteering / 3.6f ? car.lowSpeedSteeringPowerFactor : car.steeringPowerFactor;
        Steering = Rotations.Yaw(car.Steering * car.m_SteerAngle * SteeringPower);
        AnyWheelGrounded = false;
        foreach (var wheel in car.allWheels)
            wheel.WorldSpringPoint = Position + ToWorld(wheel.SpringOriginLocalPos);
    }

    public void Stop()
    {
        Velocity = AngularVelocity = Vector3.Zero;
        ForwardSpeed = 0;
    }

    public readonly Vector3 ToWorld(Vector3 local) => Right * local.X + Up * local.Y + Forward * local.Z;

    public readonly Vector3 PointVelocity(ArcadeVehicleController.WheelData wheel) =>
        Velocity + Vector3.Cross(AngularVelocity, wheel.WorldForceOffset);
}
