using System.Collections;
using Streethaul.VectorTiles;

namespace Streethaul.Shell;

/// <summary>
/// Gets the tile on which the truck starts, and those that one can see from there. Without the first there is no drive: back to
/// the garage.
/// </summary>
public sealed class RequestStartingTile : PreSimulationBehavior
{
    /// <summary>In metres of the map; nothing is shown from farther away.</summary>
    const float Sight = 400;

    public override void Run(Action onComplete) => StartRoutine(Get(onComplete));

    IEnumerator Get(Action onComplete)
    {
        if (!Game.Instance.Player.Missions.Mission_HasActive())
        {
            NoDrive.GoBack("There is no job to drive.");
            yield break;
        }
        while (Game.Instance.Player.playerCacheData.missionValidationHoldsTile)
            yield return null;
        var start = Game.Instance.Player.playerCacheData.spawnPoint;
        var (column, row) = WebMercator.TileAt(start.x, start.y);
        var under = new TileBeforeDrive(column, row);
        yield return under.Bring();
        if (under.Failed)
        {
            NoDrive.GoBack(NoDrive.NoMap);
            yield break;
        }
        var beside = WebMercator.TilesAround(start.x, start.y, Sight)
            .Where(t => t != (column, row))
            .Select(t => new TileBeforeDrive(t.Column, t.Row)).ToList();
        foreach (var tile in beside)
            StartRoutine(tile.Bring());
        while (!beside.TrueForAll(static tile => tile.IsOver))
            yield return null;
        onComplete();
    }
}
