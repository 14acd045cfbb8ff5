namespace Streethaul.Sim.Traffic;

/// <summary>All obstacles of a chunk's cars: cars on the road graph, pedestrians, and what a cast has hit.</summary>
readonly ref struct Obstacles(Chunk chunk)
{
    readonly ReadOnlySpan<TrafficObstacleComponent> cars = chunk.Read<TrafficObstacleComponent>();
    readonly ReadOnlySpan<TrafficNpcObstacleComponent> people = chunk.Read<TrafficNpcObstacleComponent>();
    readonly ReadOnlySpan<TrafficRaycastObstacleComponent> casts = chunk.Read<TrafficRaycastObstacleComponent>();

    internal bool Block(int car, bool includeIgnoredTarget) =>
        cars[car].HasObstacle
        || !people.IsEmpty && people[car].HasObstacle
        || !casts.IsEmpty && casts[car].HasObstacle && (includeIgnoredTarget || !casts[car].IgnoreTarget);
}
