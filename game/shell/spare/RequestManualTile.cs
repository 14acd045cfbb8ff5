using System.Collections;
using Streethaul.VectorTiles;

namespace Streethaul.Shell;

/// <summary>
/// Loads a tile that was chosen by hand, to try out a place without a job. If it can't be loaded, the game returns to the garage.
/// </summary>
public sealed class RequestManualTile : PreSimulationBehavior
{
    public eTileRoutine tileRoutine;
    public bool useCoordinates = true;
    public float latitude = 51.172455f, longitude = 71.422119f;
    public int manualCanonicalTileId_X = 11442, manualCanonicalTileId_Y = 5472;

    public override void Run(Action onComplete)
    {
        if (useCoordinates)
            (manualCanonicalTileId_X, manualCanonicalTileId_Y) = WebMercator.TileAt(latitude, longitude);
        StartRoutine(Get(onComplete));
    }

    IEnumerator Get(Action onComplete)
    {
        var tile = new TileBeforeDrive(manualCanonicalTileId_X, manualCanonicalTileId_Y, tileRoutine);
        yield return tile.Load();
        if (tile.Failed)
            NoDrive.ReturnToGarage(NoDrive.NoMap);
        else
            onComplete();
    }
}
