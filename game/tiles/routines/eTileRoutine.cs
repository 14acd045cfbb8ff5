namespace Streethaul.Tiles;

/// <summary>The purpose of a tile request. It decides which features are created and how they are processed.</summary>
public enum eTileRoutine
{
    /// <summary>Shows the tiles around the player.</summary>
    StandardVisualization,
    CountingFeatures,

    /// <summary>Checks whether there is room for a warehouse.</summary>
    WarehouseCheck,

    /// <summary>Checks for a street on which a mission can start, and for ground under the truck's start position.</summary>
    PointOfInterestEstimation,

    /// <summary>Shows the tiles of a mission's prepared route.</summary>
    HighlightedFeaturesVisualization,
}
