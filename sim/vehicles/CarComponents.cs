namespace Streethaul.Sim.Vehicles;

/// <summary>A vehicle's speed and its limits, in metres a second.</summary>
public struct SpeedComponent
{
    /// <summary>Metres a second below which a vehicle stands. It may still roll a little.</summary>
    public const float StandsBelow = 0.3f;

    /// <summary>
    /// Negative while the vehicle moves backwards, except for cars with a hull or simulated wheels: their direction can be seen only from
    /// their velocity.
    /// </summary>
    public float Value;

    /// <summary>The lane's limit. If it is 0, the speed limit system replaces it by the default limit.</summary>
    public float LaneLimit;

    /// <summary>The limit in force now; 0 or less for none. Written by the speed limit system.</summary>
    public float CurrentLimit;

    public readonly float ValueAbs => Math.Abs(Value);
    public readonly bool Stands => ValueAbs < StandsBelow;
    public readonly float SpeedKmh => Value * 3.6f;

    public static SpeedComponent SetSpeedLimitByKmh(float speedKmh) => new() { CurrentLimit = ToMeterPerSecond(speedKmh) };
    public static float ToMeterPerSecond(float speedKmh) => speedKmh / 3.6f;
}

/// <summary>The driver's input. Written by traffic or a player, read by the system or component that moves the vehicle.</summary>
public struct VehicleInputReader
{
    /// <summary>-1 to 1; below 0 brakes, then drives backwards.</summary>
    public float Throttle;

    /// <summary>-1 (left) to 1 (right).</summary>
    public float SteeringInput;
    public int HandbrakeInput;

    public readonly bool Handbrake => HandbrakeInput == 1;

    public static VehicleInputReader GetBrake() => new() { HandbrakeInput = 1 };
}

public struct CarCapacityComponent
{
    public int MaxCapacity;
    public int AvailableCapacity;

    public readonly int EnteredCount => MaxCapacity - AvailableCapacity;
}

public struct CarModelComponent
{
    /// <summary>The model's number in the vehicle registry.</summary>
    public int Value;

    /// <summary>The model's index in the spawner's table of templates.</summary>
    public int LocalIndex;
}

/// <summary>
/// What the car hash map stores about each car. PERF: what tells whether a car matters comes first, side by side. So the rest of most cars
/// needn't be fetched from the memory.
/// </summary>
public struct CarHashEntityComponent
{
    public Vector3 Position;

    /// <summary>The middle of the ground that the car covers. Its position is up to a quarter of a metre behind it.</summary>
    public Vector3 Middle;
    public Vector3 BoundsExtents;
    public Vector3 Velocity;
    public Quaternion Rotation;
    public Entity Entity;

    /// <summary>Metres between a trailer and the vehicle that tows it; 0 for others.</summary>
    public float Drawbar;
    public int CarModel;
    public int Health;
    public FactionType FactionType;

    public readonly Vector3 BoundsSize => BoundsExtents * 2;
}
