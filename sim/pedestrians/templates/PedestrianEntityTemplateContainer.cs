using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Pedestrians;

/// <summary>One kind of person that a city may get. All lie in one buffer.</summary>
public record struct PedestrianEntityTemplateContainer
{
    public Entity TemplateEntity;
    public float SpawnWeight;

    /// <summary>The weights of all kinds.</summary>
    public float SumWeight;
    public PedestrianGroupType GroupType;
}
