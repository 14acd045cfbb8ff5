/*
 * Builds lane and waypoint entities on one shared set of components, so that a query for that set
 * finds both kinds. CreateLane and CreateSubNode work out a transform and settings and pass them
 * to Create, which adds the components and writes the common start values. Only then do the two
 * methods add what is particular to their kind, such as light, id or trigger data. No state is
 * kept between calls.
 */
using Streethaul.Sim.Hybrid;

namespace Streethaul.Sim.Roads;

/// <summary>
/// Creates the entities to which cars drive: one for each lane of a traffic node, and one for each waypoint at which cars may be spawned.
/// </summary>
static class TrafficNodeEntities
{
    /// <summary>
    /// Create writes to several of these by reference right after adding them, so a type removed
    /// here must also lose its write there.
    /// </summary>
    static readonly ComponentType[] nodeTypes =
    [
        ComponentType.Of<TrafficNodeComponent>(),
        ComponentType.Of<TrafficNodeAvailableComponent>(),
        ComponentType.Of<TrafficNodeSettingsComponent>(),
        ComponentType.Of<TrafficNodeCapacityComponent>(),
        ComponentType.Of<TrafficNodeAvailableTag>(),
        ComponentType.Of<TrafficNodeCrossroadRef>(),
        ComponentType.Of<LocalTransform>(),
        ComponentType.Of<LocalToWorld>(),
        ComponentType.Of<Static>(),
        ComponentType.Of<DynamicBuffer<PathConnectionElement>>(),
    ];

    /// <param name="side">1 for an inner lane, -1 for an external one.</param>
    public static Entity CreateLane(SceneBaking baking, TrafficNode node, int lane, int side)
    {
        // Position and lane data are looked up by this flag, while rotation, light and settings
        // take the side itself, so both must describe the same side.
        var external = side == -1;
        var transform = LocalTransform.At(node.GetLanePosition(lane, external), node.GetNodeRotation(side));
        // No car should be spawned in the middle of a junction with lights.
        var entity = Create(baking, node.Object, transform, node.GetLaneSettings(lane, side) with
        { AllowedRouteRandomizeSpawning = external || node.TrafficLightCrossroad is not { HasLights: true } });
        var entities = baking.Entities;
        // Without a handler, or without a light for this side, LightEntity stays as Create left
        // it.
        if (node.TrafficLightHandler is { } light && node.HasLight(side))
            entities.Write<TrafficNodeComponent>(entity).LightEntity = baking.EntityOf(light.Object, TransformUse.None);
        // A lane without data gets no id component, so readers of the id must allow for its
        // absence.
        if (node.TryToGetLaneData(lane, external) is { } data)
            entities.Add(entity, new EntityIDBakingData { Value = data.UniqueID });
        if (node.TrafficNodeType is TrafficNodeType.Trigger or TrafficNodeType.TriggerAndDestroy)
        {
            entities.Add<TriggerNodeValidationTag>(entity);
            entities.Add(entity, new TriggerNodeComponent { DestroyEntity = node.TrafficNodeType == TrafficNodeType.TriggerAndDestroy });
        }
        return entity;
    }

    /// <summary>Allows cars to be spawned anywhere on the lane's paths.</summary>
    public static TrafficNodeSettingsComponent GetLaneSettings(this TrafficNode node, int lane, int side) => new()
    {
        TrafficNodeType = node.TrafficNodeType,
        LaneDirectionSide = side,
        LaneIndex = lane,
        ChanceToSpawn = node.ChanceToSpawn,
        Weight = node.Weight,
        CustomAchieveDistance = node.CustomAchieveDistance,
        HasCrosswalk = node.HasCrosswalk,
        AllowedRouteRandomizeSpawning = true,
        IsAvailableForSpawn = true,
        IsAvailableForSpawnTarget = true,
    };

    /// <summary>
    /// Takes only the chance to spawn from the node. The weight is fixed at 1, and node type,
    /// crosswalk and custom distance aren't carried over.
    /// </summary>
    public static Entity CreateSubNode(SceneBaking baking, TrafficNode node, PathNode waypoint, int lane, int side)
    {
        var transform = LocalTransform.At(waypoint.Transform.Position, waypoint.Transform.Rotation);
        var entity = Create(baking, waypoint.Object, transform, new TrafficNodeSettingsComponent
        {
            LaneDirectionSide = side,
            LaneIndex = lane,
            ChanceToSpawn = node.ChanceToSpawn,
            Weight = 1,
            AllowedRouteRandomizeSpawning = true,
            IsAvailableForSpawn = true,
            IsAvailableForSpawnTarget = true,
        });
        baking.Entities.Add(entity, new EntityIDBakingData { Value = waypoint.UniqueID });
        return entity;
    }

    /// <summary>
    /// The components must be added first, because each write below needs its component to be
    /// there.
    /// </summary>
    static Entity Create(SceneBaking baking, SceneObject source, LocalTransform transform, TrafficNodeSettingsComponent settings)
    {
        var entities = baking.Entities;
        var entity = baking.CreateAdditional(source);
        entities.Add(entity, nodeTypes);
        entities.Write<LocalTransform>(entity) = transform;
        // Derived from the same transform as the line above, so that position and matrix agree
        // from the start.
        entities.Write<LocalToWorld>(entity).Value = transform.ToMatrix();
        entities.Write<TrafficNodeSettingsComponent>(entity) = settings;
        entities.Write<TrafficNodeComponent>(entity).CrossRoadIndex = -1;
        entities.Write<TrafficNodeCapacityComponent>(entity).Capacity = -1;
        entities.Write<TrafficNodeAvailableComponent>(entity).IsAvailable = true;
        return entity;
    }
}
