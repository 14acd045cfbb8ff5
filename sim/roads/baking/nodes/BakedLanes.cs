using Streethaul.Sim.Traffic;

namespace Streethaul.Sim.Roads;

/// <summary>Completes the lanes of baked traffic nodes: their lights, and what may happen at nodes of their kind.</summary>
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

    /// <summary>How many lanes there are.</summary>
    public int Count { get; private set; }

    /// <summary>External lanes that lead only to the partner at the same place, but stay.</summary>
    public HashSet<Entity> Joints { get; } = [];

    /// <summary>
    /// Whether the lanes of the node's partner stand for its external ones. Only partners that always come and go together can do so.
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
        // Its only path is the step to the partner.
        settings.IsAvailableForSpawn = false;
        Joints.Add(lane.Entity);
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
        int type = settings.TrafficNodeTypeFlag;
        settings.AllowedRouteRandomizeSpawning &= (type & config.IsAvailableForRouteRandomizeSpawningFlags) != 0;
        settings.IsAvailableForSpawn = (type & config.IsAvailableForSpawnFlags) != 0;
        settings.IsAvailableForSpawnTarget = (type & config.IsAvailableForSpawnTargetFlags) != 0;
        capacity.Capacity = (type & config.LinkedNodeFlags) != 0 ? 1 : -1;
        if (settings is { TrafficNodeType: TrafficNodeType.Parking, CustomAchieveDistance: 0 })
            settings.CustomAchieveDistance = parkingDistance;
    }
}
