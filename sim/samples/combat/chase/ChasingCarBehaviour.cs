using Streethaul.Sim.StateMachines;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Samples;

/// <summary>
/// Drives a car that chases the player. Its states choose the destination; this component works the throttle and the steering wheel.
/// </summary>
public sealed class ChasingCarBehaviour : StateMachine
{
    /// <summary>For this many seconds after it spawned, a car isn't removed for being too far from the player.</summary>
    const float TimeToArrive = 3;

    /// <summary>
    /// Seconds after which a car drives off if there is no player. There is none for more than a second while he gets out of a car.
    /// </summary>
    const float TimeToLeave = 3;

    // A car that drives slowly for some time is stuck at an obstacle, and reverses.
    const float StuckSpeed = 0.5f; // m/s
    const float StuckTime = 1.5f; // seconds
    const float BackingTime = 1.5f; // seconds, at least

    /// <summary>A car has overturned if the vertical part of its upward axis is smaller than this.</summary>
    const float OverturnedLimit = 0.3f;

    /// <summary>Share of the picture that a car may reach into while its middle is outside.</summary>
    const float BodyMargin = 0.15f;

    IAIShotTargetProvider? shootTargetProvider;
    IVehicleInput input = null!;
    AiNpcCarBehaviour aiNpcCarBehaviour = null!;
    HealthBehaviourBase healthBehaviour = null!;
    float speedLimitMultiplier = 1;
    int gasInput;
    float desiredSteeringAngle;
    double spawnTime, movedTime, backingEnd, targetTime;
    bool isBacking;
    Vector3? exit; // where a car without a target drives

    public Body? rb;

    /// <summary>Degrees at which the steering wheel is fully turned.</summary>
    public float maxSteeringAngle = 40;

    /// <summary>A player slower than this, in metres per second, counts as standing.</summary>
    public float minimumTargetVelocity = 1;

    /// <summary>A car farther from the player than this, in metres, has lost him.</summary>
    public float maxDistanceToTarget = 35;

    /// <summary>Share of the throttle while the car stays near the player.</summary>
    public float slowingMultiplier = 0.4f;

    /// <summary>Share of the throttle while the car catches up out of the player's sight.</summary>
    public float accelerationSpeedMultiplier = 1.5f;

    /// <summary>How far behind the player a car drives that is at his side, in metres.</summary>
    public float sideChaseDistance = 4;

    /// <summary>The car chases a player who is farther away than this, in metres.</summary>
    public float minDistanceToChase = 6;

    /// <summary>The car can stay beside a player who is nearer than this, in metres.</summary>
    public float maxDistanceToFollow = 10;

    /// <summary>How far from the player the car's destination lies, in metres.</summary>
    public float targetOffset = 4;

    /// <summary>Seconds after which a car tries again to get to the player's side.</summary>
    public float calculateFollowAttemptTime = 3;

    public float MinimumTargetVelocity => minimumTargetVelocity;
    public float AccelerationSpeedMultiplier => accelerationSpeedMultiplier;
    public float SlowingMultiplier => slowingMultiplier;
    public float MinDistanceToChase => minDistanceToChase;
    public float MaxDistanceToFollow => maxDistanceToFollow;
    public float CalculateFollowAttemptTime => calculateFollowAttemptTime;
    public float SideChaseDistance => sideChaseDistance;
    public float TargetOffset => targetOffset;

    public float DistanceToTarget { get; private set; }
    public Vector3 TargetPosition => exit ?? shootTargetProvider?.GetTarget() ?? Vector3.Zero;
    public Vector3 TargetForward => shootTargetProvider?.TargetForward ?? Vector3.UnitZ;
    public float TargetVelocityValue => shootTargetProvider?.TargetVelocity.Length() ?? 0;

    /// <summary>The car's number in the chase. It determines on which side of the player the car drives.</summary>
    public int ChaseIndex { get; set; }

    /// <summary>Whether the car may drive beside the player. It may if other cars take part in the chase.</summary>
    public bool CanSideChasing { get; set; }

    public SteeredAgent NavigationAgent { get; private set; } = null!;
    public Camera? MainCamera { get; private set; }

    /// <summary>The point towards which the car steers now.</summary>
    public Vector3 TargetWayPoint { get; set; }
    public Vector3 ForceDirection { get; internal set; }

    /// <summary>Whether <see cref="OutOfTargetRange"/> was already raised.</summary>
    public bool OutOfTargetRangeNotified { get; set; }

    /// <summary>Raised once when the car has lost the player, or is out of sight and has overturned or has no player to chase.</summary>
    public event Action<ChasingCarBehaviour> OutOfTargetRange = static _ => { };

    public void Initialize(IAIShotTargetProvider shootTargetProvider, Camera? camera, int index)
    {
        this.shootTargetProvider = shootTargetProvider;
        MainCamera = camera;
        aiNpcCarBehaviour.Initialize(shootTargetProvider, camera);
        ChaseIndex = index;
    }

    public void SetPositionAndRotation(Vector3 position, Quaternion rotation)
    {
        Transform.Place(position, rotation);
        rb?.Place(position, rotation);
        NavigationAgent.NextPosition = position;
        NavigationAgent.Enabled = true;
    }

    // ---- driving ----

