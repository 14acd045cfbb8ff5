/*
 * Converts an authored car into components. Settings of the whole car and the list of its wheels
 * go on the car's entity, and Bake then calls AddWheel to give each usable wheel its own tyre,
 * spring and brake data. WheelSimulationSystem and WheelTransformSystem find wheels by the
 * components added here, so a wheel that lacks one of them drops out of their queries.
 */
namespace Streethaul.Sim.Vehicles.Wheels;

sealed class VehicleAuthoringBaker : Baker<VehicleAuthoring>
{
    const int CurveIntervals = 128;

    protected override void Bake(VehicleAuthoring authored)
    {
        var car = GetEntity();
        AddComponent<VehicleOutput>(car);
        AddComponent<VehicleInput>(car);
        AddComponent(car, new VehicleEngine { Torque = Sampled(authored.Torque), TransmissionRate = authored.TransmissionRate });
        AddComponent(car, Describe(authored));
        AddComponent(car, new CustomSteeringData(authored.MaxSteeringAngle));
        // An entity holds at most one component of a type, so a car that already has a
        // SpeedComponent keeps it, with its limit.
        if (!Entities.Has<SpeedComponent>(car))
            AddComponent(car, new SpeedComponent { CurrentLimit = -1 });
        AddComponent<VelocityComponent>(car);

        // Sampled once, because the tyre curves belong to the car: its wheels all get the same
        // data.
        var friction = new WheelFriction { Longitudinal = Sampled(authored.Longitudinal), Lateral = Sampled(authored.Lateral) };
        var wheels = AddBuffer<VehicleWheel>(car);
        foreach (var wheel in authored.AllWheels)
        {
            // Null entries, entries without an object and destroyed objects are skipped, so a
            // wheel's index in the buffer can differ from its index in AllWheels.
            if (wheel?.Wheel is not { IsDestroyed: false } o)
                continue;
            var entity = GetEntity(o);
            wheels.Add(new VehicleWheel { WheelEntity = entity });
            AddWheel(authored, car, entity, o, wheel, friction);
        }
    }

    static AnimationCurveBlob Sampled(Curve curve) => AnimationCurveBlob.Build(curve, CurveIntervals);

    /// <summary>
    /// The largest transient forces are authored as multiples of the friction and baked as
    /// products: by default 50 * 2000 = 100000 forward and 10 * 2000 = 20000 sideways.
    /// </summary>
    static CustomVehicleData Describe(VehicleAuthoring authored) => new()
    {
        Drag = authored.Drag,
        UseForwardTransientForce = authored.UseForwardTransientForce,
        MinTransientForwardSpeed = authored.MinTransientForwardSpeed,
        MaxForwardFriction = authored.MaxForwardFrictionRate * authored.ForwardFriction,
        ForwardRelaxMultiplier = authored.ForwardRelaxMultiplier,
        UseLateralTransientForce = authored.UseLateralTransientForce,
        MinTransientLateralSpeed = authored.MinTransientLateralSpeed,
        MaxLateralFriction = authored.MaxLateralFrictionRate * authored.LateralFriction,
        LateralRelaxMultiplier = authored.LateralRelaxMultiplier,
        SteeringLimitCurve = Sampled(authored.SteeringLimitCurve),
        CustomSteeringLimit = authored.CustomSteeringLimit,
        LerpInput = authored.LerpInput,
    };

    void AddWheel(VehicleAuthoring authored, Entity car, Entity wheel, SceneObject o, WheelData data, WheelFriction friction)
    {
        // A wheel outside SteeringWheels gets the angle 0, which also sets its PowerSteering to 1
        // below. The default of 35 degrees becomes about 0.61 radians.
        var steering = authored.HasSteeringWheel(o) ? float.DegreesToRadians(authored.MaxSteeringAngle) : 0;
        AddComponent<WheelInput>(wheel);
        AddComponent<WheelContact>(wheel);
        AddComponent<WheelContactVelocity>(wheel);
        AddComponent<WheelOutput>(wheel);
        AddComponent<WheelHandlingTag>(wheel);
        AddComponent(wheel, friction);
        AddComponent(wheel, Origin(authored, o));
        AddComponent(wheel, new WheelSuspension { Stiffness = authored.Stiffness, Damping = authored.Damping });
        AddComponent(wheel, new WheelBrakes { BrakeTorque = authored.BrakeTorque, HandbrakeTorque = authored.HandbrakeTorque });
        // The torques above are the same for each wheel. What differs between wheels is in these
        // rates, which are 0 for a wheel that isn't driven or has no brakes.
        AddComponent(wheel, new WheelControllable
        {
            MaxSteeringAngle = steering,
            DriveRate = data.DrivingValue,
            BrakeRate = data.BrakeValue,
            HandbrakeRate = data.HandBrakeValue,
        });
        // The inertia is that of a solid cylinder about its axle, half the mass times the radius
        // squared: by default 0.5 * 20 * 0.4 * 0.4 = 1.6.
        AddComponent(wheel, new Wheel
        {
            VehicleEntity = car,
            Radius = authored.Radius,
            Width = authored.Width,
            ApplyImpulseOffset = authored.ApplyImpulseOffset,
            SuspensionLength = authored.SuspensionLength,
            Inertia = 0.5f * authored.WheelMass * authored.Radius * authored.Radius,
            ForwardFrictionValue = authored.ForwardFriction,
            LateralFrictionValue = authored.LateralFriction,
            BrakeFrictionValue = authored.BrakeFriction,
            CastType = authored.CastType,
            CastFilter = authored.CastLayer,
            PowerSteering = steering > 0 ? authored.PowerSteering : 1,
        });
    }

    /// <summary>The suspension's origin is above the authored wheel, and keeps only the yaw of the wheel's rotation.</summary>
    static WheelOrigin Origin(VehicleAuthoring authored, SceneObject wheel)
    {
        var position = authored.Transform.ToLocal(wheel.Transform.Position);
        var yaw = WheelYaw.Of(wheel.Transform);
        // A wheel at height 0.4 in the car and 0.1 in its parent gets an offset of 0.3 and, with a
        // suspension of 0.6, an origin at height 1. A wheel with a yaw of 180 degrees gets the
        // inversion -1, because its axle points the other way and it must roll in reverse to match
        // the others.
        return new WheelOrigin
        {
            Value = new RigidTransform
            {
                Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, yaw),
                Position = position + authored.GetSuspensionOffset(),
            },
            Offset = position - wheel.Transform.LocalPosition,
            InversionValue = Rotations.Degrees(yaw) < 1 ? 1 : -1,
        };
    }
}
