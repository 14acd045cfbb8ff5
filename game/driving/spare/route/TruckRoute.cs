using System.Collections;
using Streethaul.VectorTiles;

namespace Streethaul.Driving;

/// <summary>Lists the map tiles that contain points of a fetched route.</summary>
public sealed class TruckRoute : SceneComponent
{
    public APICall_GetDirections directionsRequester = null!;

    /// <summary>Column and row of each tile, by its identifier "zoom/column/row".</summary>
    public readonly Dictionary<string, (int, int)> tilesRequired = [];

    public void TestFetchData() => StartRoutine(TestFetchDataRoutine());

    IEnumerator TestFetchDataRoutine()
    {
        tilesRequired.Clear();
        yield return directionsRequester.FetchRoute();
        foreach (var point in directionsRequester.Route)
        {
            var (column, row) = WebMercator.TileAt(point.y, point.x);
            tilesRequired.TryAdd($"{MappingConstants.ZOOM_LEVEL}/{column}/{row}", (column, row));
        }
    }
}
