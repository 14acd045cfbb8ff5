using System.Numerics;

namespace Streethaul.Geometry;

/// <summary>The ready-made buildings that may replace buildings of the map, by their height.</summary>
public sealed class PremadeBuildingConfiguration : AssetRecord
{
    /// <summary>Distance to keep from the ends of a wall, from the wall itself and between buildings, in metres.</summary>
    public float edgeBuffer = 0.05f;

    /// <summary>Where no building fits, the search continues this many metres further along the wall.</summary>
    public float edgeStep = 1;

    /// <summary>
    /// The fraction of the ground that the ready-made buildings must cover. If they cover less, the map's building is kept.
    /// </summary>
    public float minimumCoverage;
    public List<PremadeBuildingHeightBand> heightBands = [];

    /// <summary>The height bands without those that an author has left unset.</summary>
    internal IEnumerable<PremadeBuildingHeightBand> SetBands => heightBands.Where(static band => band is { footprints: not null });

    internal IEnumerable<PremadeBuildingFootprint> AllFootprints =>
        SetBands.SelectMany(static band => band.footprints).Where(static footprint => footprint is not null);
}

/// <summary>The models for buildings of at least the minimum height and less than the maximum height.</summary>
public sealed class PremadeBuildingHeightBand
{
    public float minHeight, maxHeight = 9;
    public List<PremadeBuildingFootprint> footprints = [];
}

/// <summary>A model with the size of the ground that it needs: width along the façade, and depth behind it.</summary>
public sealed class PremadeBuildingFootprint
{
    public SpawnClass spawnClass;
    public float width = 10, depth = 8;

    /// <summary>The offset from the façade's left corner, as seen when looking out of the building, to the model's origin.</summary>
    public Vector3 offset;
    public Template? template;

    public float Area => width * depth;
}
