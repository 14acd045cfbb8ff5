namespace Streethaul.Sim.Pedestrians;

/// <summary>Provides the ragdoll template of each skin. Every template has a <see cref="PedestrianRagdoll"/>.</summary>
public interface IPedestrianRagdollTemplateProvider
{
    /// <summary>Templates by skin index; null for a skin without a ragdoll.</summary>
    IReadOnlyList<Template?> GetTemplates();
}

/// <summary>Used when the scene objects that show pedestrians are their own ragdolls.</summary>
public sealed class DummyRagdollTemplateProvider : IPedestrianRagdollTemplateProvider
{
    public IReadOnlyList<Template?> GetTemplates() => [];
}
