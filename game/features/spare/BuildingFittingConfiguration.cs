namespace Streethaul.Features;

/// <summary>The available models. Where several fit, the first one is used.</summary>
public sealed class BuildingFittingConfiguration : AssetRecord
{
    public List<BuildingArchetype> buildingArchetypes = [];
}
