namespace Streethaul.Sim.Traffic;

/// <summary>
/// An area with a queue, such as a car park: so many cars may queue to get in, and
/// those that park inside may have to leave in the order in which they came.
/// </summary>
public struct TrafficAreaComponent
{
    /// <summary>From this many queuing cars on the way in is closed.</summary>
    public int MaxEntryQueueCount;

    /// <summary>After so many cars have left while others waited to get in, those who wait go first. 0 or less is no such rule.</summary>
    public int MaxSkipOrderCount;

    /// <summary>Cars inside that drive. 0 while nobody observes the area.</summary>
    public int ActiveCurrentCarCount;

    /// <summary>Cars inside that have a driver. 0 while nobody observes the area.</summary>
    public int ExitCarCount;
    public bool Locked;
    public int SkippedOrderCount;

    public readonly bool SkipOrderSupported => MaxSkipOrderCount > 0;

    /// <summary>Enough cars have left while others waited to get in.</summary>
    public readonly bool IsEntryNext => SkipOrderSupported && SkippedOrderCount >= MaxSkipOrderCount;
}

public struct TrafficAreaTag;

/// <summary>Cars that park in the area leave in the order in which they came.</summary>
public struct TrafficAreaHasExitParkingOrderTag;

/// <summary>Somebody wants to get in.</summary>
public struct TrafficAreaProcessingEnterQueueTag;

/// <summary>Somebody is inside.</summary>
public struct TrafficAreaProcessingExitQueueTag;

/// <summary>The queue has changed, so the way in may have to be closed or opened.</summary>
public struct TrafficAreaUpdateLockStateTag;

/// <summary>The cars inside are counted every frame.</summary>
public struct TrafficAreaCarObserverEnabledTag;

/// <summary>A car that queues to get in, the first one first.</summary>
public record struct TrafficAreaEnterCarQueueElement(Entity TrafficEntity);

/// <summary>A car inside, in the order of arrival.</summary>
public record struct TrafficAreaExitCarQueueElement(Entity TrafficEntity);

/// <summary>A lane on which cars come in.</summary>
public record struct TrafficAreaEnterNodeElement(Entity NodeEntity);

/// <summary>A lane on which cars wait to be let in.</summary>
public record struct TrafficAreaQueueNodeElement(Entity NodeEntity);
