namespace Streethaul.Sim.Traffic;

// A train is a vehicle that is followed by wagons. Each wagon is a vehicle of its own and follows its own path.

/// <summary>On the first vehicle of a train.</summary>
public struct TrainParentTag;

/// <summary>On every vehicle of a train.</summary>
public struct TrainComponent
{
    public bool IsParent;

    /// <summary>The vehicle ahead; Null for the first one.</summary>
    public Entity NextEntity;
}

/// <summary>On the first vehicle of a train.</summary>
public struct TrainDataComponent
{
    /// <summary>Metres between the bodies of two vehicles.</summary>
    public float WagonOffset;
}

/// <summary>On a wagon, which follows its train and makes no decisions.</summary>
public struct TrafficWagonComponent
{
    /// <summary>The first vehicle of its train.</summary>
    public Entity OwnerEntity;
}

/// <summary>One wagon of a train. The first vehicle has a buffer of them, from front to back.</summary>
public struct TrafficWagonElement
{
    public Entity Entity;
}

/// <summary>Which wagons a train gets when it is spawned.</summary>
public struct TrainParentWagonModelData
{
    public int ModelHash;

    /// <summary>The smallest number, and the largest plus one.</summary>
    public Vector2 MaxCount;
}

/// <summary>Enabled until the train has got its wagons.</summary>
public struct TrainParentRuntimeInitTag;

/// <summary>Enabled until the wagons have been placed behind the train.</summary>
public struct TrainWagonInitTag;

/// <summary>The same as <see cref="TrainWagonInitTag"/>, for wagons that are scene objects.</summary>
public struct TrainWagonSceneInitTag;

/// <summary>On wagons that were created from a scene object and don't adapt their speed to the vehicle ahead.</summary>
public struct CustomTrainTag;

/// <summary>A kind of wagon that trains can get when they are spawned.</summary>
public struct WagonTemplateElement
{
    public int ModelHash;
    public Entity Template;
}

static class Trains
{
    static readonly DynamicBuffer<TrafficWagonElement> none = new();

    /// <summary>Returns an empty buffer if the vehicle isn't a train.</summary>
    internal static DynamicBuffer<TrafficWagonElement> WagonsOf(EntityManager entities, Entity vehicle) =>
        entities.TryRead(vehicle, out DynamicBuffer<TrafficWagonElement>? wagons) && wagons is not null ? wagons : none;
}
