namespace Streethaul.Sim.Pedestrians;

/// <summary>Knows what falls in place of whom. Each template has a <see cref="PedestrianRagdoll"/>.</summary>
public interface IPedestrianRagdollTemplateProvider
{
    /// <summary>By skin index; null for a skin that can't fall.</summary>
    IReadOnlyList<Template?> GetTemplates();
}

/// <summary>For people whose skins fall by themselves.</summary>
public sealed class DummyRagdollTemplateProvider : IPedestrianRagdollTemplateProvider
{
    public IReadOnlyList<Template?> GetTemplates() => [];
}
