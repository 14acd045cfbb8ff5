/*
 * Turns queued requests into single pedestrians. PedestrianSpawnService reaches the queue through
 * the Singleton component and adds to it, and each update empties it, choosing a template for each
 * request and leaving the rest to ParkingSpawnHelper.
 */
using System.Collections.Concurrent;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Spawns single pedestrians at nodes, on request.</summary>
[CreatedOnRequest]
[RunsIn<StructuralSystemGroup>]
public sealed class PedestrianSpawnQueueSystem : BeginSimulationSystemBase
{
    /// <param name="SkinIndex">-1 for any.</param>
    public readonly record struct EventData(Entity NodeEntity, int SkinIndex);

    /// <summary>Receives requests from any thread.</summary>
    public struct Singleton
    {
        public ConcurrentQueue<EventData> eventQueue;

        public readonly void AddSpawnEvent(Entity nodeEntity, int skinIndex) => eventQueue.Enqueue(new EventData(nodeEntity, skinIndex));
    }

    readonly ConcurrentQueue<EventData> eventQueue = new();

    protected override void OnCreate()
    {
        base.OnCreate();
        // Copies of the component refer to this same queue, so requests added through any copy
        // arrive here.
        Entities.Add(Entities.Create(), new Singleton { eventQueue = eventQueue });
    }

    protected override void OnUpdate()
    {
        while (eventQueue.TryDequeue(out var request))
            Spawn(request);
    }

    void Spawn(EventData request)
    {
        if (!Entities.Has<NodeSettingsComponent>(request.NodeEntity))
            return; // the node was removed together with its road
        var templates = Entities.Singleton<DynamicBuffer<PedestrianEntityTemplateContainer>>();
        // Requests for the same node in one update get the same seed.
        var seed = VantrelMathematicsExtension.GetSeed((float)World.Time.ElapsedTime, request.NodeEntity.Index, 0);
        var skinIndex = request.SkinIndex;
        // The random choice overwrites skinIndex with the one that belongs to the template, so
        // that both match when passed on.
        var template = skinIndex == -1
            ? templates.GetRandomTemplate(XorShift.FromIndex(seed), out skinIndex)
            : templates.GetTemplate(skinIndex).TemplateEntity;
        // The request has already left the queue, so it is dropped and not tried again.
        if (template == Entity.Null)
            return;
        ParkingSpawnHelper.Spawn(
            Entities,
            GetCommandBuffer(),
            new(seed, template, skinIndex, request.NodeEntity),
            Entities.Singleton<PedestrianSettingsReference>().Config);
    }
}
