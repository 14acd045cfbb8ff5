using System.Numerics;

namespace Streethaul.Features;

/// <summary>A ready-made building model that is placed in rows along the walls of a large footprint. Sizes are in metres.</summary>
public sealed class BuildingArchetype
{
    public long id;
    public float area, shortEdge, longEdge, height;

    /// <summary>The offset from the middle of the building's ground to the origin of its model.</summary>
    public Vector3 offset;
    public Template? template;
}
