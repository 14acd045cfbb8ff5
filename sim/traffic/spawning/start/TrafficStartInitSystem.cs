/*
 * Takes traffic cars out of their initial state once their destination and path data are usable.
 * The query matches cars whose two node request tags are off, and its chunks are processed in
 * parallel, so Execute touches only the data of its own chunk.
 */
namespace Streethaul.Sim.Traffic;

/// <summary>
/// Disables <see cref="TrafficInitTag"/> on cars that were created without a target, as soon as they have a target and a waypoint.
/// </summary>
[CreatedOnRequest]
[RunsIn<PreEarlyJobGroup>]
public sealed class TrafficStartInitSystem : EntitySystem, IChunkJob
{
    Query updateQuery = null!;

    protected override void OnCreate() => RunsOnlyWith(updateQuery = Entities.Query().All<TrafficTag, TrafficInitTag>()
        .Off<TrafficSwitchTargetNodeRequestTag, TrafficNextTrafficNodeRequestTag>()
        .Present<TrafficPathComponent, TrafficDestinationComponent>().Present<LocalTransform>());

    protected override void OnUpdate() => updateQuery.RunParallel(this);

    public void Execute(Chunk chunk)
    {
        var paths = chunk.Read<TrafficPathComponent>();
        var destinations = chunk.Read<TrafficDestinationComponent>();
        var transforms = chunk.Read<LocalTransform>();
        var waiting = chunk.Enabled<TrafficInitTag>();
        foreach (var i in chunk)
            if (HasTarget(destinations[i]) && HasWaypoint(paths[i], transforms[i].Position))
                waiting[i] = false;
    }

    /// <summary>
    /// With nodes A, A and next B the second test succeeds; with A, A and no next node the car
    /// keeps waiting.
    /// </summary>
    static bool HasTarget(in TrafficDestinationComponent destination) =>
        destination.CurrentNode != destination.DestinationNode
        || destination.NextDestinationNode != Entity.Null && destination.DestinationNode != destination.NextDestinationNode;

    /// <summary>
    /// Position is compared in two dimensions, so a waypoint that differs from the car only in the
    /// dropped one doesn't count.
    /// </summary>
    static bool HasWaypoint(in TrafficPathComponent path, Vector3 position) =>
        path.DestinationWayPoint != path.PreviousDestination
        && path.DestinationWayPoint.To2DSpace() != position.To2DSpace()
        && path.DestinationWayPoint != Vector3.Zero;
}
