namespace Streethaul.Sim.Vehicles.Wheels;

/// <summary>The values that a template and an authored car have in common. Curves and the steering limit stay each car's own.</summary>
static class WheelSettings
{
    public static void Copy(VehicleAuthoring from, VehicleCustomTemplate to)
    {
        to.WheelMass = from.WheelMass;
        to.MaxSteeringAngle = from.MaxSteeringAngle;
        to.PowerSteering = from.PowerSteering;
        to.Radius = from.Radius;
        to.Width = from.Width;
        to.ApplyImpulseOffset = from.ApplyImpulseOffset;
        to.CastType = from.CastType;
        to.CastLayer = from.CastLayer;
        to.SuspensionLength = from.SuspensionLength;
        to.Stiffness = from.Stiffness;
        to.Damping = from.Damping;
        to.ForwardFriction = from.ForwardFriction;
        to.LateralFriction = from.LateralFriction;
        to.BrakeFriction = from.BrakeFriction;
        to.UseForwardTransientForce = from.UseForwardTransientForce;
        to.MinTransientForwardSpeed = from.MinTransientForwardSpeed;
        to.MaxForwardFrictionRate = from.MaxForwardFrictionRate;
        to.ForwardRelaxMultiplier = from.ForwardRelaxMultiplier;
        to.UseLateralTransientForce = from.UseLateralTransientForce;
        to.MinTransientLateralSpeed = from.MinTransientLateralSpeed;
        to.MaxLateralFrictionRate = from.MaxLateralFrictionRate;
        to.LateralRelaxMultiplier = from.LateralRelaxMultiplier;
        to.BrakeTorque = from.BrakeTorque;
        to.HandbrakeTorque = from.HandbrakeTorque;
        to.TransmissionRate = from.TransmissionRate;
        to.Drag = from.Drag;
    }

    public static void Copy(VehicleCustomTemplate from, VehicleAuthoring to)
    {
        to.WheelMass = from.WheelMass;
        to.MaxSteeringAngle = from.MaxSteeringAngle;
        to.PowerSteering = from.PowerSteering;
        to.Radius = from.Radius;
        to.Width = from.Width;
        to.ApplyImpulseOffset = from.ApplyImpulseOffset;
        to.CastType = from.CastType;
        to.CastLayer = from.CastLayer;
        to.SuspensionLength = from.SuspensionLength;
        to.Stiffness = from.Stiffness;
        to.Damping = from.Damping;
        to.ForwardFriction = from.ForwardFriction;
        to.LateralFriction = from.LateralFriction;
        to.BrakeFriction = from.BrakeFriction;
        to.UseForwardTransientForce = from.UseForwardTransientForce;
        to.MinTransientForwardSpeed = from.MinTransientForwardSpeed;
        to.MaxForwardFrictionRate = from.MaxForwardFrictionRate;
        to.ForwardRelaxMultiplier = from.ForwardRelaxMultiplier;
        to.UseLateralTransientForce = from.UseLateralTransientForce;
        to.MinTransientLateralSpeed = from.MinTransientLateralSpeed;
        to.MaxLateralFrictionRate = from.MaxLateralFrictionRate;
        to.LateralRelaxMultiplier = from.LateralRelaxMultiplier;
        to.BrakeTorque = from.BrakeTorque;
        to.HandbrakeTorque = from.HandbrakeTorque;
        to.TransmissionRate = from.TransmissionRate;
        to.Drag = from.Drag;
    }
}
