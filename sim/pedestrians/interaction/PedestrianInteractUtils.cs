using Streethaul.Sim.CrowdAnim;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Npc;

namespace Streethaul.Sim.Pedestrians;

/// <summary>
/// Takes pedestrians out of the simulation, which then neither moves nor animates them, and puts them back.
/// The methods return false if nothing changed.
/// </summary>
public static class PedestrianInteractUtils
{
    /// <summary>The changes that have to be undone when the pedestrian returns to the simulation.</summary>
    [Flags]
    public enum ComponentFlags
    {
        None = 0,
        DisableUnloadSkinTag = 1,
        HybridSkinTemporaryEnabled = 2,
        CopyFromSceneObjectAdded = 4,
    }

    /// <summary>Marks a pedestrian who has been taken out of the simulation.</summary>
    public struct PedestrianInteractTempInfo
    {
        public ComponentFlags ComponentFlags;
    }

    static EntityManager Entities => DefaultWorldUtils.EntityManager;

    internal static bool IsTaken(Entity entity) => Entities.Has<PedestrianInteractTempInfo>(entity);

    public static bool RemoveFromSimulation(Entity entity) => AtOnce(entity, RemoveFromSimulation);
    public static bool RestoreToSimulation(Entity entity) => AtOnce(entity, RestoreToSimulation);

    public static void RemoveFromSimulation(IReadOnlyList<Entity> all) => AtOnce(all, RemoveFromSimulation);
    public static void RestoreToSimulation(IReadOnlyList<Entity> all) => AtOnce(all, RestoreToSimulation);

    public static bool RemoveFromSimulation(Entity entity, EntityCommandBuffer commands, EntityManager entities)
    {
        if (entities.Has<PedestrianInteractTempInfo>(entity)
            || !entities.Has<HasTargetTag>(entity)
            || Leader.Of(entities, entity) is FallLeader)
            return false;
        commands.HandOver(entity, GameLeader.Instance);
        commands.Run(entity, ShowStanding);
        commands.Add<CustomLocomotionTag>(entity);
        commands.Add<CustomAnimatorStateTag>(entity);
        commands.SetEnabled<CustomAnimatorStateTag>(entity, true);
        commands.SetEnabled<HasTargetTag>(entity, false);
        var flags = ComponentFlags.None;
        if (!entities.Has<DisableUnloadSkinTag>(entity))
        {
            commands.Add<DisableUnloadSkinTag>(entity);
            flags |= ComponentFlags.DisableUnloadSkinTag;
        }
        if (entities.Has<HybridGPUSkinTag>(entity)
            && entities.Has<PreventHybridSkinTagTag>(entity)
            && entities.IsEnabled<PreventHybridSkinTagTag>(entity))
        {
            commands.SetEnabled<PreventHybridSkinTagTag>(entity, false);
            flags |= ComponentFlags.HybridSkinTemporaryEnabled;
        }
        if (entities.Has<CopyTransformToSceneObject>(entity))
        {
            commands.SetEnabled<CopyTransformToSceneObject>(entity, false);
            if (!entities.Has<CopyTransformFromSceneObject>(entity))
            {
                commands.Add<CopyTransformFromSceneObject>(entity);
                flags |= ComponentFlags.CopyFromSceneObjectAdded;
            }
        }
        commands.Add(entity, new PedestrianInteractTempInfo { ComponentFlags = flags });
        return true;
    }

    /// <summary>Starts the idle animation, because the pedestrian would otherwise go on walking on the spot.</summary>
    static void ShowStanding(EntityManager entities, Entity entity)
    {
        if (!entities.TryGetSingleton(out AnimatorDataProviderSystem.Singleton? states))
            return;
        // Whoever gets a scene object from now on begins with this animation. The present one is remembered until it has been ended.
        // Otherwise a pedestrian who was taken from a bench would later walk in a sitting pose.
        if (entities.TryRead(entity, out AnimationStateComponent present))
            entities.Write<AnimationStateComponent>(entity) = new()
            {
                AnimationState = AnimationState.Idle,
                PreviousAnimationState = present.AnimationState,
            };
        if (entities.IsEnabled<GPUSkinTag>(entity))
        {
            if (states!.PlayGPUAnimation(ref entities.Write<SkinUpdateComponent>(entity), AnimationState.Idle, startTime: 0))
                entities.SetEnabled<UpdateSkinTag>(entity, true);
        }
        else if (entities.TryRead(entity, out AnimatorRef shown) && shown.Value.Exists())
            states!.PlayAnimation(shown.Value!, AnimationState.Idle);
    }

    public static bool RestoreToSimulation(Entity entity, EntityCommandBuffer commands, EntityManager entities)
    {
        if (!entities.Has<PedestrianInteractTempInfo>(entity))
            return false;
        commands.LetGo(entity, GameLeader.Instance);
        return true;
    }

    static bool AtOnce(Entity entity, Func<Entity, EntityCommandBuffer, EntityManager, bool> change)
    {
        var commands = new EntityCommandBuffer(Entities);
        var changes = change(entity, commands, Entities);
        commands.Playback();
        return changes;
    }

    static void AtOnce(IReadOnlyList<Entity> all, Func<Entity, EntityCommandBuffer, EntityManager, bool> change)
    {
        var commands = new EntityCommandBuffer(Entities);
        foreach (var entity in all)
            change(entity, commands, Entities);
        commands.Playback();
    }
}
