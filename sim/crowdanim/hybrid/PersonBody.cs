using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim.CrowdAnim;

/// <summary>Parts people from the scene objects that show them, whatever shows them next.</summary>
public static class PersonBody
{
    /// <summary>
    /// The object goes back into its pool at once, ready for somebody else. A
    /// game that has taken the person over can't lead him without it.
    /// </summary>
    public static void Take(EntityCommandBuffer commands, EntityManager entities, Entity person)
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
