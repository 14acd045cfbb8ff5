using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim.CrowdAnim;

public sealed class PedestrianCrowdSkinFactory : CrowdSkinFactory, IPedestrianSkinInfoProvider, IPedestrianRagdollTemplateProvider
{
    public IReadOnlyList<Template?> GetTemplates() => [.. CharacterAnimationContainer?.values.Select(static skin => skin.Ragdoll) ?? []];
}
