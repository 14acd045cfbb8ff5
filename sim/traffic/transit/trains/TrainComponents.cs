namespace Streethaul.Sim.Traffic;

// A train is a vehicle with others behind it, its wagons. Each is a vehicle of its own and follows its own path.

/// <summary>On the first vehicle of a train.</summary>
public struct TrainParentTag;

/// <summary>On every vehicle of a train.</summary>
public struct TrainComponent
{
    public bool IsParent;

    /// <summary>The vehicle ahead, none for the first.</summary>
    public Entity NextEntity;
}

/// <summary>On the first vehicle.</summary>
public struct TrainDataComponent
{
    /// <summary>Metres between the bodies of two vehicles.</summary>
    public float WagonOffset;
}

/// <summary>On a wagon: it follows and decides nothing.</summary>
public struct TrafficWagonComponent
{
    /// <summary>The first vehicle of its train.</summary>
    public Entity OwnerEntity;
}

/// <summary>In the buffer of the first vehicle: its wagons from front to back.</summary>
public struct TrafficWagonElement
{
    public Entity Entity;
}

/// <summary>Which wagons a train gets when it appears.</summary>
public struct TrainParentWagonModelData
{
    public int ModelHash;

    /// <summary>The least number, and the first that is too many.</summary>
    public Vector2 MaxCount;
}

/// <summary>Enabled until the train has got its wagons.</summary>
public struct TrainParentRuntimeInitTag;

/// <summary>Enabled until the wagons stand behind the train.</summary>
public struct TrainWagonInitTag;

/// <summary>As <see cref="TrainWagonInitTag"/>, for wagons that are scene objects.</summary>
public struct TrainWagonSceneInitTag;

/// <summary>A wagon that was made from a scene object and isn't led by the one ahead.</summary>
public struct CustomTrainTag;

/// <summary>In the registry's buffer: a wagon that trains may get.</summary>
public struct WagonTemplateElement
{
    public int ModelHash;
    public Entity Template;
}

static class Trains
{
    static readonly DynamicBuffer<TrafficWagonElement> none = new();

    /// <summary>Empty for whatever isn't a train.</summary>
    internal static DynamicBuffer<TrafficWagonElement> WagonsOf(EntityManager entities, Entity vehicle) =>
        entities.TryRead(vehicle, out DynamicBuffer<TrafficWagonElement>? wagons) && wagons is not null ? wagons : none;
}
