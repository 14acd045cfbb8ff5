namespace Streethaul.Sim.Vehicles;

/// <summary>On every car, whoever drives it. The car hash holds the entities that carry it.</summary>
public struct CarTag;

/// <summary>On whatever traffic can drive into.</summary>
public struct ObstacleTag;

/// <summary>Enabled while somebody drives the car. Traffic tracks, steers and moves only such cars.</summary>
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

/// <summary>The entity that shows the car's body.</summary>
public struct CarRelatedHullComponent
{
    public Entity HullEntity;
}

/// <summary>How far the front wheels of this car turn, where it isn't the common angle.</summary>
public struct CustomSteeringData
{
    /// <summary>Radians.</summary>
    public float MaxSteeringAngle;

    public CustomSteeringData(float degrees) => MaxSteeringAngle = float.DegreesToRadians(degrees);
}
