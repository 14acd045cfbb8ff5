using System.Collections;
using Streethaul.VectorTiles;

namespace Streethaul.Shell;

/// <summary>
/// Loads the tile on which the truck starts, and those near the truck. If the starting tile can't be loaded, the game returns to the
/// garage.
/// </summary>
public sealed class RequestStartingTile : PreSimulationBehavior
{
    /// <summary>Tiles within this distance are loaded before the drive. In web-mercator metres.</summary>
    const float LoadedDistance = 400;

    public override void Run(Action onComplete) => StartRoutine(Get(onComplete));

    IEnumerator Get(Action onComplete)
    {
        if (!Game.Instance.Player.Missions.Mission_HasActive())
        {
            NoDrive.ReturnToGarage("There is no job to drive.");
            yield break;
        }
        while (Game.Instance.Player.playerCacheData.missionValidationHoldsTile)
            yield return null;
        var start = Game.Instance.Player.playerCacheData.spawnPoint;
        var (column, row) = WebMercator.TileAt(start.x, start.y);
        var startingTile = new TileBeforeDrive(column, row);
        yield return startingTile.Load();
        if (startingTile.Failed)
        {
            NoDrive.ReturnToGarage(NoDrive.NoMap);
            yield break;
        }
        var beside = WebMercator.TilesAround(start.x, start.y, LoadedDistance)
            .Where(t => t != (column, row))
            .Select(t => new TileBeforeDrive(t.Column, t.Row)).ToList();
        foreach (var tile in beside)
            StartRoutine(tile.Load());
        while (!beside.TrueForAll(static tile => tile.IsOver))
            yield return null;
        onComplete();
    }
}
