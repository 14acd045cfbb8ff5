using System.Collections;

namespace Streethaul.Shell;

/// <summary>One tile that has to stand before the drive begins, whatever became of it before.</summary>
sealed class TileBeforeDrive(int column, int row, eTileRoutine kind = eTileRoutine.StandardVisualization)
{
    readonly string identifier = TileData.GetIdentifier(column, row);

    public bool Failed { get; private set; }
    public bool IsOver { get; private set; }

    public IEnumerator Bring()
    {
        var wasReady = TileData.Instance.IsTileReady(identifier);
        while (!Failed && !TileData.Instance.IsTileReady(identifier))
        {
            if (!TileDataRequester.Instance.HasPendingRequest(identifier))
                Ask();
            yield return null;
        }
        // Lamps and trees come last.
        while (TileData.Instance.GetTileData(identifier) is { IsFurnished: false })
            yield return null;
        // What is ready already announces itself to nobody any more, so it is shown from here.
        if (wasReady)
            Show();
        IsOver = true;
    }

    /// <summary>The cooldown spares a running drive. Behind the cover it would only make the player wait, for each tile anew.</summary>
    void Ask() => TileDataRequester.Instance.RequestTileAtOnce(column, row, kind, null, _ => Failed = true);

    void Show()
    {
        VisualizationManager.instance?.Visualize([identifier], kind, null);
        VisualizationManager.instance?.PostVisualize([identifier], kind);
    }
}
