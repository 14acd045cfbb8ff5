namespace Streethaul.Sim.Vehicles;

/// <summary>A simple simulation of a scene car: one ray finds the ground, and the car is pushed and turned as a whole.</summary>
public sealed class SimpleVehicleController : SceneComponent, IManagedVehicle, IVehicleSettingsProvider, IVehicleSettingsSync
{
    public enum TurnFactorType
    {
        Constant = 0,

        /// <summary>The faster the car drives, the wider its turns are.</summary>
        Linear = 1,
    }

    const float MinTurnSpeed = 0.5f, MinRollingSpeed = 0.1f; // metres a second

    public float wheelRadius = 0.3f;
    public float maxWheelTurnAngle = 30; // degrees
    public float maxSpeed = 90, maxReverseSpeed = 40; // km/h

    // ---- metres a second squared ----

    public float acceleration = 20; // at full throttle
    public float reverse = 10; // at full throttle backwards
    public float brakeForce = 2;
    public float deceleration = 8; // without throttle

    // ---- brakes, turning and sliding ----

    /// <summary>What the handbrake adds, as a multiple of <see cref="brakeForce"/>.</summary>
    public float handBrakeRate = 3;

    /// <summary>Damping of the car's movement while it is in the air.</summary>
    public float airDrag = 0.5f;

    public TurnFactorType type = TurnFactorType.Constant;
    public float minTurnFactor = 0.2f, speedTurnFactor = 3;

    /// <summary>
    /// With <see cref="TurnFactorType.Linear"/>, turning decreases to 0 at this speed, in km/h, but not below <see cref="minTurnFactor"/>.
    /// </summary>
    public float minTurnFactorSpeed = 90;

    /// <summary>Metres from the car's origin back to the axle about which it turns; 0 takes it from the rear wheels.</summary>
    public float rearAxleOffset;

    /// <summary>How fast sideways sliding ends, as a share per second.</summary>
    public float traction = 5;

    /// <summary>Only copied by <see cref="Sync"/>: this car doesn't steer in the air.</summary>
    public float airControl = 0.2f;

    public float groundCheckDistance = 0.5f;
    public int groundLayers;
    public Vector3 groundCheckOffset;

    public readonly List<Transform> frontWheels = [], rearWheels = [];

    internal Body? rb;
    internal IVehicleInput? vehicleInput;
    float totalDistanceTraveled, currentSpeed, maxSpeedMs, reverseSpeedMs, minTurnFactorSpeedMs, invCircumference;
    bool isBraking;

    /// <summary>Written by <see cref="SimpleVehicleManager"/>.</summary>
    public bool IsGrounded { get; internal set; } = true;
    public Vector3 Velocity { get => rb!.Velocity; set => rb!.Velocity = value; }
    public Vector3 RaycastOrigin => rb!.Position + groundCheckOffset;
    public bool Linear => type == TurnFactorType.Linear;
    public float InputX => vehicleInput?.Steering ?? 0;
    public float InputY => vehicleInput?.Throttle ?? 0;
    public bool IsHandbraking => vehicleInput?.Handbrake ?? false;
    public float MaxSpeed => maxSpeed;
    public float MaxSteeringAngle => maxWheelTurnAngle;

    // ---- set-up ----

    protected override void Wake() => rb = Get<Body>();

    /// <summary>
    /// Starts the car here and not in <c>Wake</c>, because a car that is built in code gets its input, wheels and values after this
    /// component.
    /// </summary>
    protected override void FirstFrame()
    {
        InitParams();
        if (vehicleInput is null)
            InitInput();
    }

    protected override void TurnedOn() => SimpleVehicleManager.For(Object.Scene).Add(this);
    protected override void TurnedOff() => SimpleVehicleManager.Of(Host)?.Remove(this);

    public void InitInput(IVehicleInput? input = null) => vehicleInput = input ?? Get<IVehicleInput>();

    /// <summary>Applies the settings. Call it after they change.</summary>
    public void InitParams()
    {
        maxSpeedMs = maxSpeed / 3.6f;
        reverseSpeedMs = maxReverseSpeed / 3.6f;
        minTurnFactorSpeedMs = minTurnFactorSpeed / 3.6f;
        invCircumference = wheelRadius > 0 ? 1 / (MathF.Tau * wheelRadius) : 0;
        if (rearAxleOffset == 0)
            rearAxleOffset = rearWheels.Count == 0
                ? 1.2f
                : MathF.Abs(rearWheels.Sum(w => Transform.ToLocal(w.Position).Z) / rearWheels.Count);
    }

    public void AddWheel(Transform wheel, bool steering)
    {
        var wheels = steering ? frontWheels : rearWheels;
        if (!wheels.Contains(wheel))
            wheels.Add(wheel);
    }

    public void InitializeCollider(MeshRenderer shown, bool box)
    {
        if (box)
            VehicleColliders.MakeRoundAll(Object);
        else
            VehicleColliders.Make(Object, shown, box: false);
    }

