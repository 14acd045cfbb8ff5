using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Npc;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Leads pedestrians while they lie on the ground and get up. No other leader can take them then.</summary>
public sealed class FallLeader : Leader
{
    public static readonly FallLeader Instance = new();

    protected override bool Interrupts => true;
    protected override bool GivesWay => false;

    /// <summary>A character placed by a scene is its own ragdoll. Its object follows the entity again, unless the scene leads it.</summary>
    protected override void GiveUp(EntityManager entities, Entity person)
    {
        if (entities.Has<CustomRuntimeNpcTag>(person) && !entities.Has<CopyTransformFromSceneObject>(person))
            entities.SetEnabled<CopyTransformToSceneObject>(person, true);
    }
}
