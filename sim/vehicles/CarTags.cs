namespace Streethaul.Sim.Vehicles;

/// <summary>
/// On every car, with or without a driver, and on some other obstacles. The car hash map contains the entities that have this tag.
/// </summary>
public struct CarTag;

/// <summary>Marks everything that traffic can collide with. No system of our own reads it.</summary>
public struct ObstacleTag;

/// <summary>Enabled while the car has a driver. Traffic tracks, steers and moves only such cars.</summary>
public struct HasDriverTag;

public struct CarTypeComponent
{
    public CarType CarType;
}

public enum CarType
{
    None = 0,
    Player = 1,
    Police = 2,
    Mafia = 3,
    Traffic = 4,
}

/// <summary>The entity that has the mesh of the car's body.</summary>
public struct CarRelatedHullComponent
{
    public Entity HullEntity;
}

/// <summary>The largest steering angle of this car's front wheels, where it differs from the common one.</summary>
public struct CustomSteeringData
{
    /// <summary>Radians.</summary>
    public float MaxSteeringAngle;

    public CustomSteeringData(float degrees) => MaxSteeringAngle = float.DegreesToRadians(degrees);
}
