using System.Collections;

namespace Streethaul.Driving;

/// <summary>
/// Turns the driver's input into torques and angles of the truck's four wheels, shifts between reverse, neutral and drive,
/// and reports the speed to its listeners.
/// </summary>
public sealed class PalloweCarController : SceneComponent
{
    /// <param name="speed">Km/h, negative when rolling backwards.</param>
    /// <param name="period">The number of seconds to which this speed applies.</param>
    public delegate void OnTruckSpeedChanged(float speed, float period);

    const float PeriodicalSeconds = 3, FastSeconds = 0.5f, ConstantSeconds = 0.1f;

    /// <summary>
    /// The period in seconds that <see cref="constantEvent"/> reports. It is half of the real one. The speedometers, which are the only
    /// listeners, ignore it.
    /// </summary>
    const float ConstantPeriod = 0.05f;

    public TruckSpeedEvent periodicalEvent { get; private set; } = null!;
    public TruckSpeedEvent fastEvent { get; private set; } = null!;
    public TruckSpeedEvent constantEvent { get; private set; } = null!;
    public PalloweLightController? palloweLightController;
    public PalloweSoundController? palloweSoundController;
    public PalloweWheelFrictionController? palloweWheelFrictionController;
    public Body? vehicleRB;

    public SuspensionWheel frontLeftWheelCollider = null!,
        frontRightWheelCollider = null!,
        rearLeftWheelCollider = null!,
        rearRightWheelCollider = null!;

    /// <summary>In the order front left, front right, rear left, rear right.</summary>
    public SuspensionWheel[] wheels = [];
    public Transform? frontLeftWheelMesh, frontRightWheelMesh, rearLeftWheelMesh, rearRightWheelMesh;

    // ---- in the cab ----

    public Transform? steeringWheel, speedArm;

    /// <summary>Shows the speed in km/h, without a unit.</summary>
    public WorldText? currentSpeedLabel_Dashboard;
    public Slider? accelerationSlider;
    public SceneObject? breakLightDash;

    /// <summary>Degrees by which the steering wheel is turned at full lock.</summary>
    public float maxSteeringWheelRotation = 180;

    /// <summary>Km/h, never negative, and without the small jumps of the real speed.</summary>
    public float smoothedSpeed;

    // ---- settings ----

    public bool isStarted = true;

    public float maxForwardSpeed = 130, maxReverseSpeed = 30; // km/h

    /// <summary>Newton metres for each driven wheel at a standstill, with the pedal fully pressed.</summary>
    public float horsePower = 5000;
    public float brakePower = 15000, handbrakeForce = 20000; // newton metres for each braked wheel
    public float maxSteerAngle = 45, steeringSpeed = 4;

    /// <summary>Rotations per minute below which a wheel counts as standing.</summary>
    public float stopThreshold = 5;

    /// <summary>Speed in m/s that the truck loses per second while neither a pedal nor the handbrake is used.</summary>
    public float decelerationSpeed = 2;
    public float changeGearDelay = 0.5f;
    public DriveTypes driveType = DriveTypes.RWD;

    // ---- current state ----

    public AutomaticGears currentGear = AutomaticGears.Drive;

    /// <summary>Direction in which the gear lever is moved next; true is up.</summary>
    public bool gearDirection = true;
    public bool stationary = true;

    /// <summary>Km/h along the truck, negative backwards.</summary>
    public float currentSpeed;
    public float currentAccelerationValue, currentBrakeValue, currentHandbrakeValue;
    public float currentSteerAngle, targetSteerAngle;
    public float FrontLeftWheelRPM, FrontRightWheelRPM, RearLeftWheelRPM, RearRightWheelRPM;
    public Routine? SwitchGearRoutine;
    public float speedFactor;

    readonly Drivetrain drivetrain;
    readonly TruckDashboard dashboard;

    public PalloweCarController()
    {
        drivetrain = new Drivetrain(this);
        dashboard = new TruckDashboard(this);
    }

