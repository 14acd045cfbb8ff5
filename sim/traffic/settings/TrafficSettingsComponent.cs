namespace Streethaul.Sim.Traffic;

/// <summary>How one traffic car drives. Written when its template is made.</summary>
public struct TrafficSettingsComponent
{
    /// <summary>Metres a second.</summary>
    public float MaxSpeed;

    // Metres a second, each second.
    public float Acceleration;
    public float BackwardAcceleration;
    public float BrakePower;

    // Radians.
    public float MaxSteerAngle;
    public float MaxSteerDirectionAngle;

    /// <summary>Set by navigation while the car approaches a parking place, else 0. In degrees, as the parking settings have it.</summary>
    public float CustomSteerDirectionAngle;

    public float SteeringDamping;

    /// <summary>Height of the car's origin above the road, in metres.</summary>
    public float OffsetY;
    public TrafficAdditionalSettings AdditionalSettings;
}

[Flags]
public enum TrafficAdditionalSettings : byte
{
    None = 0,
    HasRotationLerp = 1,
    HasRailRotationLerp = 2,
}
