/*
 * Empties each entity's event buffer ahead of CrowdAnimationEventSystem, which then adds the new
 * frame's events, so that events don't pile up from frame to frame. The job runs in parallel and
 * leaves buffers that are already empty alone.
 */
namespace Streethaul.Sim.CrowdAnim;

/// <summary>Clears the animation events of the last frame.</summary>
[CreatedOnRequest]
[RunsIn<SimulationGroup>]
[RunsBefore<CrowdAnimationEventSystem>]
public sealed class AnimationEventCleanupSystem : EntitySystem, IChunkJob
{
    Query updateQuery = null!;

    protected override void OnCreate()
    {
        updateQuery = Entities.Query().Present<DynamicBuffer<AnimationEventBufferElement>>();
        RunsOnlyWith(updateQuery);
    }

    protected override void OnUpdate() => updateQuery.RunParallel(this);

    public void Execute(Chunk chunk)
    {
        var events = chunk.Read<DynamicBuffer<AnimationEventBufferElement>>();
        foreach (var i in chunk)
            if (events[i].Length > 0)
                events[i].Clear();
    }
}
