namespace Streethaul.Tiles;

/// <summary>
/// A debugging tool that lists the loaded tiles in the order in which they were loaded, and can remove one of them.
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
