using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Turns an authored pedestrian node into the entity to which people walk, with links to its neighbours.</summary>
public sealed class PedestrianNodeBaker : Baker<PedestrianNodeAuthoring>
{
    protected override void Bake(PedestrianNodeAuthoring authored)
    {
        if (authored.Get<PedestrianNode>() is not { } node || !node.Object.IsActiveInHierarchy) return;
        Entity entity = this.CreateAdditionalEntityWithBakerRef(node.Object, addTransform: true);
        AddComponent(entity, new EntityIDBakingData { Value = node.UniqueID });
        AddOwners(node, entity);
        AddTypeComponents(node, entity);
        AddCapacity(node, entity);
        AddComponent(entity, PedestrianNodeLinks.SettingsOf(node, sumWeight: new PedestrianNodeLinks(Baking, node, entity).Add()));
        AddComponent<NodeAvailableTag>(entity);
        if (node.CanSpawnInView) AddComponent<NodeCanSpawnInVisionTag>(entity);
        if (node.TryToGetMergeNode() is { } merged) AddComponent(entity, new PedestrianNodeMergeBakingData { MergeEntity = EntityOf(merged) });
    }

    void AddOwners(PedestrianNode node, Entity entity)
    {
        TrafficLightHandler? light = node.RelatedTrafficLightHandler is { TrafficLightCrossroad.HasLights: true } handler && handler.Object.IsActive ? handler : null;
        TrafficNode? road = node.ConnectedTrafficNode.Exists() ? node.ConnectedTrafficNode : null;
        AddComponent(entity, new PedestrianNodeBakingData
        {
            PedestrianNodeInstanceId = node.InstanceId,
            LightEntity = EntityOf(light),
            TrafficNodeScopeEntity = EntityOf(road),
            CrossroadEntity = light is null && road is null ? EntityOf(node.Object.GetInParents<TrafficLightCrossroad>()) : Entity.Null,
            Position = node.Transform.Position,
        });
        AddComponent(entity, new NodeLightSettingsComponent { HasCrosswalk = road is { HasCrosswalk: true }, CrosswalkIndex = -1 });
        if (road is null && node.PedestrianNodeType is PedestrianNodeType.CarParking or PedestrianNodeType.TrafficPublicStopStation)
            BakingReport.Warn($"Node '{node.Object.Name}' {BakingReport.IdOf(node)} Type '{node.PedestrianNodeType}' doesn't have linked traffic node");
    }

    void AddTypeComponents(PedestrianNode node, Entity entity)
    {
        switch (node.PedestrianNodeType)
        {
            case PedestrianNodeType.Sit:
                AddBench(node, node.Get<PedestrianNodeSeatSettings>(), entity);
                break;
            case PedestrianNodeType.TalkArea:
                AddTalkArea(node.CurrentPedestrianNodeAreaSettings, entity);
                break;
            case PedestrianNodeType.TrafficPublicStopStation:
                AddBuffer<WaitQueueElement>(entity);
                AddComponent<WaitQueueComponent>(entity);
                Entities.AddDisabled<NodeProcessWaitQueueTag>(entity);
                Vector2 patience = node.Get<PedestrianNodeStopStationSettings>()?.IdleDuration
                    ?? new(PedestrianNodeStopStationSettings.MIN_IDLE_TIME, PedestrianNodeStopStationSettings.MAX_IDLE_TIME);
                AddComponent(entity, new NodeIdleComponent { MinIdleTime = patience.X, MaxIdleTime = patience.Y });
                break;
            case PedestrianNodeType.Idle:
                Vector2 duration = node.Get<PedestrianNodeIdleSettings>()?.IdleDuration
                    ?? new(PedestrianNodeIdleSettings.MIN_IDLE_TIME, PedestrianNodeIdleSettings.MAX_IDLE_TIME);
                AddComponent(entity, new NodeIdleComponent { MinIdleTime = duration.X, MaxIdleTime = duration.Y });
                break;
            case PedestrianNodeType.Trigger or PedestrianNodeType.TriggerAndDestroy:
                AddComponent<TriggerNodeValidationTag>(entity);
                AddComponent(entity, new TriggerNodeComponent { DestroyEntity = node.PedestrianNodeType == PedestrianNodeType.TriggerAndDestroy });
                break;
        }
    }

    void AddBench(PedestrianNode node, PedestrianNodeSeatSettings? settings, Entity entity)
    {
        settings ??= new PedestrianNodeSeatSettings();
        AddComponent(entity, new NodeSeatSettingsComponent
        {
            InitialPosition = node.Transform.Position,
            InitialRotation = node.Transform.Rotation,
            SeatsCount = node.Capacity,
            BaseOffset = settings.BaseOffset,
            SeatOffset = settings.SeatOffset,
            EnterSeatOffset = settings.EnterSeatOffset,
            SeatHeight = settings.SeatHeight,
        });
        var seats = AddBuffer<BenchSeatElement>(entity);
        for (int i = 0; i < node.Capacity; i++) seats.Add(new BenchSeatElement());
    }

    void AddTalkArea(PedestrianNodeAreaSettings area, Entity entity)
    {
        AddComponent<CustomSpawnerTag>(entity);
        AddComponent<NodeTalkAreaTag>(entity);
        AddComponent(entity, new SpawnAreaComponent
        {
            AreaType = area.areaShapeType,
            AreaSize = area.areaSize,
            MinSpawnCount = area.minSpawnCount,
            MaxSpawnCount = area.maxSpawnCount,
        });
        AddComponent(entity, new TalkAreaSettingsComponent
        {
            UnlimitedTalkTime = area.unlimitedTalkTime,
            MinTalkTime = area.minTalkTime,
            MaxTalkTime = area.maxTalkTime,
        });
        Entities.AddDisabled<NodeAreaSpawnedTag>(entity);
        Entities.AddDisabled<NodeAreaSpawnRequestedTag>(entity);
    }

    void AddCapacity(PedestrianNode node, Entity entity)
    {
        int capacity = node.Capacity;
        bool onlyForSpawning = capacity >= 0 && node.PedestrianNodeType == PedestrianNodeType.Default;
        if (capacity >= 0) AddComponent<NodeHasCapacityOptionTag>(entity);
        if (onlyForSpawning) AddComponent<SpawnCapacityTag>(entity);
        AddComponent(entity, new NodeCapacityComponent
        {
            MaxAvailableCount = node.PedestrianNodeType == PedestrianNodeType.CarParking ? 1 : capacity,
            CurrentCount = capacity,
            IgnoreCapacityForDst = onlyForSpawning,
        });
    }

    Entity EntityOf(SceneComponent? component) => GetEntity(component, TransformUse.None);
}
