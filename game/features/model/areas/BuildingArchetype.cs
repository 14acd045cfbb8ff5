using System.Numerics;

namespace Streethaul.Features;

/// <summary>A ready-made building for rows along the walls of a large footprint. Sizes are in metres.</summary>
public sealed class BuildingArchetype
{
    public long id;
    public float area, shortEdge, longEdge, height;

    /// <summary>From the middle of its place to the model's own zero point.</summary>
    public Vector3 offset;
    public Template? template;
}

/// <summary>Those that are tried first come first.</summary>
public sealed class BuildingFittingConfiguration : AssetRecord
{
    public List<BuildingArchetype> buildingArchetypes = [];
}
