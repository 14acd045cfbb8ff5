using System.Numerics;

namespace Streethaul.Features;

/// <summary>An area as the map gives it. The rings are in scene space; the polygon that is built from them makes them its own.</summary>
public sealed record MapArea(Vector3[] Ring, Vector3[][] Holes, Vector3 TileCenter)
{
    public string Layer { get; init; } = "";
    public string Class { get; init; } = "";
    public string? Subclass { get; init; }
    public string GeometryType { get; init; } = "";
    public string Role { get; init; } = "";
    public long Id { get; init; }

    /// <summary>Its place among the areas that one mapping made of a tile.</summary>
    public int AppearanceIndex { get; init; }
}
