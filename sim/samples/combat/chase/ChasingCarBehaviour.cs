using Streethaul.Sim.StateMachines;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Samples;

/// <summary>Drives a car that hunts the player. Its states say where to; this knows where he is and works throttle and wheel.</summary>
public sealed class ChasingCarBehaviour : StateMachine
{
    /// <summary>Seconds in which a new car may be too far away.</summary>
    const float TimeToArrive = 3;

    // A car that has stood at a wall for so many seconds, slower than so many m/s, backs away for so many.
    const float StuckTime = 1.5f, StuckSpeed = 0.5f, BackingTime = 1.5f;

    /// <summary>How high a car's upward axis still points that stands on its wheels.</summary>
    const float OverturnedUp = 0.3f;

    IAIShotTargetProvider? shootTargetProvider;
    IVehicleInput input = null!;
    AiNpcCarBehaviour aiNpcCarBehaviour = null!;
    HealthBehaviourBase healthBehaviour = null!;
    float speedLimitMultiplier = 1;
    int gasInput;
    float desiredSteeringAngle;
    double spawnTime, movedTime, backingEnd;

    public Body? rb;

    /// <summary>Degrees at which the wheel is turned all the way.</summary>
    public float maxSteeringAngle = 40;

    /// <summary>M/s below which the target counts as standing.</summary>
    public float minimumTargetVelocity = 1;

    /// <summary>Metres beyond which the car has lost him.</summary>
    public float maxDistanceToTarget = 35;

    // Shares of the throttle while the car follows, and while nobody sees it catch up.
    public float slowingMultiplier = 0.4f;
    public float accelerationSpeedMultiplier = 1.5f;

    /// <summary>Metres that a car at his side stays behind him.</summary>
    public float sideChaseDistance = 4;

    // Metres: farther away it hunts, nearer it may follow.
    public float minDistanceToChase = 6;
    public float maxDistanceToFollow = 10;

    /// <summary>Metres from him to where the car drives.</summary>
    public float targetOffset = 4;

    /// <summary>Seconds until it tries again to get to his side.</summary>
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
    public Vector3 TargetPosition => shootTargetProvider?.GetTarget() ?? Vector3.Zero;
    public Vector3 TargetForward => shootTargetProvider?.TargetForward ?? Vector3.UnitZ;
    public float TargetVelocityValue => shootTargetProvider?.TargetVelocity.Length() ?? 0;

    /// <summary>Its number among the hunters. Says on which side of him it drives.</summary>
    public int ChaseIndex { get; set; }

    /// <summary>There are others, so it may drive beside him.</summary>
    public bool CanSideChasing { get; set; }

    public SteeredAgent NavigationAgent { get; private set; } = null!;
    public Camera? MainCamera { get; private set; }

    /// <summary>Where it steers now.</summary>
    public Vector3 TargetWayPoint { get; set; }
    public Vector3 ForceDirection { get; internal set; }

    /// <summary>It has said that it lost him.</summary>
    public bool OutOfTargetRangeNotified { get; set; }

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

    /// <summary>1 drives, 0 lets it roll.</summary>
    public int GasInput
    {
        get => gasInput;
        set
        {
            if (gasInput == value)
                return;
            gasInput = value;
            UpdateThrottle();
        }
    }

    /// <summary>Degrees to the right.</summary>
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

    // ---- running ----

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
        spawnTime = movedTime = Host.Time.Now;
        backingEnd = 0;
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
        if (shootTargetProvider is { HasTarget: true })
        {
            DistanceToTarget = Vector3.Distance(Transform.Position, TargetPosition);
            if (!FindMesh())
                return;
            if (!OutOfTargetRangeNotified
                && Host.Time.Now - spawnTime > TimeToArrive
                && (DistanceToTarget > maxDistanceToTarget || HasOverturnedUnseen()))
            {
                OutOfTargetRangeNotified = true;
                OutOfTargetRange(this);
            }
            base.EachFrame();
            BackAwayIfStuck();
        }
        NavigationAgent.NextPosition = Transform.Position;
    }

    bool HasOverturnedUnseen() => Transform.Up.Y < OverturnedUp && !(MainCamera.Exists() && MainCamera.InViewOfCamera(Transform.Position));

    /// <summary>With the wheel turned the other way, so that it then faces where it wants to go.</summary>
    void BackAwayIfStuck()
    {
        double now = Host.Time.Now;
        if (gasInput == 0 || rb is null || rb.Velocity.Length() > StuckSpeed)
            movedTime = now;
        else if (now - movedTime > StuckTime)
        {
            movedTime = now;
            backingEnd = now + BackingTime;
        }
        if (gasInput == 0 || now > backingEnd)
            return;
        input.Throttle = -1;
        input.Steering = -desiredSteeringAngle / maxSteeringAngle;
    }

    /// <summary>An agent that is switched on again looks for the mesh anew.</summary>
    bool FindMesh()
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
