namespace Streethaul.Sim.Roads;

/// <summary>What may happen at which kind of traffic node. Bit t of each set stands for the node type t.</summary>
public sealed record TrafficRoadConfig
{
    public int IsAvailableForRouteRandomizeSpawningFlags { get; init; } =
        Flags(TrafficNodeType.Default, TrafficNodeType.DestroyVehicle, TrafficNodeType.Idle);
    public int IsAvailableForSpawnFlags { get; init; } =
        Flags(
            TrafficNodeType.Default,
            TrafficNodeType.Parking,
            TrafficNodeType.DestroyVehicle,
            TrafficNodeType.Idle,
            TrafficNodeType.TrafficArea);
    public int IsAvailableForSpawnTargetFlags { get; init; } =
        Flags(TrafficNodeType.Default, TrafficNodeType.DestroyVehicle, TrafficNodeType.Idle, TrafficNodeType.TrafficArea);

    /// <summary>Nodes that hold a car: it takes one of their places.</summary>
    public int LinkedNodeFlags { get; init; } = Flags(TrafficNodeType.Parking, TrafficNodeType.TrafficPublicStop);

    public static int Flags(params IEnumerable<TrafficNodeType> types) =>
        types.Aggregate(0, static (flags, type) => flags | 1 << (int)type);

    public static List<TrafficNodeType> Types(int flags) =>
        [.. Enum.GetValues<TrafficNodeType>().Where(type => (flags & 1 << (int)type) != 0)];
}

public struct TrafficRoadConfigReference
{
    public TrafficRoadConfig Config;
}

/// <summary>How near a car has to be to block a node.</summary>
public sealed record TrafficRoadOverlapConfig
{
    public TrafficNodeCalculateOverlapSystem.CalculateMethod CalculateMethod { get; init; } =
        TrafficNodeCalculateOverlapSystem.CalculateMethod.HighAccuracy;

    /// <summary>Room round the car, as a part of its size.</summary>
    public float SizeMultiplier { get; init; } = 1.15f;
}

public struct TrafficRoadOverlapConfigReference
{
    public TrafficRoadOverlapConfig Config;
}

/// <summary>How large the authored network is. Filled by baking.</summary>
public struct RoadStatConfig
{
    public int TrafficNodeTotal;
    public int PedestrianNodeTotal;
    public int TrafficNodeStreamingTotal;
    public int TrafficNodeDynamicStreaming;
    public int TrafficNodePassiveConnection;
}
