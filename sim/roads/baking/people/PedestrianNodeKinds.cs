/*
 * Turns the type of an authored pedestrian node into components on its baked entity.
 * AddTypeComponents picks the case: benches and talk areas have methods of their own, while stops
 * and idle nodes share the local AddIdleTime. Seat, stop and idle settings are optional on the
 * node, and defaults take their place where they are missing.
 */
using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Adds the components that pedestrians need at an authored node, depending on its type.</summary>
static class PedestrianNodeKinds
{
    public static void AddTypeComponents(this PedestrianNode node, EntityManager entities, Entity entity)
    {
        // Types without a case, such as Default, get nothing here.
        switch (node.PedestrianNodeType)
        {
            case PedestrianNodeType.Sit:
                AddBench(node, node.Get<PedestrianNodeSeatSettings>() ?? new(), entities, entity);
                break;
            case PedestrianNodeType.TalkArea:
                AddTalkArea(node.CurrentPedestrianNodeAreaSettings, entities, entity);
                break;
            case PedestrianNodeType.TrafficPublicStopStation:
                entities.Add<DynamicBuffer<WaitQueueElement>>(entity);
                entities.Add<WaitQueueComponent>(entity);
                // The tag is present from the start but switched off, while the queue itself is
                // ready.
                entities.AddDisabled<NodeProcessWaitQueueTag>(entity);
                // Without station settings the lookup gives null, and the range runs from the MIN
                // to the MAX constant.
                AddIdleTime(node.Get<PedestrianNodeStopStationSettings>()?.IdleDuration
                    ?? new(PedestrianNodeStopStationSettings.MIN_IDLE_TIME, PedestrianNodeStopStationSettings.MAX_IDLE_TIME));
                break;
            case PedestrianNodeType.Idle:
                AddIdleTime(node.Get<PedestrianNodeIdleSettings>()?.IdleDuration
                    ?? new(PedestrianNodeIdleSettings.MIN_IDLE_TIME, PedestrianNodeIdleSettings.MAX_IDLE_TIME));
                break;
        }

        // X is the shortest time and Y the longest, so a duration of (5, 12) gives MinIdleTime 5
        // and MaxIdleTime 12.
        void AddIdleTime(Vector2 duration) =>
            entities.Add(entity, new NodeIdleComponent { MinIdleTime = duration.X, MaxIdleTime = duration.Y });
    }

    static void AddBench(PedestrianNode node, PedestrianNodeSeatSettings settings, EntityManager entities, Entity entity)
    {
        entities.Add(entity, new NodeSeatSettingsComponent
        {
            InitialPosition = node.Transform.Position,
            InitialRotation = node.Transform.Rotation,
            SeatsCount = node.Capacity,
            BaseOffset = settings.BaseOffset,
            SeatOffset = settings.SeatOffset,
            EnterSeatOffset = settings.EnterSeatOffset,
            SeatHeight = settings.SeatHeight,
        });
        entities.Add<DynamicBuffer<BenchSeatElement>>(entity);
        // Adds one element per seat, from the same Capacity as SeatsCount, so that the two agree.
        // A capacity of 0 leaves the buffer empty.
        for (var i = 0; i < node.Capacity; i++)
            entities.Buffer<BenchSeatElement>(entity).Add(new BenchSeatElement());
    }

    static void AddTalkArea(PedestrianNodeAreaSettings area, EntityManager entities, Entity entity)
    {
        entities.Add<CustomSpawnerTag>(entity);
        entities.Add<NodeTalkAreaTag>(entity);
        entities.Add(entity, new SpawnAreaComponent
        {
            AreaType = area.areaShapeType,
            AreaSize = area.areaSize,
            MinSpawnCount = area.minSpawnCount,
            MaxSpawnCount = area.maxSpawnCount,
        });
        entities.Add(entity, new TalkAreaSettingsComponent
        {
            UnlimitedTalkTime = area.unlimitedTalkTime,
            MinTalkTime = area.minTalkTime,
            MaxTalkTime = area.maxTalkTime,
        });
        // Nothing has been spawned or requested during baking, so both tags start disabled.
        entities.AddDisabled<NodeAreaSpawnedTag>(entity);
        entities.AddDisabled<NodeAreaSpawnRequestedTag>(entity);
    }
}
