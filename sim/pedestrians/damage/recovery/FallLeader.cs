using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Npc;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Has people while they lie on the ground and get up. Nobody else can lead them then.</summary>
public sealed class FallLeader : Leader
{
    public static readonly FallLeader Instance = new();

    protected override bool Interrupts => true;
    protected override bool GivesWay => false;

    /// <summary>A character whom a scene has placed is his own ragdoll, and follows his entity again, unless the scene leads him.</summary>
    protected override void GiveUp(EntityManager entities, Entity person)
    {
        if (entities.Has<CustomRuntimeNpcTag>(person) && !entities.Has<CopyTransformFromSceneObject>(person))
            entities.SetEnabled<CopyTransformToSceneObject>(person, true);
    }
}
