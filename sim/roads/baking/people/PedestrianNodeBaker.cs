/*
 * Puts the data of one pedestrian node on an additional entity, which the later pedestrian systems
 * query for. Bake creates the entity and adds id, type and trigger data itself, while AddOwners
 * finds the light, road or junction and AddCapacity translates the capacity. PedestrianNodeLinks
 * creates the links and returns the total weight that the settings need.
 */
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Turns an authored pedestrian node into the entity to which pedestrians walk, with links to its neighbours.</summary>
public sealed class PedestrianNodeBaker : Baker<PedestrianNodeAuthoring>
{
    protected override void Bake(PedestrianNodeAuthoring authored)
    {
        // An inactive node gets no entity at all.
        if (authored.Get<PedestrianNode>() is not { } node || !node.Object.IsActiveInHierarchy)
            return;
        var entity = this.CreateAdditionalEntityWithBakerRef(node.Object, addTransform: true);
        AddComponent(entity, new EntityIDBakingData { Value = node.UniqueID });
        AddOwners(node, entity);
        node.AddTypeComponents(Entities, entity);
        if (node.PedestrianNodeType is PedestrianNodeType.Trigger or PedestrianNodeType.TriggerAndDestroy)
        {
            AddComponent<TriggerNodeValidationTag>(entity);
            AddComponent(
                entity,
                new TriggerNodeComponent { DestroyEntity = node.PedestrianNodeType == PedestrianNodeType.TriggerAndDestroy });
        }
        AddCapacity(node, entity);
        // The links are added while the argument is evaluated, so their total weight is known
        // before the settings are made.
        AddComponent(entity, PedestrianNodeLinks.SettingsOf(node, sumWeight: new PedestrianNodeLinks(Baking, node, entity).Add()));
        AddComponent<NodeAvailableTag>(entity);
        if (node.CanSpawnInView)
            AddComponent<NodeCanSpawnInVisionTag>(entity);
        // This is the entity of the partner's component. PedestrianNodeConnectionConversionSystem
        // resolves it through GetEntity before use.
        if (node.TryToGetMergeNode() is { } merged)
            AddComponent(entity, new PedestrianNodeMergeBakingData { MergeEntity = EntityOf(merged) });
    }

    void AddOwners(PedestrianNode node, Entity entity)
    {
        // A handler that is inactive, or whose junction has no lights, counts as no light. The
        // node can then fall back to its junction below.
        var light = node.RelatedTrafficLightHandler is { TrafficLightCrossroad.HasLights: true } handler
            && handler.Object.IsActive
            ? handler
            : null;
        var road = node.ConnectedTrafficNode.Exists() ? node.ConnectedTrafficNode : null;
        AddComponent(entity, new PedestrianNodeBakingData
        {
            PedestrianNodeInstanceId = node.InstanceId,
            LightEntity = EntityOf(light),
            TrafficNodeScopeEntity = EntityOf(road),
            CrossroadEntity = light is null && road is null ? EntityOf(node.Object.GetInParents<TrafficLightCrossroad>()) : Entity.Null,
            Position = node.Transform.Position,
        });
        AddComponent(entity, new NodeLightSettingsComponent { HasCrosswalk = road is { HasCrosswalk: true }, CrosswalkIndex = -1 });
        // The pattern covers both types, so the warning needs a missing road in either case. The
        // node is baked all the same.
        if (road is null && node.PedestrianNodeType is PedestrianNodeType.CarParking or PedestrianNodeType.TrafficPublicStopStation)
            BakingReport.Warn(
                $"Node '{node.Object.Name}' InstanceId '{node.InstanceId}' Type '{node.PedestrianNodeType}' doesn't have linked traffic node");
    }

    void AddCapacity(PedestrianNode node, Entity entity)
    {
        var capacity = node.Capacity;
        // A negative capacity sets neither tag, while 0 counts as a capacity. A default node with
        // capacity 5 gets both tags, 5 for both counts, and ignores the capacity as a destination.
        var onlyForSpawning = capacity >= 0 && node.PedestrianNodeType == PedestrianNodeType.Default;
        if (capacity >= 0)
            AddComponent<NodeHasCapacityOptionTag>(entity);
        if (onlyForSpawning)
            AddComponent<SpawnCapacityTag>(entity);
        AddComponent(entity, new NodeCapacityComponent
        {
            MaxAvailableCount = node.PedestrianNodeType == PedestrianNodeType.CarParking ? 1 : capacity,
            CurrentCount = capacity,
            IgnoreCapacityForDst = onlyForSpawning,
        });
    }

    Entity EntityOf(SceneComponent? component) => GetEntity(component, TransformUse.None);
}
