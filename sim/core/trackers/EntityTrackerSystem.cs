/*
 * Runs a parallel job over the chunks of active trackers. Follow copies the target's pose to a
 * tracker, or returns false when there is nothing to follow. Execute then enables the tracker's
 * PooledEventTag, which also drops it from the query.
 */
using Streethaul.Sim.Culling;

namespace Streethaul.Sim;

/// <summary>Moves every tracker to the entity that it follows. A tracker whose entity is destroyed is removed.</summary>
[RunsIn<LateSimulationGroup>]
public sealed class EntityTrackerSystem : EntitySystem, IChunkJob
{
    Query trackers = null!;

    protected override void OnCreate()
    {
        trackers = Entities.Query().All<EntityTrackerComponent, LocalTransform>().Off<PooledEventTag>();
        RunsOnlyWith(trackers);
    }

    protected override void OnUpdate() => trackers.RunParallel(this);

    public void Execute(Chunk chunk)
    {
        var links = chunk.Read<EntityTrackerComponent>();
        var transforms = chunk.Write<LocalTransform>();
        var pooled = chunk.Enabled<PooledEventTag>();
        foreach (var i in chunk)
            if (!Follow(links[i], ref transforms[i]))
                pooled[i] = true;
    }

    bool Follow(in EntityTrackerComponent link, ref LocalTransform tracker)
    {
        if (!Entities.TryRead(link.LinkedEntity, out LocalToWorld target))
            return false;
        if (link.TrackOnlyInView && !Entities.IsEnabled<InViewOfCameraTag>(link.LinkedEntity))
            return false;
        // Rotation comes first because the offset is turned by it. With a target turned 90 degrees
        // about Y, an offset of (0, 0, 2) puts the tracker 2 metres along world X.
        tracker.Rotation = target.Rotation;
        tracker.Position = target.Position;
        if (link.HasOffset)
            tracker.Position += Vector3.Transform(link.Offset, tracker.Rotation);
        return true;
    }
}
