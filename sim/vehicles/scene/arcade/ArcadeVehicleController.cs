namespace Streethaul.Sim.Vehicles;

/// <summary>The point at which the forces of drive, brakes and grip act on the car.</summary>
public enum ApplyForceOffsetType
{
    /// <summary>At the wheel's centre.</summary>
    WheelPosition = 0,

    /// <summary>Where the tyre meets the ground.</summary>
    WheelSurfacePoint = 1,

    /// <summary><see cref="ArcadeVehicleController.applyForceOffset"/> metres above the wheel's centre.</summary>
    Custom = 2,
}

/// <summary>
/// Simulates a scene car whose wheels are rays: springs carry the car, and each wheel on the ground grips, drives and brakes. The
/// defaults suit a light toy car; real cars need their own values.
/// </summary>
public sealed partial class ArcadeVehicleController : SceneComponent, IManagedVehicle, IVehicleSettingsProvider, IVehicleSettingsSync
{
    // ---- weight and springs: kilograms, metres, newtons ----

    public float m_ChassiMass = 60, m_TireMass = 3;
    public float wheelRadius = 0.4f;
    public int raycastLayer;
    public float m_SpringRestLength = 0.8f, m_SpringStrength = 1200, m_SpringDamper = 75;

    /// <summary>Keeps the two wheels of an axle level; 0 switches it off.</summary>
    public float antiRollForce = 100;

    // ---- drive and brakes ----

    public float m_AcceleratePower = 300;
    public float m_BrakesPower = 0.1f, m_HandBrakesPower = 0.6f, m_StoppedBrakesPower = 5;

    /// <summary>Metres per second squared with which the pedal and the handbrake slow the car down at most, each by itself.</summary>
    public float m_MostBraking = float.PositiveInfinity;

    public float m_MaxSpeed = 80, m_MaxReverseSpeed = 45; // km/h
    public ApplyForceOffsetType applyForceOffsetType = ApplyForceOffsetType.WheelSurfacePoint;
    public float applyForceOffset;

    // ---- steering and grip ----

    /// <summary>Degrees.</summary>
    public float m_SteerAngle = 30;
    public float steeringPowerFactor = 1, lowSpeedSteeringPowerFactor = 1.5f;

    /// <summary><see cref="lowSpeedSteeringPowerFactor"/> applies below this speed, in km/h.</summary>
    public float lowSpeedSteering = 25;
    public float m_FrontWheelsGripFactor = 1.8f, m_RearWheelsGripFactor = 2;

    /// <summary>How strongly two-wheelers are kept upright.</summary>
    public float m_BalanceStrength = 40;

    /// <summary>How many degrees two-wheelers lean in their sharpest bends.</summary>
    public float m_MaxLeanAngle = 15;

    // ---- holding on slopes, and air resistance ----

    public bool m_UseForwardTransientForce = true, m_UseLateralTransientForce = true;
    public float m_ForwardRelaxMultiplier = 10, m_LateralRelaxMultiplier = 10;

    public float m_MinTransientForwardSpeed = 1, m_MinTransientLateralSpeed = 0.5f; // m/s; a faster car isn't held
    public float m_AirResistance = 5;

    public Collider? carBodyCollider;
    public readonly List<Transform> steeringWheels = [];
    public readonly List<WheelData> allWheels = [];

    // ---- state ----

    internal readonly List<WheelData> accWheels = [], brakeWheels = [];
    internal IVehicleInput? vehicleInput;
    internal CarMotion motion;
    float colliderMagnitude;

    /// <summary>The steering that the wheels show.</summary>
    float shownSteering;
    HoldingForces holding;

    public Body? Rigidbody { get; private set; }
    public Collider? CarBodyCollider => carBodyCollider;
    public IReadOnlyList<WheelData> AllWheels => allWheels;
    public int RaycastLayer => raycastLayer;
    public bool JobManager { get; internal set; }

    /// <summary>Metres from a spring's origin to the ground when an unloaded wheel just touches it.</summary>
    public float CastLength { get; private set; }

