using Streethaul.Sim.Traffic;

namespace Streethaul.Sim.Roads;

/// <summary>Completes the lanes of baked traffic nodes: sets their lights, and what is allowed at this type of node.</summary>
sealed class BakedLanes(EntityManager entities)
{
    readonly RoadScene scene = new(entities);
    readonly TrafficRoadConfig config = entities.HasSingleton<TrafficRoadConfigReference>()
        ? entities.Singleton<TrafficRoadConfigReference>().Config
        : new();
    readonly float parkingDistance =
        entities.HasSingleton<TrafficParkingConfigReference>()
            ? entities.Singleton<TrafficParkingConfigReference>().Config.DefaultAchieveDistance
            : 0;

    /// <summary>The number of lanes.</summary>
    public int Count { get; private set; }

    /// <summary>External lanes that only lead to the merged node at the same position, but aren't replaced by its lanes.</summary>
    public HashSet<Entity> LanesToMerged { get; } = [];

    /// <summary>
    /// True if the lanes of the merged node replace this node's external ones. That is possible only if streaming always loads both nodes
    /// together.
    /// </summary>
    public bool IsMergedAway(Entity node, in TrafficNodeScopeBakingData scope)
    {
        if (!scope.HasMerge || scope.LeftLaneEntities.Length == 0)
            return false;
        return !scene.IsStreamed || SectionOf(node) is not { } section || section == SectionOf(scope.MergeScopeEntity);
    }

    int? SectionOf(Entity node) =>
        entities.TryRead(node, out TrafficNodeCrossroadRef reference)
        && entities.TryRead(entities.GetEntity(reference.CurrentRelatedCrossroad), out CrossroadBakingData crossroad)
            ? crossroad.SectionIndex
            : null;

    public void Finish(Entity node)
    {
        var scope = entities.Read<TrafficNodeScopeBakingData>(node);
        var crossroad = entities.Read<TrafficNodeCrossroadRef>(node);
        foreach (var lane in scope.RightLaneEntities)
            Finish(scope, lane, crossroad);
        foreach (var lane in scope.LeftLaneEntities)
            if (scope.TempNode)
                entities.Add<DestroyNodeEditorTag>(lane.Entity);
            else
                Finish(scope, lane, crossroad);
    }

    void Finish(in TrafficNodeScopeBakingData scope, TrafficNodeTempData lane, TrafficNodeCrossroadRef crossroad)
    {
        Count++;
        entities.Write<TrafficNodeCrossroadRef>(lane.Entity) = crossroad;
        FindLight(scope, lane.Entity);
        ref var settings = ref entities.Write<TrafficNodeSettingsComponent>(lane.Entity);
        if (settings.TrafficNodeType != TrafficNodeType.Default)
            ApplyType(ref settings, ref entities.Write<TrafficNodeCapacityComponent>(lane.Entity));
        if (!lane.Temp)
            return;
        // Cars aren't spawned here, as the lane's only path leads to the merged node at the same position.
        settings.IsAvailableForSpawn = false;
        LanesToMerged.Add(lane.Entity);
    }

    void FindLight(in TrafficNodeScopeBakingData scope, Entity lane)
    {
        ref var node = ref entities.Write<TrafficNodeComponent>(lane);
        if (node.LightEntity == Entity.Null)
            return;
        node.LightEntity = entities.GetEntity(node.LightEntity);
        if (entities.TryRead(node.LightEntity, out LightHandlerComponent light))
            node.CrossRoadIndex = light.CrossRoadIndex;
        else
            BakingReport.Warn(
                $"TrafficNodeConversionSystem. TrafficNode {ObjectUtils.InstanceIdText} {scope.TrafficNodeInstanceId} TrafficNodeEntity {lane} "
                + $"linked TrafficLightHandler lightEntity {node.LightEntity} doesn't have LightHandlerComponent component. "
                + "Make sure that TrafficLightHandler is enabled & assigned to TrafficLightCrossroad");
    }

    void ApplyType(ref TrafficNodeSettingsComponent settings, ref TrafficNodeCapacityComponent capacity)
    {
        var type = settings.TrafficNodeTypeFlag;
        settings.AllowedRouteRandomizeSpawning &= (type & config.IsAvailableForRouteRandomizeSpawningFlags) != 0;
        settings.IsAvailableForSpawn = (type & config.IsAvailableForSpawnFlags) != 0;
        settings.IsAvailableForSpawnTarget = (type & config.IsAvailableForSpawnTargetFlags) != 0;
        capacity.Capacity = (type & config.LinkedNodeFlags) != 0 ? 1 : -1;
        if (settings is { TrafficNodeType: TrafficNodeType.Parking, CustomAchieveDistance: 0 })
            settings.CustomAchieveDistance = parkingDistance;
    }
}
