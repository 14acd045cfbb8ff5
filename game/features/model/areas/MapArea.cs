using System.Numerics;

namespace Streethaul.Features;

/// <summary>
/// The data from which a polygon is created. The rings are in scene space. The polygon keeps these arrays and changes them, so they must
/// not be used again.
/// </summary>
public sealed record MapArea(Vector3[] Ring, Vector3[][] Holes, Vector3 TileCenter)
{
    public string Layer { get; init; } = "";
    public string Class { get; init; } = "";
    public string? Subclass { get; init; }
    public string GeometryType { get; init; } = "";
    public string Role { get; init; } = "";
    public long Id { get; init; }

    /// <summary>The number of the area among those that one mapping created for the tile.</summary>
    public int AppearanceIndex { get; init; }
}
