/*
 * Gives each crossroad of an added segment a number, and each traffic light handler of a lit
 * crossroad an entity. Add records the entity by handler and the handlers by segment, so that
 * Remove can destroy just that segment's entities. Find reads the first map and returns
 * Entity.Null for a handler without an entry.
 */
using Streethaul.Sim.Roads;
using Streethaul.Sim.Roads.Runtime;

namespace Streethaul.Sim.Samples.Demos;

/// <summary>Numbers the crossroads of placed segments, and keeps their lights.</summary>
sealed class SegmentLights(EntityManager entities)
{
    readonly Dictionary<TrafficLightHandler, Entity> lightEntities = [];
    readonly Dictionary<RuntimeSegment, List<TrafficLightHandler>> handlers = [];
    /// <summary>
    /// Only counts up, as Remove returns no numbers: after a first segment with crossroads 0 and 1,
    /// the next starts at 2, even if the first is gone.
    /// </summary>
    int crossroadIndex;

    public void Add(RuntimeSegment segment)
    {
        // Throws if the segment is already added. CreateLight appends to this list, so it must
        // exist first.
        handlers.Add(segment, []);
        foreach (var (crossroad, data) in segment.crossroadData)
        {
            crossroad.CrossroadIndex = crossroadIndex++;
            if (crossroad.Exists() && crossroad.HasLights)
                CreateLight(segment, crossroad, data.Lights);
        }
    }

    public void Remove(RuntimeSegment segment)
    {
        // A segment that was never added, or is already removed, is ignored.
        if (!handlers.Remove(segment, out var gone))
            return;
        foreach (var handler in gone)
            if (lightEntities.Remove(handler, out Entity light))
                entities.Destroy(light);
        foreach (var post in segment.crossroadData.Values.SelectMany(data => data.Lights))
            if (post.Exists())
                post.RemoveFrames();
    }

    /// <summary>Null for none.</summary>
    public Entity Find(TrafficLightHandler? handler) => handler.Exists() ? lightEntities.GetValueOrDefault(handler) : Entity.Null;

    /// <summary>A segment can be placed many times from one template, so each needs ids of its own.</summary>
    void CreateLight(RuntimeSegment segment, TrafficLightCrossroad crossroad, List<TrafficLightObjectAuthoring> posts)
    {
        // Must come before both loops, which copy the new UniqueId to the light entities and the
        // posts.
        crossroad.TryToGenerateID(force: true);
        foreach (var (index, handler) in crossroad.TrafficLightHandlers)
        {
            lightEntities.Add(
                handler,
                RuntimeRoadManagerBase.CreateLightEntity(
                    entities,
                    handler.LightStates ?? [],
                    crossroad.CrossroadIndex,
                    crossroad.UniqueId,
                    index));
            handlers[segment].Add(handler);
        }
        foreach (var post in posts)
        {
            if (!post.Exists() || post.TrafficLightObject is not { } lights)
                continue;
            lights.connectedId = crossroad.UniqueId;
            post.RegisterFrames();
        }
    }
}
