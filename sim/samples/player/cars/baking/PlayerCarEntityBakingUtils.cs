using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Npc;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Samples;

/// <summary>Adds the components that depend on the city's settings to the templates of the player's cars.</summary>
public static class PlayerCarEntityBakingUtils
{
    public static void Bake(
        Entity templateEntity,
        RaycastConfigReference raycastConfig,
        TrafficCommonSettingsConfigBlob common,
        TrafficSettingsConfigBlob driving,
        GeneralCoreSettingsData core,
        EntityManager entityManager,
        EntityCommandBuffer commandBuffer)
    {
        commandBuffer.Add<VehicleInputReader>(templateEntity);
        if (!driving.HasNavMeshObstacle && entityManager.Has<NavMeshObstacleData>(templateEntity))
        {
            commandBuffer.Remove<NavMeshObstacleData>(templateEntity);
            commandBuffer.Remove<NavMeshObstacleLoadTag>(templateEntity);
        }
        if (core.WorldSimulationType == WorldSimulationType.HybridScene)
            commandBuffer.Add<CopyTransformFromSceneObject>(templateEntity);
        else
            commandBuffer.Add<CopyTransformToSceneObject>(templateEntity);
        if (core.KelvoSimulation && common.DetectObstacleMode != DetectObstacleMode.CalculateOnly
            && entityManager.TryRead(templateEntity, out PhysicsCollider body))
            TrafficEntityBakingUtils.CheckForPhysicsLayer(
                entityManager,
                templateEntity,
                1u << body.Value.Layer,
                raycastConfig,
                "PlayerCarEntityBakingSystem",
                "player car");
    }

    internal static void BakeAll(EntityManager entities, Query templates)
    {
        var commands = new EntityCommandBuffer(entities);
        foreach (var template in templates.ToArray())
            Bake(
                template,
                entities.Singleton<RaycastConfigReference>(),
                entities.Singleton<TrafficCommonSettingsConfigBlobReference>().Reference,
                entities.Singleton<TrafficSettingsConfigBlobReference>().Reference,
                entities.Singleton<GeneralCoreSettingsDataReference>().Config,
                entities,
                commands);
        commands.Playback();
    }
}

/// <summary>
/// Completes the templates of the player's cars while their scene is baked. Depending on the settings, this is done later instead, when the
/// city has started.
/// </summary>
[RunsIn<PostBakingSystemGroup>]
public sealed class PlayerCarEntityBakingSystem : BakingSystem
{
    Query templates = null!;

    protected override void OnCreate()
    {
        RunsOnlyWith(templates = Entities.Query().All<PlayerCarEntityBakingTag>().WithTemplates());
        RunsOnlyWith<RaycastConfigReference>();
        RunsOnlyWith<TrafficCommonSettingsConfigBlobReference>();
    }

    protected override void OnUpdate()
    {
        if (Entities.Singleton<TrafficGeneralSettingsReference>().Config.EntityBakingType == EntityBakingType.EditorSubscene)
            PlayerCarEntityBakingUtils.BakeAll(Entities, templates);
    }
}

/// <summary>
/// Completes the templates of the player's cars once when the city has started, if the settings ask for it. Otherwise this was done while
/// their scene was baked.
/// </summary>
[RunsIn<InitializationSystemGroup>(OrderFirst = true)]
public sealed class PlayerCarEntityRuntimeBakingSystem : SimpleSystemBase
{
    Query templates = null!;

    protected override void OnCreate()
    {
        RunsOnlyWith(templates = Entities.Query().All<EntityTemplate, PlayerTag, CarTypeComponent>().WithTemplates());
        RunsOnlyWith<RaycastConfigReference>();
        RunsOnlyWith<TrafficCommonSettingsConfigBlobReference>();
    }

    protected override void OnUpdate()
    {
        if (Entities.Singleton<TrafficGeneralSettingsReference>().Config.EntityBakingType == EntityBakingType.Runtime)
            PlayerCarEntityBakingUtils.BakeAll(Entities, templates);
        Enabled = false;
    }
}
