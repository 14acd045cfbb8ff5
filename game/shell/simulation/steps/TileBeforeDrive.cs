using System.Collections;

namespace Streethaul.Shell;

/// <summary>Makes sure that a tile is loaded and shown before the drive starts, whatever state it is in.</summary>
sealed class TileBeforeDrive(int column, int row, eTileRoutine kind = eTileRoutine.StandardVisualization)
{
    readonly string identifier = TileData.GetIdentifier(column, row);

    public bool Failed { get; private set; }
    public bool IsOver { get; private set; }

    public IEnumerator Load()
    {
        var wasReady = TileData.Instance.IsTileReady(identifier);
        while (!Failed && !TileData.Instance.IsTileReady(identifier))
        {
            if (!TileDataRequester.Instance.HasPendingRequest(identifier))
                Request();
            yield return null;
        }
        // Waits for lamps and trees too, which are added last.
        while (TileData.Instance.GetTileData(identifier) is { IsFurnished: false })
            yield return null;
        // A tile that was ready before doesn't raise its event again, so it must be shown here.
        if (wasReady)
            Show();
        IsOver = true;
    }

    /// <summary>
    /// Requests the tile without the cooldown. The cooldown keeps a running drive smooth. Behind the loading screen, it would only make the
    /// player wait, once for each tile.
    /// </summary>
    void Request() => TileDataRequester.Instance.RequestTileAtOnce(column, row, kind, null, _ => Failed = true);

    void Show()
    {
        VisualizationManager.instance?.Visualize([identifier], kind, null);
        VisualizationManager.instance?.PostVisualize([identifier], kind);
    }
}
