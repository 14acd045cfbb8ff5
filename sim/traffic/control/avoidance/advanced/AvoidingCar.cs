using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>One car of a chunk, with all components that driving round an obstacle reads and writes.</summary>
readonly ref struct AvoidingCar(Chunk chunk, int i)
{
    public readonly Chunk Chunk = chunk;
    public readonly int Index = i;
    public readonly Entity Entity = chunk.Entities[i];
    public readonly LocalTransform Transform = chunk.Read<LocalTransform>()[i];
    public readonly BoundsComponent Bounds = chunk.Read<BoundsComponent>()[i];
    public readonly ref TrafficAvoidanceComponent Avoidance = ref chunk.Write<TrafficAvoidanceComponent>()[i];
    public readonly ref TrafficObstacleComponent Obstacle = ref chunk.Write<TrafficObstacleComponent>()[i];
    public readonly ref TrafficPathComponent Path = ref chunk.Write<TrafficPathComponent>()[i];
    public readonly ref TrafficRaycastObstacleComponent Ray = ref chunk.Write<TrafficRaycastObstacleComponent>()[i];
    public readonly ref TrafficDestinationComponent Destination = ref chunk.Write<TrafficDestinationComponent>()[i];

    /// <summary>Whether the car is inside an area such as a car park, where cars have little room.</summary>
    public bool IsInArea => Chunk.Has<TrafficAreaAlignedTag>();
    public bool ChangesLane => Chunk.Has<TrafficChangingLaneEventTag>() && Chunk.Enabled<TrafficChangingLaneEventTag>()[Index];

    /// <summary>The last place to which the car was sent, or default if there is none.</summary>
    public TrafficCustomDestinationComponent LastMove =>
        Chunk.Has<TrafficCustomDestinationComponent>() ? Chunk.Read<TrafficCustomDestinationComponent>()[Index] : default;

    /// <summary>Whether the car has reached the place to which it was sent, or has given up.</summary>
    public bool HasPassed => (IsAvoiding || Avoidance.State != AvoidanceState.Default) && LastMove.Passed;

    public bool IsAvoiding
    {
        get => Chunk.Enabled<TrafficAvoidanceTag>()[Index];
        set
        {
            var tags = Chunk.Enabled<TrafficAvoidanceTag>();
            tags[Index] = value;
        }
    }

    /// <summary>Makes other cars look out for this one, since it leaves its lane.</summary>
    public void StartManoeuvre()
    {
        IsAvoiding = true;
        var seen = Chunk.Enabled<TrafficCustomRaycastTargetTag>();
        seen[Index] = true;
    }
}