    // Metres a second.
    public float MaxSpeed { get; private set; }
    public float MaxReverseSpeed { get; private set; }
    public float Speed => motion.Speed;

    /// <summary>-1 while the car rolls backwards.</summary>
    public float Direction => motion.Direction;
    public Vector3 Velocity => motion.Velocity;
    public Vector3 Forward => motion.Forward;
    public float CurrentSteeringPower => motion.SteeringPower;
    public bool IsMotorcycle { get; private set; }
    public bool CustomApplyForce => applyForceOffsetType == ApplyForceOffsetType.Custom;
    public float CalcMaxSpeed => m_MaxSpeed / 3.6f;

    public float Throttle => vehicleInput?.Throttle ?? 0;
    public float Steering => vehicleInput?.Steering ?? 0;
    public bool Handbrake => vehicleInput?.Handbrake ?? false;

    float IVehicleSettingsProvider.MaxSpeed => m_MaxSpeed;
    float IVehicleSettingsProvider.MaxSteeringAngle => m_SteerAngle;

    /// <summary>
    /// PERF: a car that stands sleeps until it gets throttle or something touches it. At red lights, that is half of all cars.
    /// </summary>
    bool IsResting => Throttle == 0 && Rigidbody!.IsAsleep;

    public bool IsGrounded(WheelData wheel) => wheel.CurrentSuspensionLength < m_SpringRestLength;

    // ---- set-up ----

    protected override void Wake()
    {
        InitInput();
        carBodyCollider ??= Get<BoxCollider>();
        colliderMagnitude = SizeOf(carBodyCollider);
        Rigidbody = Get<Body>() ?? AddBody();
        Rigidbody.Mass = m_ChassiMass + m_TireMass * allWheels.Count;
        if (m_SpringRestLength == 0)
            Log.Error($"Vehicle '{Object.Name}' spring rest length is 0");
        if (wheelRadius == 0)
            Log.Error($"Vehicle '{Object.Name}' wheel radius is 0");
        WheelLayout.Fill(this);
        MaxSpeed = CalcMaxSpeed;
        MaxReverseSpeed = m_MaxReverseSpeed / 3.6f;
        CastLength = m_SpringRestLength + wheelRadius;
        IsMotorcycle = allWheels.Count == 2;
    }

    protected override void TurnedOn()
    {
        ArcadeVehicleManager.For(Object.Scene).Add(this);
        holding = default; // The hull may have belonged to another car.
    }

    protected override void TurnedOff() => ArcadeVehicleManager.Of(Host)?.Remove(this);

    public void InitInput(IVehicleInput? input = null) => vehicleInput = input ?? Get<IVehicleInput>();

    Body AddBody() => Object.Add<Body>(b =>
    {
        if (Get<BoxCollider>() is { } box)
            b.CenterOfMass = new Vector3(0, 0, box.Center.Z);
    });

    public void AddWheel(Transform wheel, bool steering, bool driving = true, bool braking = true)
    {
        ArgumentNullException.ThrowIfNull(wheel);
        if (steering && !steeringWheels.Contains(wheel))
            steeringWheels.Add(wheel);
        if (!allWheels.Exists(known => known.WheelTransform == wheel))
            allWheels.Add(new WheelData { WheelTransform = wheel, Driving = driving, Braking = braking });
    }

    public void InitializeCollider(MeshRenderer shown, bool box)
    {
        carBodyCollider = VehicleColliders.Make(Object, shown, box);
        colliderMagnitude = SizeOf(carBodyCollider);
    }

    static float SizeOf(Collider? collider) => collider?.Bounds.Size.Length() ?? 0;

