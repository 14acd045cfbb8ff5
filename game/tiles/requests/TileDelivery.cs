using System.Collections;
using System.Text.Json;

namespace Streethaul.Tiles;

/// <summary>Brings the GeoJSON features of one tile: fetched on the main thread, unpacked and translated on worker tasks.</summary>
sealed class TileDelivery(int column, int row) : IDisposable
{
    readonly string identifier = TileData.GetIdentifier(column, row);
    readonly TileTranslation translation = new(column, row);
    readonly int timesCleared = TileData.Instance.TimesCleared;

    /// <summary>False once the store was cleared: the tile would become the origin of a drive that never asked for it.</summary>
    public bool IsWanted => TileData.Instance.TimesCleared == timesCleared;

    /// <summary>Why there are no features. The service is to blame unless <see cref="IsTranslationFailure"/>.</summary>
    public string? Failure { get; private set; }
    public bool IsTranslationFailure { get; private set; }
    public JsonElement[] Features => translation.Features;

    public IEnumerator Run(Action<byte[]> onDecompressed)
    {
        var download = new TileDownload(column, row);
        yield return download.Run();
        Failure = download.Error;
        if (download.Bytes is { } bytes)
            yield return OnWorker(() => translation.Open(bytes));
        ServiceAnswers.Current.Note(ServiceAnswers.Map, download.HasAnswered, isUseful: Failure is null);
        if (Failure is not null)
            yield break;
        onDecompressed(translation.Decompressed);
        yield return OnWorker(translation.Translate);
        IsTranslationFailure = Failure is not null;
    }

    IEnumerator OnWorker(Action work)
    {
        var worker = new WorkerTasks(identifier, "to geojson");
        yield return worker.Run(("to geojson", work));
        Failure = worker.Errors is [var first, ..] ? first.Error.Message : null;
    }

    public void Dispose() => translation.Dispose();
}
