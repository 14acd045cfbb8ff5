namespace Streethaul.Sim.Traffic;

/// <summary>
/// How one traffic car drives. Accelerations in metres per second squared, angles in radians. Written when its template is created.
/// </summary>
public struct TrafficSettingsComponent
{
    /// <summary>Metres per second.</summary>
    public float MaxSpeed;

    public float Acceleration;
    public float BackwardAcceleration;
    public float BrakePower;

    public float MaxSteerAngle;
    public float MaxSteerDirectionAngle;

    /// <summary>In degrees, like the parking settings. Set by navigation while the car approaches a parking place, else 0.</summary>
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
