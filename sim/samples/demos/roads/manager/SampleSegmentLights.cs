using Streethaul.Sim.Roads;
using Streethaul.Sim.Roads.Runtime;

namespace Streethaul.Sim.Samples.Demos;

/// <summary>Gives indexes to the junctions of placed road pieces, and creates and removes the entities of their lights.</summary>
sealed class SampleSegmentLights(EntityManager entities)
{
    readonly Dictionary<TrafficLightHandler, Entity> lightEntities = [];
    readonly Dictionary<RuntimeSegment, List<TrafficLightHandler>> handlers = [];
    int crossroadIndex;

    public void Add(RuntimeSegment segment)
    {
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
        if (!handlers.Remove(segment, out var removedHandlers))
            return;
        foreach (var handler in removedHandlers)
            if (lightEntities.Remove(handler, out var light))
                entities.Destroy(light);
        foreach (var post in segment.crossroadData.Values.SelectMany(data => data.Lights))
            if (post.Exists())
                post.RemoveFrames();
    }

    /// <summary>Returns Entity.Null if there is no light.</summary>
    public Entity Find(TrafficLightHandler? handler) => handler.Exists() ? lightEntities.GetValueOrDefault(handler) : Entity.Null;

    /// <summary>
    /// Road pieces are copied from templates, so every copy gets new ids. Otherwise its lights would follow those of another copy.
    /// </summary>
    void CreateLight(RuntimeSegment segment, TrafficLightCrossroad crossroad, List<TrafficLightObjectAuthoring> posts)
    {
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
