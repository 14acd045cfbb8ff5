namespace Streethaul.Tiles;

/// <summary>
/// For finding faults: lists the tiles of the store in the order in which they came, and throws out the one that is named.
/// </summary>
public sealed class TileDataUnloaderTest : SceneComponent
{
    public string removedTileID = "";
    public readonly List<string> currentLoadedTiles = [];

    public void TryRemoveTile() => TileData.Instance.MarkTileDataForRemoval(removedTileID);

    protected override void EachFrame()
    {
        TileData.ForAllTiles((string identifier) =>
        {
            if (!currentLoadedTiles.Contains(identifier))
                currentLoadedTiles.Add(identifier);
        });
        currentLoadedTiles.RemoveAll(static identifier => !TileData.Instance.HasTile(identifier));
    }
}
