namespace Streethaul.Sim.Vehicles.Wheels;

/// <summary>One wheel of an authored car. <see cref="ArcadeVehicleController"/> has another type of this name.</summary>
public sealed class WheelData
{
    public const float BrakeRateDefaultValue = 1, HandBrakeRateDefaultValue = 1.2f;

    public SceneObject? Wheel;
    public bool Driving = true;

    /// <summary>Whether the wheel has brakes, including the handbrake.</summary>
    public bool Brake = true;
    public float BrakeRate = BrakeRateDefaultValue;
    public float HandBrakeRate = HandBrakeRateDefaultValue;

    public float DrivingValue => Driving ? 1 : 0;
    public float BrakeValue => Brake ? BrakeRate : 0;
    public float HandBrakeValue => Brake ? HandBrakeRate : 0;
}

/// <summary>
/// Adds wheels that find the ground by casts to a car with its own physics body. Baked into the car and one entity for each wheel.
/// </summary>
public sealed class VehicleAuthoring : SceneComponent, IVehicleAuthoring
{
    public const float DefaultSuspensionLength = 0.6f;

    /// <summary>The mass of one wheel, in kilograms.</summary>
    public float WheelMass = 20;

    /// <summary>Degrees.</summary>
    public float MaxSteeringAngle = 35;

    /// <summary>Above 1, the tyres' forces turn farther than the visible wheels.</summary>
    public float PowerSteering = 1;
    public bool CustomSteeringLimit;

    /// <summary>The usable share of the steering angle, by speed in metres a second.</summary>
    public Curve SteeringLimitCurve = new(new(0, 1), new(40, 1));

    // Metres.
    public float Radius = 0.4f;
    public float Width = 0.2f;
    public float ApplyImpulseOffset = -1;

    public bool LerpInput;
    public CastType CastType = CastType.Ray;

    /// <summary>The layers on which the wheels roll.</summary>
    public int CastLayer = 1;

    public float SuspensionLength = DefaultSuspensionLength;

    /// <summary>Newtons for each metre of compression and each kilogram of the car.</summary>
    public float Stiffness = 40;

    /// <summary>Newtons for each metre a second at which the spring is compressed.</summary>
    public float Damping = 3000;

    /// <summary>The tyres' grip, by the speed at which they slide, in metres a second.</summary>
    public Curve Longitudinal = new(new(0, 1), new(40, 1));
    public Curve Lateral = new(new(0, 1), new(40, 1));

    public float ForwardFriction = 2000;
    public float LateralFriction = 2000;
    public float BrakeFriction = 5000;
    public float Drag = 1;

    // ---- the force that keeps a braked car from creeping ----

    public bool UseForwardTransientForce = true;

    /// <summary>The force acts only below this speed, in metres a second.</summary>
    public float MinTransientForwardSpeed = 1;

    /// <summary>The largest force, as a multiple of <see cref="ForwardFriction"/>.</summary>
    public float MaxForwardFrictionRate = 50;
    public float ForwardRelaxMultiplier = 0.1f;

    // ---- the force that keeps any car from creeping aside ----

    public bool UseLateralTransientForce = true;

    /// <summary>The force acts only below this speed, in metres a second.</summary>
    public float MinTransientLateralSpeed = 0.4f;

    /// <summary>The largest force, as a multiple of <see cref="LateralFriction"/>.</summary>
    public float MaxLateralFrictionRate = 10;
    public float LateralRelaxMultiplier = 0.1f;

    // ---- brakes and engine ----

    // In newton metres for each kilogram of the car.
    public float BrakeTorque = 100;
    public float HandbrakeTorque = 200;

    /// <summary>Torque in newton metres, by engine speed in revolutions a minute.</summary>
    public Curve Torque = new(new(0, 0), new(1, 0));
    public float TransmissionRate = 0.2f;

    public List<SceneObject> SteeringWheels = [];
    public List<WheelData> AllWheels = [];

    public float WheelRadius { get => Radius; set => Radius = value; }

    public bool HasWheel(SceneObject wheel) => AllWheels.Exists(data => data.Wheel == wheel);
    public bool HasSteeringWheel(SceneObject wheel) => SteeringWheels.Contains(wheel);

    public void AddWheel(SceneObject wheel)
    {
        if (wheel.Exists() && !HasWheel(wheel))
            AllWheels.Add(new WheelData { Wheel = wheel });
    }

    /// <summary>Replaces the wheel with that index. A wheel beyond the end is added, and driven and braked like the first.</summary>
    public void InsertWheel(SceneObject wheel, int index)
    {
        if (!wheel.Exists())
            return;
        if (index < AllWheels.Count)
        {
            AllWheels[index].Wheel = wheel;
            return;
        }
        var added = new WheelData { Wheel = wheel };
        if (AllWheels.Count > 0)
        {
            added.Brake = AllWheels[0].Brake;
            added.Driving = AllWheels[0].Driving;
            added.HandBrakeRate = AllWheels[0].HandBrakeRate;
        }
        AllWheels.Add(added);
    }

    public void AddSteeringWheel(SceneObject wheel)
    {
        if (wheel.Exists() && !HasSteeringWheel(wheel))
            SteeringWheels.Add(wheel);
    }

    public void ChangeSuspension(float offset) => SuspensionLength += offset;
    public Vector3 GetSuspensionOffset() => new(0, SuspensionLength, 0);
    public Vector3 GetWorldSuspensionOrigin(Transform wheel) => wheel.Position + GetSuspensionOffset();
    public Vector3 GetWorldSuspensionEnd(Transform wheel) => GetWorldSuspensionOrigin(wheel) - GetSuspensionOffset();
}
