using System.Collections;
using System.Text.Json;

namespace Streethaul.Tiles;

/// <summary>
/// Fetches a tile and builds it with any routine. The tile is stored but not marked as ready, so the caller must show it.
/// </summary>
sealed class PlainTileRequest(int column, int row, TileRoutine routine, TileConfiguration configuration)
{
    static readonly JsonSerializerOptions indented = new() { WriteIndented = true };

    public readonly string Identifier = TileData.GetIdentifier(column, row);
    byte[] mapData = [];

    /// <summary>Why there is no tile; null after a success. It is set when <see cref="Run"/> has ended.</summary>
    public string? Failure { get; private set; }

    /// <summary>
    /// Whether the tile is built by worker tasks. Otherwise the main thread builds it in a single frame, and any error is a
    /// failure of the request.
    /// </summary>
    public bool UsesWorkers { get; init; } = true;

    /// <summary>Whether a mapping that finds nothing leaves an empty list in its slot. Otherwise the tile doesn't get that slot.</summary>
    public bool HasAllSlots { get; init; }

    /// <param name="onParsed">
    /// Called between the steps that run before the tile is announced, and those that run after it. Without workers, it is called after
    /// both.
    /// </param>
    public IEnumerator Run(Action<byte[]>? onFetched = null, Action? onParsed = null)
    {
        using var delivery = new TileDelivery(column, row);
        yield return delivery.Run(bytes =>
        {
            mapData = bytes;
            onFetched?.Invoke(bytes);
        });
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
        yield return Build(delivery.Translation, onParsed);
    }

    /// <summary>Builds the tile from map data that was fetched before. The parameters are those of <see cref="Run"/>.</summary>
    public IEnumerator Translate(byte[] bytes, Action? onParsed = null)
    {
        mapData = bytes;
        using var translation = new TileTranslation(column, row);
        try
        {
            translation.Translate(bytes);
        }
        catch (Exception e)
        {
            Fail(e);
            yield break;
        }
        yield return Build(translation, onParsed);
    }

    IEnumerator Build(TileTranslation translation, Action? onParsed)
    {
        var tile = TileBuild.CreateTile(column, row);
        if (HasAllSlots)
            foreach (var mapping in routine.tileMappings)
                tile.AddFinalFeatures(mapping.GetFeatureSlot(), Array.Empty<Feature>());
        if (UsesWorkers)
        {
            using var build = new TileBuild(tile, routine.Clone(), configuration, new WorkerTasks(Identifier));
            yield return build.Run(translation, () => Announce(onParsed));
        }
        else if (BuildNow(tile, translation))
            Announce(onParsed);
    }

    /// <summary>An error of a listener counts as a failure of the request, or nobody would be told how it ended.</summary>
    void Announce(Action? onParsed)
    {
        try
        {
            onParsed?.Invoke();
        }
        catch (Exception e)
        {
            Fail(e);
        }
    }

    bool BuildNow(Tile tile, TileTranslation translation)
    {
        try
        {
            using var build = new TileBuild(tile, routine.Clone(), configuration, new ImmediateTasks());
            ImmediateTasks.RunToEnd(build.Run(translation));
            return true;
        }
        catch (Exception e)
        {
            Fail(e);
            KeepMapData();
            return false;
        }
    }

    void Fail(Exception error)
    {
        Failure = error.Message;
        TileData.Instance.MarkTileDataForRemoval(Identifier);
        Log.Error($"[TileDataRequester] Error: {error}");
    }

    /// <summary>
    /// Writes the map data that couldn't be built into the player's folder, so that somebody can look at it. Whoever waits for the tile is
    /// told of its failure even if the data can't be written, for example because the disk is full.
    /// </summary>
    void KeepMapData()
    {
        if (Host.Current?.Service<PersistentFolder>() is not { } folder)
            return;
        var file = Path.Combine(folder.Path, "Vaduv", "geoTile.json");
        Log.Info($"Writing all text to: {file}");
        try
        {
            WriteMapData(file);
        }
        catch (Exception e)
        {
            Log.Warning($"The map data of tile {Identifier} can't be written: {e.Message}");
        }
    }

    void WriteMapData(string file)
    {
        using var translation = new TileTranslation(column, row);
        translation.Translate(mapData);
        var text = JsonSerializer.SerializeToUtf8Bytes(new { type = "FeatureCollection", features = translation.Features }, indented);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        AtomicFiles.Write((file, text));
    }
}