    public void Sync(object source)
    {
        if (source is not SimpleVehicleController other)
            return;
        maxSpeed = other.maxSpeed;
        acceleration = other.acceleration;
        maxReverseSpeed = other.maxReverseSpeed;
        brakeForce = other.brakeForce;
        deceleration = other.deceleration;
        airDrag = other.airDrag;
        type = other.type;
        minTurnFactor = other.minTurnFactor;
        minTurnFactorSpeed = other.minTurnFactorSpeed;
        traction = other.traction;
        airControl = other.airControl;
        InitParams();
    }

    // ---- one physics step ----

    public void TickFixed()
    {
        ApplyVehicleForces();
        if (!IsGrounded)
            return;
        ApplySteering();
        ApplyTraction();
    }

    void ApplyVehicleForces()
    {
        var forward = Vector3.Transform(Vector3.UnitZ, rb!.Rotation);
        currentSpeed = Vector3.Dot(forward, Velocity);
        var damping = IsGrounded ? 0 : airDrag;
        if (rb.LinearDamping != damping)
            rb.LinearDamping = damping;
        if (!IsGrounded)
            return;
        rb.AddForce((Drive(forward) + Braking()) * rb.Mass);
        LimitSpeed();
    }

    Vector3 Drive(Vector3 forward)
    {
        var throttle = InputY;
        isBraking = throttle < 0 && currentSpeed > MinRollingSpeed || throttle > 0 && currentSpeed < -MinRollingSpeed;
        if (throttle > 0)
            return forward * (throttle * acceleration);
        return throttle < 0 && !isBraking ? forward * (throttle * reverse) : Vector3.Zero;
    }

    Vector3 Braking()
    {
        if (Velocity.Length() <= MinRollingSpeed)
            return Vector3.Zero;
        var against = -Velocity.Normalized();
        if (isBraking)
            return against * (brakeForce * (IsHandbraking ? 1 + handBrakeRate : 1));
        return MathF.Abs(InputY) < 0.1f ? against * deceleration : Vector3.Zero;
    }

    void LimitSpeed()
    {
        if (InputY > 0 && currentSpeed > maxSpeedMs)
            Velocity = Velocity.Normalized() * maxSpeedMs;
        else if (InputY < 0 && !isBraking && currentSpeed < -reverseSpeedMs)
            Velocity = Velocity.Normalized() * reverseSpeedMs;
    }

    /// <summary>Turns the car about its rear axle.</summary>
    void ApplySteering()
    {
        var speed = Velocity.Length();
        if (MathF.Abs(InputX) < 0.01f || speed <= MinTurnSpeed)
            return;
        var seconds = Host.Time.FixedDelta;
        var along = Vector3.Dot(Vector3.Transform(Vector3.UnitZ, rb!.Rotation), Velocity);
        var factor = speedTurnFactor * (Linear ? Math.Clamp(1 - speed / minTurnFactorSpeedMs, minTurnFactor, 1) : 1);
        var yaw = Rotations.Yaw(seconds * factor * InputX * maxWheelTurnAngle * speed / maxSpeedMs * (along < 0 ? -1 : 1));
        var pivot = rb.Position - Vector3.Transform(new Vector3(0, 0, rearAxleOffset), rb.Rotation);
        var rotation = Quaternion.Normalize(rb.Rotation * yaw);
        rb.MoveTo(pivot + Vector3.Transform(rb.Position - pivot, yaw), rotation);
        var heading = Vector3.Transform(Vector3.UnitZ, rotation);
        Velocity = Vector3.Lerp(Velocity, heading * along, Math.Clamp(seconds * traction, 0, 1));
    }

    void ApplyTraction()
    {
        var right = Vector3.Transform(Vector3.UnitX, rb!.Rotation);
        rb.AddForce(right * (-Vector3.Dot(right, Velocity) * rb.Mass * traction));
    }

    // ---- display ----

    public void Tick()
    {
        UpdateWheelVisuals();
        DrawGroundRay();
    }

    void DrawGroundRay()
    {
        var down = Vector3.Transform(-Vector3.UnitY, rb!.Rotation);
        DebugDraw.Line(RaycastOrigin, RaycastOrigin + down * groundCheckDistance, IsGrounded ? new Color(0, 1, 0) : new Color(1, 0, 0));
    }

    void IManagedVehicle.UpdateWheels() => UpdateWheelVisuals();

    public void UpdateWheelVisuals()
    {
        totalDistanceTraveled += Velocity.Length() * Host.Time.Delta * (currentSpeed < 0 ? -1 : 1);
        var spin = totalDistanceTraveled * invCircumference % 1 * 360;
        foreach (var wheel in frontWheels)
            wheel.LocalRotation = Rotations.Euler(spin, InputX * maxWheelTurnAngle, 0);
        foreach (var wheel in rearWheels)
            wheel.LocalRotation = Rotations.Euler(spin, 0, 0);
    }
}
