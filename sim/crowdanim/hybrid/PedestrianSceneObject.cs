using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim.CrowdAnim;

/// <summary>Connects a pedestrian with the scene object that shows him, and separates them again.</summary>
public static class PedestrianSceneObject
{
    /// <summary>
    /// Lets the object follow the pedestrian. If game code took him over before he had one, he follows the object instead.
    /// </summary>
    public static void Follow(EntityCommandBuffer commands, EntityManager entities, Entity person)
    {
        var isTaken = entities.Has<PedestrianInteractUtils.PedestrianInteractTempInfo>(person);
        commands.SetEnabled<CopyTransformToSceneObject>(person, !isTaken);
        commands.Set(person, new WorldEntitySharedType(EntityWorldType.HybridEntity));
    }

    /// <summary>
    /// Returns the object to its pool at once. Game code that has taken over the pedestrian loses him, because it moves him through this
    /// object.
    /// </summary>
    public static void Remove(EntityCommandBuffer commands, EntityManager entities, Entity person)
    {
        if (entities.Has<PedestrianInteractUtils.PedestrianInteractTempInfo>(person))
            commands.LetGo(person, GameLeader.Instance);
        HybridEntityUtils.ReturnToPool(commands, entities, person);
        commands.SetEnabled<CopyTransformToSceneObject>(person, false);
        commands.Set(person, new WorldEntitySharedType(EntityWorldType.PureEntity));
        if (!entities.Has<AnimatorRef>(person))
            return;
        commands.Set(person, default(AnimatorRef));
        commands.SetEnabled<AnimatorRef>(person, false);
    }
}
