namespace Streethaul.Sim.Samples.Demos;

/// <summary>What becomes of tiles that lie where a new one is put.</summary>
public enum CollisionTileType
{
    Replace = 0,
    Forbid = 1,
}

public sealed class TileGameSettings : AssetRecord
{
    public CollisionTileType CollisionTileType { get; set; } = CollisionTileType.Replace;

    /// <summary>A new tile and its neighbours take shapes that fit each other.</summary>
    public bool AutoRecalcNeighbors { get; set; } = true;

    /// <summary>So do the neighbours of a tile that was taken away.</summary>
    public bool AutoRecalcAfterDestroy { get; set; } = true;

    /// <summary>Shows the shape that a new tile will take.</summary>
    public bool ShowPreviewTile { get; set; } = true;

    /// <summary>Shows the shapes that its neighbours will take. Only together with the above.</summary>
    public bool ShowRecalculatedNeigbourPreviewTile { get; set; } = true;
}
