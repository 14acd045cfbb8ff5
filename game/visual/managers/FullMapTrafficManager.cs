using System.Collections;

namespace Streethaul.Visual;

/// <summary>Hands the streets of a prepared route to the traffic, all at once before the drive.</summary>
public sealed class FullMapTrafficManager : PreSimulationBehavior
{
    object? allTilesGeneratedTrafficPaths;

    static ITrafficRoads? Traffic => Host.Current?.Service<ITrafficRoads>();

    public override void Run(Action onComplete) => StartRoutine(CreateTraffic(Game.Instance.Player.playerCacheData.allRouteTileIDs, onComplete));

    /// <summary>A city without traffic doesn't hold up the drive.</summary>
    IEnumerator CreateTraffic(GameTileID[] tileIDs, Action onComplete)
    {
        if (Traffic is { } traffic && allTilesGeneratedTrafficPaths is null)
        {
            while (!traffic.IsReady || traffic.InProgress) yield return null;
            yield return null;
            var lines = tileIDs.SelectMany(id => TrafficManager.LinesOf(TileData.Instance.GetTileData(id.GetIdentifier()))).ToList();
            if (lines.Count > 0) allTilesGeneratedTrafficPaths = traffic.CreateRoads(lines);
        }
        onComplete();
    }

    public override void Terminate() => ClearAllTraffic();

    public void ClearAllTraffic()
    {
        if (allTilesGeneratedTrafficPaths is { } roads) Traffic?.RemoveRoads(roads);
        allTilesGeneratedTrafficPaths = null;
    }
}
