/*
 * Gathers statistics on the map features in the tiles that a fetched route crosses. When the
 * component is turned on it subscribes to both events, and the first frame may then fetch a route,
 * whose tiles FindTiles stores. RunTest is a separate step that needs this list: it requests the
 * tiles one by one, while Count adds up the features of each tile that arrives. The tables are
 * written from these sums at the end of the run.
 */
using System.Collections;

namespace Streethaul.Driving;

/// <summary>Counts the map features along a route, and writes a table for each mapping.</summary>
public sealed class RouteStats : SceneComponent
{
    const string Folder = "Assets/Vaduv/Generated/";
    const float SecondsPerTile = 5.5f;

    public bool runTesting = true;
    public APICall_GetDirections fetchRoute = null!;
    public TileDataRequester tileDataRequester = null!;
    public readonly List<GameTileID> requiredTiles = [];
    readonly Dictionary<IMapping, Dictionary<string, int>> allTileStats = [];
    readonly IMapping[] currentMaps = [new LineMapping(Line.RawSlot), new IndustrialLanduseMapping(IndustrialLandusePolygon.Slot)];

    protected override void TurnedOn()
    {
        fetchRoute.RouteReceived += FindTiles;
        tileDataRequester.TileDataFetched += Count;
    }

    protected override void TurnedOff()
    {
        fetchRoute.RouteReceived -= FindTiles;
        tileDataRequester.TileDataFetched -= Count;
    }

    protected override void FirstFrame()
    {
        if (runTesting)
            StartRoutine(fetchRoute.FetchRoute());
    }

    void FindTiles(Vector2d[] route, System.Numerics.Vector3[] mappedRoute)
    {
        Log.Info("Route received.");
        requiredTiles.Clear();
        // Neighbouring points often lie in the same tile, so Distinct keeps one entry for each
        // column and row, and no tile of the route is requested twice.
        requiredTiles.AddRange(route.Select(p => VectorTiles.WebMercator.TileAt(p.y, p.x)).Distinct()
            .Select(tile => new GameTileID(MappingConstants.ZOOM_LEVEL, tile.Item1, tile.Item2)));
        Log.Info($"Required tiles: {requiredTiles.Count}");
    }

    public void RunTest() => StartRoutine(RequestTiles());

    /// <summary>
    /// The list of required tiles must stay unchanged during the run, because foreach over a List
    /// throws once the list is modified.
    /// </summary>
    IEnumerator RequestTiles()
    {
        foreach (var id in requiredTiles)
        {
            tileDataRequester.RequestTile(id, eTileRoutine.StandardVisualization);
            // The wait also follows the last request, which leaves that tile 5.5 seconds to arrive
            // and be counted before the tables are written.
            yield return new WaitSeconds(SecondsPerTile);
        }
        foreach (var (mapping, counts) in allTileStats)
            DictToCsv(mapping.ToString()!, counts);
    }

    void Count(byte[] bytes, int column, int row)
    {
        using var tile = new TileTranslation(column, row);
        tile.Translate(bytes);
        foreach (var mapping in currentMaps)
        {
            // The first tile creates the mapping's table and later ones add to it, so 3 features
            // under a text in one tile and 2 in the next give 5.
            if (!allTileStats.TryGetValue(mapping, out var stats))
                stats = allTileStats[mapping] = [];
            foreach (var (text, count) in mapping.CountFeatures(Array.FindAll(tile.Features, mapping.IsCountable)))
                stats[text] = stats.GetValueOrDefault(text) + count;
        }
    }

    public static void DictToCsv(string fileHeader, Dictionary<string, int> counts)
    {
        try
        {
            Directory.CreateDirectory(Folder);
            File.WriteAllText(
                $"{Folder}{fileHeader}routeStats.csv",
                string.Join(Environment.NewLine, counts.Select(count => $"{count.Key},{count.Value}")));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error(e.ToString());
        }
    }
}
