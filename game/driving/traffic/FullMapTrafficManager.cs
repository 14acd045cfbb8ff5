using System.Collections;

namespace Streethaul.Driving;

/// <summary>Gives all streets of a prepared route to the traffic at once, before the drive begins.</summary>
public sealed class FullMapTrafficManager : PreSimulationBehavior
{
    readonly List<object> allTilesGeneratedTrafficPaths = [];
    readonly HashSet<string> tilesWithTraffic = [];

    static ITrafficRoads? Traffic => Host.Current?.Service<ITrafficRoads>();

    public static FullMapTrafficManager? instance =>
        Host.Current?.Service<FullMapTrafficManager>() is { IsDestroyed: false } found ? found : null;

    protected override void Wake() => Host.SetService(this);

    public override void Run(Action onComplete) => CreateTraffic(Game.Instance.Player.playerCacheData.allRouteTileIDs, onComplete);

    /// <summary>
    /// If one of the tiles already has traffic, or the city can't have any, only <paramref name="onComplete"/> is called.
    /// </summary>
    public void CreateTraffic(GameTileID[] tileIDs, Action? onComplete)
    {
        var ids = Array.ConvertAll(tileIDs, id => id.GetIdentifier());
        if (Traffic is not { } traffic || tilesWithTraffic.Overlaps(ids))
            onComplete?.Invoke();
        else
            StartRoutine(Create(traffic, ids, onComplete));
    }

    IEnumerator Create(ITrafficRoads traffic, string[] ids, Action? onComplete)
    {
        do
            yield return null;
        while (!traffic.IsReady || traffic.InProgress);
        var fresh = Array.FindAll(ids, id => TileData.Instance.HasTile(id) && tilesWithTraffic.Add(id));
        Tile[] tiles = [.. fresh.Select(id => TileData.Instance.GetTileData(id)!)];
        if (tiles.Length > 0)
            allTilesGeneratedTrafficPaths.Add(traffic.CreateRoads(() => StreetsOfTile.Together(tiles)));
        onComplete?.Invoke();
    }

    public override void Terminate() => ClearAllTraffic();

    /// <summary>Also cancels roads that have not been given to the traffic yet.</summary>
    public void ClearAllTraffic()
    {
        StopAllRoutines();
        tilesWithTraffic.Clear();
        foreach (var roads in allTilesGeneratedTrafficPaths)
            Traffic?.RemoveRoads(roads);
        allTilesGeneratedTrafficPaths.Clear();
    }
}
