using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Pedestrians;

/// <summary>A template from which pedestrians are spawned. One buffer holds all templates of the city.</summary>
public record struct PedestrianEntityTemplateContainer
{
    public Entity TemplateEntity;
    public float SpawnWeight;

    /// <summary>Sum of the weights of all templates.</summary>
    public float SumWeight;
    public PedestrianGroupType GroupType;
}
