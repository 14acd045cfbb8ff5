namespace Streethaul.Sim.Vehicles;

// The wheels' positions and directions, for setting up and inspecting a car.
partial class ArcadeVehicleController
{
    public Vector3 GetSpringPosition(WheelData wheel) => Transform.ToWorld(wheel.SpringOriginLocalPos);
    public Vector3 GetSpringPositionCached(WheelData wheel) => wheel.WorldSpringPoint;
    public Vector3 GetSpringHitPosition(WheelData wheel) => GetSpringPosition(wheel) - Transform.Up * wheel.CurrentSuspensionLength;
    public Vector3 GetWheelApplyForcePoint(WheelData wheel) => wheel.WorldForcePoint;
    public float GetWheelGripFactor(WheelData wheel) => wheel.IsSteering ? m_FrontWheelsGripFactor : m_RearWheelsGripFactor;

    /// <param name="steeringForce">Whether to return the direction of the wheel's forces, which may differ from the visible one.</param>
    public Vector3 GetWheelRollDirection(WheelData wheel, bool steeringForce)
    {
        var angle = wheel.IsSteering ? Steering * m_SteerAngle * (steeringForce ? CurrentSteeringPower : 1) : 0;
        return Vector3.Transform(Transform.Forward, Rotations.Yaw(angle));
    }

    public Vector3 GetWheelSlideDirection(WheelData wheel) =>
        Vector3.Cross(Transform.Up, GetWheelRollDirection(wheel, steeringForce: true));
}
