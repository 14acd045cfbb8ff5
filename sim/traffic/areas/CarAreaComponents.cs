namespace Streethaul.Sim.Traffic;

/// <summary>On a car in an area such as a car park, or in the queue before it: from the area's first node to its exit.</summary>
public struct TrafficAreaAlignedTag;

/// <summary>
/// The area in whose queues the car may stand. This component outlives the car, so that a removed car is taken out of the queues.
/// </summary>
public struct TrafficAreaLinked : IOutlivesEntity
{
    public Entity AreaEntity;

    /// <summary>
    /// Whether the car drove out again because it found no parking place. Such a car doesn't count for
    /// <see cref="TrafficAreaComponent.MaxSkipOrderCount"/>. Otherwise waiting cars would be let in so often that parked cars could never
    /// leave.
    /// </summary>
    public bool HasOnlyPassed;
}

/// <summary>The car has to stay in its parking place until it is its turn to leave.</summary>
public struct TrafficWaitForExitTag;

/// <summary>It is the car's turn to leave.</summary>
public struct TrafficMovingToExitTag;

/// <summary>The car waits before the area until it is let in.</summary>
public struct TrafficWaitForEnterAreaTag;
