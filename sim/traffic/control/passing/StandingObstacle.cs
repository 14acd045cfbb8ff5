namespace Streethaul.Sim.Traffic;

/// <summary>A vehicle or person that stands in the lane of a car.</summary>
/// <param name="Front">The end of the vehicle that the car passes last.</param>
/// <param name="DistanceToEnd">Metres from the vehicle to the end of the car's path.</param>
readonly record struct StandingObstacle(Entity Who, Vector3 Position, Vector3 Front, float DistanceToEnd)
{
    /// <summary>Metres per second below which a vehicle counts as standing.</summary>
    internal const float Stands = 0.3f;

    public bool IsPerson { get; init; }

    /// <summary>Whether this is a vehicle that has come so close to the car that the two nearly touch.</summary>
    public bool Touches { get; init; }
}
