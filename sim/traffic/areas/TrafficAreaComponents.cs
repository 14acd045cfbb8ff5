namespace Streethaul.Sim.Traffic;

/// <summary>
/// An area with a queue, such as a car park. A limited number of cars may queue to get in, and
/// cars that park inside may have to leave in the order in which they arrived.
/// </summary>
public struct TrafficAreaComponent
{
    /// <summary>While this many cars queue, the entry is closed.</summary>
    public int MaxEntryQueueCount;

    /// <summary>After this many cars have left while others waited to get in, a waiting car enters first. 0 or less for never.</summary>
    public int MaxSkipOrderCount;

    /// <summary>Cars inside that are driving; 0 while <see cref="TrafficAreaCarObserverEnabledTag"/> is disabled.</summary>
    public int ActiveCurrentCarCount;

    /// <summary>Cars inside that have a driver; 0 while <see cref="TrafficAreaCarObserverEnabledTag"/> is disabled.</summary>
    public int ExitCarCount;
    public bool Locked;
    public int SkippedOrderCount;

    public readonly bool SkipOrderSupported => MaxSkipOrderCount > 0;

    /// <summary>Whether so many cars have left while others waited that a waiting car enters next.</summary>
    public readonly bool IsEntryNext => SkipOrderSupported && SkippedOrderCount >= MaxSkipOrderCount;
}

public struct TrafficAreaTag;

/// <summary>Cars that park in the area leave one at a time: of those with a driver, the one that arrived first.</summary>
public struct TrafficAreaHasExitParkingOrderTag;

/// <summary>Enabled while a car waits to get in.</summary>
public struct TrafficAreaProcessingEnterQueueTag;

/// <summary>
/// Enabled while a car is inside. In areas without <see cref="TrafficAreaHasExitParkingOrderTag"/>, it then stays enabled.
/// </summary>
public struct TrafficAreaProcessingExitQueueTag;

/// <summary>Enabled when the queue has changed, so that the entry may have to be closed or opened.</summary>
public struct TrafficAreaUpdateLockStateTag;

/// <summary>Enabled while the cars inside are counted every frame.</summary>
public struct TrafficAreaCarObserverEnabledTag;

/// <summary>A car that queues to get in. The first one enters first.</summary>
public record struct TrafficAreaEnterCarQueueElement(Entity TrafficEntity);

/// <summary>A car inside. The cars are in the order of their arrival.</summary>
public record struct TrafficAreaExitCarQueueElement(Entity TrafficEntity);

/// <summary>A lane on which cars drive into the area.</summary>
public record struct TrafficAreaEnterNodeElement(Entity NodeEntity);

/// <summary>A lane on which cars wait to be let in.</summary>
public record struct TrafficAreaQueueNodeElement(Entity NodeEntity);
