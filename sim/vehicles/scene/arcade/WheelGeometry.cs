namespace Streethaul.Sim.Vehicles;

// Where a wheel is and how it acts, for whoever sets a car up or looks at one.
partial class ArcadeVehicleController
{
    public Vector3 GetSpringPosition(WheelData wheel) => Transform.ToWorld(wheel.SpringOriginLocalPos);
    public Vector3 GetSpringPositionCached(WheelData wheel) => wheel.WorldSpringPoint;
    public Vector3 GetSpringHitPosition(WheelData wheel) => GetSpringPosition(wheel) - Transform.Up * wheel.CurrentSuspensionLength;
    public Vector3 GetWheelApplyForcePoint(WheelData wheel) => wheel.WorldForcePoint;
    public float GetWheelGripFactor(WheelData wheel) => wheel.IsSteering ? m_FrontWheelsGripFactor : m_RearWheelsGripFactor;

    /// <param name="steeringForce">As the wheel acts, not as it is seen.</param>
    public Vector3 GetWheelRollDirection(WheelData wheel, bool steeringForce)
    {
        var angle = wheel.IsSteering ? Steering * m_SteerAngle * (steeringForce ? CurrentSteeringPower : 1) : 0;
        return Vector3.Transform(Transform.Forward, Rotations.Yaw(angle));
    }

    public Vector3 GetWheelSlideDirection(WheelData wheel) =>
        Vector3.Cross(Transform.Up, GetWheelRollDirection(wheel, steeringForce: true));
}
