/*
 * Brings the pedestrian nodes that survived merging into their final state. OnUpdate takes every
 * such node through RedirectLinks and gives it its culling components, then passes it to Finish
 * unless it is a sub node along a link. Finish works out the light and crosswalk settings from the
 * node's traffic scope, and LinkLane ties the node to one lane of that scope.
 */
using Streethaul.Sim.Culling;
using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Completes the pedestrian nodes: sets their lights and crosswalks, and links them with the lanes that belong to them.</summary>
[RunsIn<PostBakingSystemGroup>]
public sealed class PedestrianNodeConversionSystem : BakingSystem
{
    Query nodes = null!;

    protected override void OnCreate()
    {
        // Nodes replaced by merging are left out, but links can still lead to them, so
        // RedirectLinks reads their merge data.
        nodes = Entities.Query().All<PedestrianNodeBakingData>().None<DestroyNodeEditorTag>();
        RunsOnlyWith(nodes);
    }

    protected override void OnUpdate()
    {
        var cullStates = Entities.HasSingleton<CitySpawnConfigReference>()
            ? Entities.Singleton<CitySpawnConfigReference>().Config.PedestrianNodeStateList
            : default;
        var all = nodes.ToArray();
        foreach (var node in all)
        {
            RedirectLinks(node);
            Entities.Add(node, CullComponentsExtension.GetComponentSet(cullStates));
            // Sub nodes keep the crosswalk values that PedestrianNodeLinks gave them, and are not
            // linked with a lane here.
            if (!Entities.Has<PedestrianSubNodeBakingData>(node))
                Finish(node);
        }
        if (Entities.HasSingleton<RoadStatConfig>())
            Entities.Singleton<RoadStatConfig>().PedestrianNodeTotal = all.Length;
    }

    /// <summary>Corrects one-way links, which still refer to nodes that were replaced by merging.</summary>
    void RedirectLinks(Entity node)
    {
        foreach (ref var link in Entities.Buffer<NodeConnectionDataElement>(node))
            if (Entities.Has<DestroyNodeEditorTag>(link.ConnectedEntity))
                link.ConnectedEntity = Entities.GetEntity(Entities.Read<PedestrianNodeMergeBakingData>(link.ConnectedEntity).MergeEntity);
    }

    void Finish(Entity node)
    {
        var data = Entities.Read<PedestrianNodeBakingData>(node);
        var crossing = new NodeLightSettingsComponent
        {
            LightEntity = Entities.GetEntity(data.LightEntity),
            HasCrosswalk = true,
            CrosswalkIndex = -1
        };
        // The pattern takes the last lane. With no scope or an empty lane list, the values above
        // stay: a crosswalk with index -1.
        if (Entities.TryRead(data.TrafficNodeScopeEntity, out TrafficNodeScopeBakingData scope)
            && scope.GetCurrentLaneEntities(Entities) is [.., var lane])
        {
            LinkLane(node, lane.Entity);
            crossing.HasCrosswalk = Entities.Read<TrafficNodeSettingsComponent>(lane.Entity).HasCrosswalk;
            crossing.CrosswalkIndex = scope.CrossWalkIndex;
        }
        ref var settings = ref Entities.Write<NodeSettingsComponent>(node);
        if (settings.NodeType == PedestrianNodeType.CrosswalkNode)
        {
            // An index from the scope, for example 3, is kept together with the lane's own
            // HasCrosswalk. Only -1 becomes 0, and then HasCrosswalk is true even if the lane has
            // none.
            settings.NodeType = PedestrianNodeType.Default;
            // All nodes of this type get index 0, because a link between two nodes with the same index counts as a crosswalk.
            if (crossing.CrosswalkIndex == -1)
                crossing = crossing with { HasCrosswalk = true, CrosswalkIndex = 0 };
        }
        Entities.Write<NodeLightSettingsComponent>(node) = crossing;
    }

    void LinkLane(Entity node, Entity lane)
    {
        // This component holds a single node, so if several nodes share a lane, the last one
        // processed stays.
        Entities.Write<TrafficNodeCapacityComponent>(lane).PedestrianNodeEntity = node;
        Entities.Add<DynamicBuffer<ConnectedPedestrianNodeElement>>(lane);
        Entities.Buffer<ConnectedPedestrianNodeElement>(lane).Add(new ConnectedPedestrianNodeElement { PedestrianNodeEntity = node });
        Entities.Add(node, new NodeLinkedTrafficNodeComponent { LinkedEntity = lane });
    }
}
