using System.Collections;

namespace Streethaul.Tiles;

/// <summary>Gets a tile with a routine of the caller's own. The tile is filed but not marked as ready: who asked for it shows it.</summary>
sealed class PlainTileRequest(int column, int row, TileRoutine routine, TileConfiguration configuration)
{
    public readonly string Identifier = TileData.GetIdentifier(column, row);

    /// <summary>Why there is no tile, once <see cref="Run"/> has ended.</summary>
    public string? Failure { get; private set; }

    /// <param name="onParsed">Runs between the steps before and those after.</param>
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
        using var build = new TileBuild(column, row, routine.Clone(), configuration);
        yield return build.Map(delivery);
        yield return build.Refine("pre", build.Routine.preProcessingStepsLookup);
        onParsed?.Invoke();
        yield return build.Refine("post", build.Routine.postProcessingStepsLookup);
        build.MarkFurnished();
    }
}
