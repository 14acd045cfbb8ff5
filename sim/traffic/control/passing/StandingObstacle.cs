namespace Streethaul.Sim.Traffic;

/// <summary>A vehicle or person that stands in the lane of a car.</summary>
/// <param name="Front">The end of the vehicle that the car passes last.</param>
/// <param name="DistanceToEnd">Metres from the vehicle to the end of the car's path.</param>
readonly record struct StandingObstacle(Entity Who, Vector3 Position, Vector3 Front, float DistanceToEnd)
{
    public bool IsPerson { get; init; }

    /// <summary>Whether this is a vehicle that has come so close to the car that the two nearly touch.</summary>
    public bool Touches { get; init; }

    /// <summary>Whether the car has to back up first. It stops closer than it can turn only to those who aren't on its path.</summary>
    public bool IsClose => IsPerson || Touches;
}
