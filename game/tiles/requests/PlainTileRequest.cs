using System.Collections;

namespace Streethaul.Tiles;

/// <summary>
/// Fetches a tile and builds it with any routine. The tile is stored but not marked as ready, so the caller must show it.
/// </summary>
sealed class PlainTileRequest(int column, int row, TileRoutine routine, TileConfiguration configuration)
{
    public readonly string Identifier = TileData.GetIdentifier(column, row);

    /// <summary>Why there is no tile; null after a success. It is set when <see cref="Run"/> has ended.</summary>
    public string? Failure { get; private set; }

    /// <param name="onParsed">Called between the steps that run before the tile is announced, and those that run after it.</param>
    public IEnumerator Run(Action<byte[]>? onFetched = null, Action? onParsed = null)
    {
        using var delivery = new TileDelivery(column, row);
        yield return delivery.Run(bytes => onFetched?.Invoke(bytes));
        Failure = delivery.Failure;
        if (Failure is not null)
        {
            Log.WarnOnce($"Map tile {Identifier} could not be loaded: {Failure}");
            yield break;
        }
        if (!delivery.IsWanted)
        {
            Failure = "It is no longer wanted.";
            yield break;
        }
        using var build = new TileBuild(TileBuild.CreateTile(column, row), routine.Clone(), configuration, new WorkerTasks(Identifier));
        yield return build.Run(delivery.Translation, onParsed);
    }
}
