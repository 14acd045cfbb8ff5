using System.Numerics;

namespace Streethaul.Geometry;

/// <summary>The ready-made buildings that may take the place of a footprint on the map, by height.</summary>
public sealed class PremadeBuildingConfiguration : AssetRecord
{
    /// <summary>Metres kept free at the ends of a wall, in front of it and between neighbours.</summary>
    public float edgeBuffer = 0.05f;

    /// <summary>How far to move on along a wall where nothing fits.</summary>
    public float edgeStep = 1;

    /// <summary>The share of the footprint that the models must cover, or it stays as it is.</summary>
    public float minimumCoverage;
    public List<PremadeBuildingHeightBand> heightBands = [];
}

/// <summary>For buildings of at least the one height and below the other.</summary>
public sealed class PremadeBuildingHeightBand
{
    public float minHeight, maxHeight = 9;
    public List<PremadeBuildingFootprint> footprints = [];
}

/// <summary>One model with the room it takes: its width along the street and its depth behind that.</summary>
public sealed class PremadeBuildingFootprint
{
    public SpawnClass spawnClass;
    public float width = 10, depth = 8;

    /// <summary>From the left corner of the façade, as seen by someone who looks out of it, to the model's own zero point.</summary>
    public Vector3 offset;
    public Template? template;

    public float Area => width * depth;
}