    /// <summary>1 accelerates, 0 lets the car coast.</summary>
    public int GasInput
    {
        get => gasInput;
        set
        {
            if (value == gasInput)
                return;
            gasInput = value;
            UpdateThrottle();
        }
    }

    /// <summary>Degrees; positive angles steer to the right.</summary>
    public float DesiredSteeringAngle
    {
        get => desiredSteeringAngle;
        set
        {
            desiredSteeringAngle = Math.Clamp(value, -maxSteeringAngle, maxSteeringAngle);
            input.Steering = desiredSteeringAngle / maxSteeringAngle;
        }
    }

    public void SetSpeedLimit(float speedLimit)
    {
        speedLimitMultiplier = speedLimit;
        UpdateThrottle();
    }

    void UpdateThrottle() => input.Throttle = speedLimitMultiplier * gasInput;

    // ---- life cycle ----

    protected override void Wake()
    {
        NavigationAgent = Get<SteeredAgent>()!;
        input = Get<IVehicleInput>()!;
        aiNpcCarBehaviour = Get<AiNpcCarBehaviour>()!;
        healthBehaviour = Get<HealthBehaviourBase>()!;
        aiNpcCarBehaviour.IsCombatState = true;
        healthBehaviour.OnDeath += Die;
        NavigationAgent.Enabled = false;
        DisableByDefault = false;
        base.Wake();
    }

    protected override void TurnedOn()
    {
        base.TurnedOn();
        input.SwitchEnabledState(true);
        spawnTime = movedTime = targetTime = Host.Time.Now;
        isBacking = false;
    }

    protected override void TurnedOff()
    {
        base.TurnedOff();
        NavigationAgent.Enabled = false;
        OutOfTargetRangeNotified = false;
        DistanceToTarget = 0;
    }

    protected override void EachFrame()
    {
        UpdateThrottle(); // the car may have reversed in the last frame
        if (shootTargetProvider is { HasTarget: true })
        {
            targetTime = Host.Time.Now;
            exit = null;
            Drive();
        }
        else if (Host.Time.Now - targetTime > TimeToLeave)
            Leave();
        else
            GasInput = 0; // otherwise the car would drive on as it did at last, for example in circles
        NavigationAgent.NextPosition = Transform.Position;
    }

    void Drive()
    {
        DistanceToTarget = Vector3.Distance(Transform.Position, TargetPosition);
        if (!TryFindNavigationMesh())
        {
            // It slid off the road, so it backs up onto it, and then some way on. Otherwise it would slide off again at once.
            input.Throttle = -1;
            StartBacking();
            return;
        }
        if (exit is null && Host.Time.Now - spawnTime > TimeToArrive && (DistanceToTarget > maxDistanceToTarget || HasOverturnedUnseen()))
            GiveUp();
        base.EachFrame();
        BackAwayIfStuck();
    }

    /// <summary>
    /// Drives to places out of the player's sight until the car itself is out of sight. If it stayed, it would block the street.
    /// </summary>
    void Leave()
    {
        if (!IsSeen(BodyMargin))
        {
            GiveUp();
            return;
        }
        var hasArrived = DistanceToTarget < maxDistanceToFollow;
        if ((exit is null || hasArrived) && ChaserCarSpawnHelper.GetSpawnPosition(Transform.Position, out var place, out _))
            exit = place;
        if (exit is not null)
            Drive();
    }

    void GiveUp()
    {
        if (OutOfTargetRangeNotified)
            return;
        OutOfTargetRangeNotified = true;
        OutOfTargetRange(this);
    }

    bool HasOverturnedUnseen() => Transform.Up.Y < OverturnedLimit && !IsSeen();

    bool IsSeen(float margin = 0) => MainCamera.Exists() && MainCamera.InViewOfCamera(Transform.Position, margin);

    /// <summary>
    /// The car reverses with the wheel turned the other way until it faces the direction in which it has to go. If something stands behind
    /// it, too, it goes forwards again.
    /// </summary>
    void BackAwayIfStuck()
    {
        var now = Host.Time.Now;
        if (gasInput == 0 || rb is null || rb.Velocity.Length() > StuckSpeed)
            movedTime = now;
        else if (now - movedTime > StuckTime)
        {
            movedTime = now;
            if (isBacking)
                isBacking = false;
            else
                StartBacking();
        }
        var mustTurn = MathF.Abs(desiredSteeringAngle) == maxSteeringAngle;
        isBacking &= gasInput != 0 && (mustTurn || now < backingEnd);
        if (!isBacking)
            return;
        input.Throttle = -1;
        input.Steering = -desiredSteeringAngle / maxSteeringAngle;
    }

    void StartBacking()
    {
        isBacking = true;
        backingEnd = Host.Time.Now + BackingTime;
    }

    /// <summary>
    /// Returns whether the agent is on the navigation mesh. An agent that lost the mesh is disabled and enabled again, because only then
    /// does it look for the mesh.
    /// </summary>
    bool TryFindNavigationMesh()
    {
        if (NavigationAgent.IsOnMesh)
            return true;
        NavigationAgent.Enabled = false;
        NavigationAgent.Enabled = true;
        return NavigationAgent.IsOnMesh;
    }

    void Die(HealthBehaviourBase health)
    {
        Enabled = false;
        NavigationAgent.Enabled = false;
        input.SwitchEnabledState(false);
    }
}