    /// <summary>With simple controls there are two pedals, and the truck shifts between forwards and backwards by itself.</summary>
    public bool UseSimpleControlls { get; set; }
    public float CurrentSpeed => currentSpeed;
    public float BrakeInput => currentBrakeValue;

    public static event OnTruckSpeedChanged? periodicalTruckSpeedEvent
    {
        add => TruckSpeedEvents.Current.Periodical += value;
        remove => TruckSpeedEvents.Current.Periodical -= value;
    }

    public static event OnTruckSpeedChanged? fastTruckSpeedEvent
    {
        add => TruckSpeedEvents.Current.Fast += value;
        remove => TruckSpeedEvents.Current.Fast -= value;
    }

    public static event OnTruckSpeedChanged? constantTruckSpeedEvent
    {
        add => TruckSpeedEvents.Current.Constant += value;
        remove => TruckSpeedEvents.Current.Constant -= value;
    }

    protected override void Wake()
    {
        var listeners = TruckSpeedEvents.Of(Host);
        periodicalEvent = new TruckSpeedEvent(
            PeriodicalSeconds,
            () => currentSpeed,
            speed => listeners.Periodical?.Invoke(speed, PeriodicalSeconds));
        fastEvent = new TruckSpeedEvent(FastSeconds, () => currentSpeed, speed => listeners.Fast?.Invoke(speed, FastSeconds));
        constantEvent = new TruckSpeedEvent(
            ConstantSeconds,
            () => currentSpeed,
            speed => listeners.Constant?.Invoke(speed, ConstantPeriod));
        wheels = [frontLeftWheelCollider, frontRightWheelCollider, rearLeftWheelCollider, rearRightWheelCollider];
        frontLeftWheelCollider.SetSubsteps(thresholdSpeed: 5, below: 12, above: 15);
        ReportMissing();
        if (isStarted)
            StartEngine("Car is started.");
    }

    void ReportMissing()
    {
        if (palloweLightController is null)
            Log.Warning("PalloweLightController reference is missing. Ignore or attach one if you want to have light controls.");
        if (palloweSoundController is null)
            Log.Warning("PalloweSoundController reference is missing. Ignore or attach one if you want to have engine sounds.");
        if (palloweWheelFrictionController is null)
            Log.Warning("PalloweWheelFrictionController reference is missing. Ignore or attach one if you want to have friction controls.");
        if (vehicleRB is null)
            Log.Error("VehicleRB reference is missing for PalloweCarController!");
    }

    // ---- the driver's input ----

    public void OnStartCar()
    {
        isStarted = !isStarted;
        if (isStarted)
        {
            StartEngine("Car started.");
            return;
        }
        Log.Info("Car turned off");
        palloweLightController?.AllLightsOff();
        palloweSoundController?.TurnOffEngineSound();
        drivetrain.ClearMotor();
    }

    void StartEngine(string message)
    {
        Log.Info(message);
        palloweLightController?.MiscLightsOn();
        palloweSoundController?.TurnOnEngineSound();
    }

    public void OnAccelerate(float value)
    {
        CancelGearSwitch();
        if (UseSimpleControlls && currentGear != AutomaticGears.Drive && stationary && value > 0)
        {
            currentGear = AutomaticGears.Drive;
            currentBrakeValue = 0;
            currentAccelerationValue = value;
        }
        else if (UseSimpleControlls && currentGear == AutomaticGears.Reverse)
        {
            currentAccelerationValue = 0;
            currentBrakeValue = value;
        }
        else
            currentAccelerationValue = value;
    }

    public void OnBrake(float value)
    {
        CancelGearSwitch();
        if (UseSimpleControlls && currentGear == AutomaticGears.Reverse)
        {
            currentAccelerationValue = value;
        }
        else if (UseSimpleControlls && stationary && value > 0)
        {
            currentGear = AutomaticGears.Reverse;
            currentAccelerationValue = 0;
            currentBrakeValue = 0;
        }
        else
        {
            currentBrakeValue = value;
            if (isStarted)
                palloweLightController?.SetLight(palloweLightController.brakeLights, value > 0);
        }
    }