    public void Sync(object source)
    {
        if (source is not ArcadeVehicleController other)
            return;
        m_AcceleratePower = other.m_AcceleratePower;
        m_BrakesPower = other.m_BrakesPower;
        m_StoppedBrakesPower = other.m_StoppedBrakesPower;
        m_MaxSpeed = other.m_MaxSpeed;
        m_MaxReverseSpeed = other.m_MaxReverseSpeed;

        // Calculated here, because the other controller may belong to a template, where this was never done.
        MaxSpeed = CalcMaxSpeed;
        MaxReverseSpeed = m_MaxReverseSpeed / 3.6f;
        m_SteerAngle = other.m_SteerAngle;
        steeringPowerFactor = other.steeringPowerFactor;
        lowSpeedSteeringPowerFactor = other.lowSpeedSteeringPowerFactor;
        lowSpeedSteering = other.lowSpeedSteering;
        m_FrontWheelsGripFactor = other.m_FrontWheelsGripFactor;
        m_RearWheelsGripFactor = other.m_RearWheelsGripFactor;
        m_BalanceStrength = other.m_BalanceStrength;
        m_MaxLeanAngle = other.m_MaxLeanAngle;
        m_UseForwardTransientForce = other.m_UseForwardTransientForce;
        m_ForwardRelaxMultiplier = other.m_ForwardRelaxMultiplier;
        m_MinTransientForwardSpeed = other.m_MinTransientForwardSpeed;
        m_UseLateralTransientForce = other.m_UseLateralTransientForce;
        m_LateralRelaxMultiplier = other.m_LateralRelaxMultiplier;
        m_MinTransientLateralSpeed = other.m_MinTransientLateralSpeed;
        m_AirResistance = other.m_AirResistance;
    }

    // ---- one physics step ----

    internal void CastWheelRays(PhysicsWorld physics)
    {
        if (allWheels.Count == 0 || IsResting)
            return;
        var position = Rigidbody!.Position;
        var rotation = Rigidbody.Rotation;
        var down = Vector3.Transform(-Vector3.UnitY, rotation);
        Vector3 StartOf(WheelData wheel) => position + Vector3.Transform(wheel.SpringOriginLocalPos, rotation);
        var reach = new Bounds(StartOf(allWheels[0]), Vector3.Zero);
        foreach (var wheel in allWheels)
        {
            reach.Include(StartOf(wheel));
            reach.Include(StartOf(wheel) + down * CastLength);
        }
        using var ground = physics.FindSolids(reach, raycastLayer);
        foreach (var wheel in allWheels)
            ground.Raycast(StartOf(wheel), down, CastLength, out wheel.Hit);
    }

    public void TickFixed()
    {
        if (IsResting)
        {
            motion.Stop();
            return;
        }
        motion.CalcData(this);
        if (!JobManager)
            CastWheelRays(PhysicsWorld.Of(Host));
        Suspension.Update(this);
        TyreForces.UpdateSteering(this);
        TyreForces.UpdateAccelerate(this);
        TyreForces.UpdateBrakes(this);
        if (m_AirResistance > 0)
            Rigidbody!.AddForce(-motion.Velocity * (m_AirResistance * colliderMagnitude));
        holding.Update(this);
        if (IsMotorcycle)
            MotorcycleBalance.Update(this);
        if (holding.HasSettled)
            Rigidbody!.Sleep();
    }

    // ---- display ----

    public void Tick() => UpdateWheels();

    public void UpdateWheels()
    {
        if (IsResting && Steering == shownSteering)
            return;
        shownSteering = Steering;
        var roll = Speed * Host.Time.Delta / wheelRadius * Direction;
        foreach (var wheel in allWheels)
        {
            wheel.CurrentRollAngle = (wheel.CurrentRollAngle + Rotations.Degrees(roll) * wheel.InversionValue) % 360;
            var yaw = (wheel.IsSteering ? Steering * m_SteerAngle : 0) - (wheel.InversionValue == -1 ? 180 : 0);
            wheel.WheelTransform.LocalPosition = wheel.BaseLocalPos - new Vector3(0, wheel.CurrentSuspensionLength, 0);
            wheel.WheelTransform.LocalRotation = Rotations.Euler(wheel.CurrentRollAngle, yaw, 0);
        }
    }
}
