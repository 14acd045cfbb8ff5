using Streethaul.VectorTiles;

namespace Streethaul.Shell;

/// <summary>Gets one tile that was chosen by hand, for trying out a place without a job.</summary>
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
        TileDataRequester.Instance.RequestTile(manualCanonicalTileId_X, manualCanonicalTileId_Y, tileRoutine, _ => onComplete());
    }
}
