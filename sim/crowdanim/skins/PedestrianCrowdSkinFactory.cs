/*
 * Adds the ragdoll templates of the skins, as an empty list while no container is assigned.
 */
using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim.CrowdAnim;

public sealed class PedestrianCrowdSkinFactory : CrowdSkinFactory, IPedestrianSkinInfoProvider, IPedestrianRagdollTemplateProvider
{
    public IReadOnlyList<Template?> GetTemplates() => CharacterAnimationContainer?.GetRagdollTemplates() ?? [];
}