    void CancelGearSwitch()
    {
        // A pedal that was held to change direction already counts as throttle for the next gear. If that stayed, the truck would drive
        // off.
        if (SwitchGearRoutine is not null && currentGear == AutomaticGears.Neutral)
            currentAccelerationValue = 0;
        StopRoutine(SwitchGearRoutine);
        SwitchGearRoutine = null;
    }

    public void OnHandbrake(float value)
    {
        currentHandbrakeValue = value;
        if (!isStarted)
            return;
        if (value > 0)
            palloweWheelFrictionController?.StartDrifting(value);
        else
            palloweWheelFrictionController?.StopDrifting();
        palloweLightController?.SetLight(palloweLightController.handbrakeLight, value > 0);
    }

    /// <summary>-1 is fully left.</summary>
    public void OnSteer(float turnValue) => targetSteerAngle = turnValue * maxSteerAngle;

    public void OnUpShift()
    {
        if (currentGear == AutomaticGears.Reverse && isStarted)
            palloweLightController?.ReverseLightsOff();
        if (currentGear < AutomaticGears.Drive)
            currentGear++;
    }

    public void OnDownShift()
    {
        if (currentGear == AutomaticGears.Neutral && isStarted)
            palloweLightController?.ReverseLightsOn();
        if (currentGear > AutomaticGears.Reverse)
            currentGear--;
    }

    internal void SwitchDirectionLater() => SwitchGearRoutine = StartRoutine(SwitchDirection(to: (AutomaticGears)(-(int)currentGear)));

    IEnumerator SwitchDirection(AutomaticGears to)
    {
        yield return new WaitSeconds(changeGearDelay);
        currentGear = to;
        SwitchGearRoutine = null;
    }

    // ---- driving ----

    /// <summary>The order matters: <see cref="Drivetrain.Handbrake"/> also applies the brake pedal to the rear wheels.</summary>
    protected override void FixedStep()
    {
        var seconds = Host.Time.FixedDelta;
        drivetrain.Accelerate();
        drivetrain.Brake();
        drivetrain.Handbrake();
        drivetrain.Steer(seconds);
        drivetrain.SlowDown(seconds);
        dashboard.TurnSteeringWheel();
        stationary = drivetrain.IsStationary;
        if (vehicleRB is not null)
            currentSpeed = drivetrain.SpeedKmh;
        drivetrain.ReadRpm();
        dashboard.Show(seconds);
        if (UseSimpleControlls && isStarted)
            UpdateLampsAfterShift();
    }

    /// <summary>With simple controls the gear changes without any input that would switch the lamps.</summary>
    void UpdateLampsAfterShift()
    {
        palloweLightController?.SetLight(palloweLightController.brakeLights, currentBrakeValue > 0);
        palloweLightController?.SetLight(palloweLightController.reverseLights, currentGear == AutomaticGears.Reverse);
    }

    protected override void EachFrame()
    {
        drivetrain.PlaceWheelMeshes();
        var seconds = isStarted && !stationary ? Host.Time.Delta : 0;
        periodicalEvent.Advance(seconds);
        fastEvent.Advance(seconds);
        constantEvent.Advance(seconds);
    }

    public bool InAir()
    {
        foreach (var wheel in wheels)
            if (wheel.IsGrounded)
                return false;
        return true;
    }

    /// <summary>Reports the speed each time the truck has driven for longer than a period.</summary>
    public sealed class TruckSpeedEvent(float period, Func<float> currentSpeedQuery, Action<float>? OnTruckSpeedEvent)
    {
        public float period = period, t;

        internal void Advance(float seconds)
        {
            t += seconds;
            if (t <= period)
                return;
            t = 0;
            OnTruckSpeedEvent?.Invoke(currentSpeedQuery());
        }
    }
}
