namespace Streethaul.Sim.Roads;

// Types of nodes that need more data have it in another component on the same object.

public sealed class PedestrianNodeIdleSettings : SceneComponent
{
    public const float MIN_IDLE_TIME = 5;
    public const float MAX_IDLE_TIME = 10;

    /// <summary>Shortest and longest duration in seconds.</summary>
    public Vector2 IdleDuration { get; set; } = new(MIN_IDLE_TIME, MAX_IDLE_TIME);
}

public sealed class PedestrianNodeStopStationSettings : SceneComponent
{
    public const float MIN_IDLE_TIME = 40;
    public const float MAX_IDLE_TIME = 60;

    /// <summary>Shortest and longest duration in seconds.</summary>
    public Vector2 IdleDuration { get; set; } = new(MIN_IDLE_TIME, MAX_IDLE_TIME);
}

public sealed class PedestrianNodeSeatSettings : SceneComponent
{
    /// <summary>If true, the seats are drawn.</summary>
    public bool ShowSeats { get; set; }

    /// <summary>Offset from the node to the middle of the bench.</summary>
    public Vector3 BaseOffset { get; set; }

    /// <summary>Distance between two seats, in metres.</summary>
    public float SeatOffset { get; set; } = 0.4f;

    /// <summary>How far in front of the seat pedestrians turn round to sit down, in metres.</summary>
    public float EnterSeatOffset { get; set; } = 0.4f;
    public float SeatHeight { get; set; } = 0.6f;
}

public static class PedestrianBenchPositionHelper
{
    /// <summary>Seats lie along the bench's x axis, spread evenly about its middle.</summary>
    public static Vector3 GetSeatPosition(
        int seatNumber,
        int seatsCount,
        float seatOffset,
        Vector3 initialPosition,
        Vector3 baseOffset,
        Quaternion initialRotation)
    {
        var along = (seatNumber - (seatsCount - 1) / 2f) * seatOffset;
        return initialPosition + Vector3.Transform(baseOffset + Vector3.UnitX * along, initialRotation);
    }
}

public static class PedestrianNodeTypeChange
{
    /// <summary>Adds the settings for the node's type to the object, and removes those of its previous type.</summary>
    public static void ChangeNodeType(this PedestrianNode node)
    {
        if (node.PedestrianNodeType == node.PreviousPedestrianNodeType)
            return;
        GetComponent(node)?.DestroyNow();
        node.PreviousPedestrianNodeType = node.PedestrianNodeType;
        AddComponent(node);
    }

    public static void ChangeNodeType(this PedestrianNode node, PedestrianNodeType newType)
    {
        node.PedestrianNodeType = newType;
        node.ChangeNodeType();
    }

    static SceneComponent? GetComponent(PedestrianNode node) => node.PreviousPedestrianNodeType switch
    {
        PedestrianNodeType.Sit => node.Get<PedestrianNodeSeatSettings>(),
        PedestrianNodeType.Idle => node.Get<PedestrianNodeIdleSettings>(),
        PedestrianNodeType.TrafficPublicStopStation => node.Get<PedestrianNodeStopStationSettings>(),
        _ => null,
    };

    static void AddComponent(PedestrianNode node)
    {
        switch (node.PedestrianNodeType)
        {
            case PedestrianNodeType.Sit:
                node.Object.GetOrAdd<PedestrianNodeSeatSettings>();
                break;
            case PedestrianNodeType.Idle:
                node.Object.GetOrAdd<PedestrianNodeIdleSettings>();
                break;
            case PedestrianNodeType.TrafficPublicStopStation:
                node.Object.GetOrAdd<PedestrianNodeStopStationSettings>();
                break;
        }
    }
}
