namespace Streethaul.Sim.Roads;

/// <summary>What is allowed at each type of traffic node. Bit t of each value stands for node type t.</summary>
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

    /// <summary>Nodes at which a car reserves a place.</summary>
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

/// <summary>How close a car has to be to block a node.</summary>
public sealed record TrafficRoadOverlapConfig
{
    public TrafficNodeCalculateOverlapSystem.CalculateMethod CalculateMethod { get; init; } =
        TrafficNodeCalculateOverlapSystem.CalculateMethod.HighAccuracy;

    /// <summary>Size of the blocked area as a multiple of the car's size.</summary>
    public float SizeMultiplier { get; init; } = 1.15f;
}

public struct TrafficRoadOverlapConfigReference
{
    public TrafficRoadOverlapConfig Config;
}

/// <summary>Size of the authored road network. Written by baking.</summary>
public struct RoadStatConfig
{
    public int TrafficNodeTotal;
    public int PedestrianNodeTotal;

    /// <summary>The number of traffic nodes with paths from one section to another.</summary>
    public int TrafficNodeStreamingTotal;

    /// <summary>The number of those at which such a path starts.</summary>
    public int TrafficNodeDynamicStreaming;

    /// <summary>The number of those at which such a path ends.</summary>
    public int TrafficNodePassiveConnection;
}
