/*
 * Turns each authored area into an entity of its own with its limits, empty buffers and state tags
 * that start switched off. The nodes are resolved to entities role by role and stored in a
 * temporary component, because their lanes are handled in a later step. While the nodes are
 * resolved, the parts field also collects the junction to which the area belongs.
 */
using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

/// <summary>The nodes of an area, kept until the lanes of these nodes have been baked.</summary>
[BakingOnly]
public struct TrafficAreaBakerTempBakingData
{
    /// <summary>The junction of the first node that has one. The area is loaded and unloaded with it.</summary>
    public Entity RelatedSegment;

    /// <summary>One for each node type, in the order of <see cref="TrafficAreaNodeType"/>.</summary>
    public TrafficAreaAuthoring.NodePlaceType[] PlaceNodeTypes;
    /// <summary>
    /// Each array matches the authored list index by index. A missing node leaves a default entity
    /// in its place.
    /// </summary>
    public Entity[] EnterNodes, QueueNodes, ExitNodes, DefaultNodes;
}

sealed class TrafficAreaBaker : Baker<TrafficAreaAuthoring>
{
    /// <summary>
    /// Shared between Bake and FindNodes, which sets RelatedSegment in it.
    /// </summary>
    TrafficAreaBakerTempBakingData parts;

    protected override void Bake(TrafficAreaAuthoring area)
    {
        var entity = CreateAdditionalEntity();
        AddComponent<TrafficAreaTag>(entity);
        AddComponent(
            entity,
            new TrafficAreaComponent { MaxEntryQueueCount = area.MaxQueueCount, MaxSkipOrderCount = area.MaxSkipEnterOrderCount });
        if (area.HasExitOrder)
            AddComponent<TrafficAreaHasExitParkingOrderTag>(entity);
        Entities.AddDisabled<TrafficAreaProcessingEnterQueueTag>(entity);
        Entities.AddDisabled<TrafficAreaProcessingExitQueueTag>(entity);
        Entities.AddDisabled<TrafficAreaUpdateLockStateTag>(entity);
        Entities.AddDisabled<TrafficAreaCarObserverEnabledTag>(entity);
        AddBuffer<TrafficAreaEnterCarQueueElement>(entity);
        AddBuffer<TrafficAreaExitCarQueueElement>(entity);
        AddBuffer<TrafficAreaEnterNodeElement>(entity);
        AddBuffer<TrafficAreaQueueNodeElement>(entity);

        // Starting afresh keeps the junction of a previous area out of this one. The places are
        // indexed by the order of the enum, not by its flags: Queue has the value 4 but index 2.
        parts = new() { PlaceNodeTypes = [.. Enum.GetValues<TrafficAreaNodeType>().Select(area.GetNodePlace)] };
        // The order of these calls decides which junction wins: enter nodes come first, then
        // queue, exit and default nodes.
        parts.EnterNodes = FindNodes(area, TrafficAreaNodeType.Enter, "enter");
        parts.QueueNodes = FindNodes(area, TrafficAreaNodeType.Queue, "queue");
        parts.ExitNodes = FindNodes(area, TrafficAreaNodeType.Exit, "exit");
        parts.DefaultNodes = FindNodes(area, TrafficAreaNodeType.Default, "default");
        // Comes last because parts is a struct: the component has to receive it with the node
        // arrays and the junction filled in.
        AddComponent(entity, parts);
    }

    Entity[] FindNodes(TrafficAreaAuthoring area, TrafficAreaNodeType type, string role)
    {
        var nodes = area.TryToGetNodes(type) ?? [];
        var entities = new Entity[nodes.Count];
        for (var i = 0; i < entities.Length; i++)
        {
            if (!nodes[i].Exists())
            {
                Log.Info($"Traffic Area {area.Object.Name}. Index {i} {role} node is null");
                continue;
            }
            // Once a junction is found, later nodes don't replace it. Until then, each existing
            // node is tried.
            if (parts.RelatedSegment == Entity.Null)
                parts.RelatedSegment = GetEntity(nodes[i]!.TrafficLightCrossroad, TransformUse.None);
            entities[i] = GetEntity(nodes[i], TransformUse.None);
        }
        return entities;
    }
}
