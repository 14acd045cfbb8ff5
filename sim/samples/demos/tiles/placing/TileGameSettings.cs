namespace Streethaul.Sim.Samples.Demos;

/// <summary>What happens when a new tile is placed on existing ones.</summary>
public enum CollisionTileType
{
    Replace = 0,
    Forbid = 1,
}

public sealed class TileGameSettings : AssetRecord
{
    public CollisionTileType CollisionTileType { get; set; } = CollisionTileType.Replace;

    /// <summary>Whether a new tile and its neighbours take shapes that fit each other.</summary>
    public bool AutoRecalcNeighbors { get; set; } = true;

    /// <summary>Whether the neighbours of a removed tile take fitting shapes.</summary>
    public bool AutoRecalcAfterDestroy { get; set; } = true;

    /// <summary>
    /// Whether the preview hides the tiles that would be replaced, and turns red where no tile can be placed. With
    /// <see cref="CollisionTileType.Forbid"/>, it always turns red there.
    /// </summary>
    public bool ShowPreviewTile { get; set; } = true;

    /// <summary>
    /// Whether the shapes are shown that the new tile and its neighbours will take. It requires <see cref="ShowPreviewTile"/>.
    /// </summary>
    public bool ShowRecalculatedNeigbourPreviewTile { get; set; } = true;
}
