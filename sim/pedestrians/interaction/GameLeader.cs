using Streethaul.Sim.CrowdAnim;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Npc;

namespace Streethaul.Sim.Pedestrians;

using static PedestrianInteractUtils;

/// <summary>Leads pedestrians whom <see cref="PedestrianInteractUtils"/> has taken over for game code.</summary>
public sealed class GameLeader : Leader
{
    public static readonly GameLeader Instance = new();

    public override bool AvoidsCars => true;
    protected override bool Interrupts => true;

    protected override void GiveUp(EntityManager entities, Entity person)
    {
        if (!entities.TryRead(person, out PedestrianInteractTempInfo changed))
            return;
        entities.Remove<PedestrianInteractTempInfo>(person);
        entities.Remove<CustomLocomotionTag>(person);
        // The tag is disabled, not removed: every pedestrian needs it for talking and sitting.
        entities.SetEnabled<CustomAnimatorStateTag>(person, false);
        if (changed.ComponentFlags.HasFlag(ComponentFlags.DisableUnloadSkinTag))
            entities.Remove<DisableUnloadSkinTag>(person);
        if (changed.ComponentFlags.HasFlag(ComponentFlags.HybridSkinTemporaryEnabled))
            entities.SetEnabled<PreventHybridSkinTagTag>(person, true);
        if (changed.ComponentFlags.HasFlag(ComponentFlags.CopyFromSceneObjectAdded))
            entities.Remove<CopyTransformFromSceneObject>(person);
        // The scene object follows the pedestrian again, unless he already followed it before the takeover.
        if (entities.Has<CopyTransformToSceneObject>(person) && !entities.Has<CopyTransformFromSceneObject>(person))
            entities.SetEnabled<CopyTransformToSceneObject>(person, true);
    }
}
