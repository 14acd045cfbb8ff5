namespace Streethaul.Sim.Traffic;

/// <summary>On a car inside an area such as a car park, from its first node to the exit.</summary>
public struct TrafficAreaAlignedTag;

/// <summary>Tells of a car that has left the area, or is gone, in which queues to look for it.</summary>
public struct TrafficAreaLinked : IOutlivesEntity
{
    public Entity AreaEntity;

    /// <summary>
    /// The car found no place to park, and has left again. Those who wait to leave would never get their turn if that counted as one.
    /// </summary>
    public bool HasOnlyPassed;
}

/// <summary>The car may not leave its place before it is its turn.</summary>
public struct TrafficWaitForExitTag;

/// <summary>It is the car's turn to leave.</summary>
public struct TrafficMovingToExitTag;

/// <summary>The car stands before the area until it is let in.</summary>
public struct TrafficWaitForEnterAreaTag;
