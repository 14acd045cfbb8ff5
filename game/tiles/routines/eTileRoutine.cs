namespace Streethaul.Tiles;

/// <summary>What a tile is requested for; it decides what is mapped and how it is refined.</summary>
public enum eTileRoutine
{
    /// <summary>The tiles around the player.</summary>
    StandardVisualization,
    CountingFeatures,

    /// <summary>Is there room for a warehouse?</summary>
    WarehouseCheck,

    /// <summary>Is there a street to start a mission on, and ground under the truck's spawn coordinate?</summary>
    PointOfInterestEstimation,

    /// <summary>The tiles of a mission's prepared route.</summary>
    HighlightedFeaturesVisualization,
}
