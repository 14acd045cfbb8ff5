using System.Collections;

namespace Streethaul.Tiles;

/// <summary>Fetches the map data of one tile, and translates it on worker tasks.</summary>
sealed class TileDelivery(int column, int row) : IDisposable
{
    readonly WorkerTasks workers = new(TileData.GetIdentifier(column, row));
    readonly int timesCleared = TileData.Instance.TimesCleared;

    public readonly TileTranslation Translation = new(column, row);

    /// <summary>
    /// False if the stored tiles were cleared after the request. Such a tile must not be stored, because it would set the floating origin
    /// of the next drive.
    /// </summary>
    public bool IsWanted => TileData.Instance.TimesCleared == timesCleared;

    /// <summary>
    /// Why there is no data; null after a success. The service is the cause unless <see cref="IsTranslationFailure"/> is true.
    /// </summary>
    public string? Failure { get; private set; }
    public bool IsTranslationFailure { get; private set; }

    public IEnumerator Run(Action<byte[]> onDecompressed)
    {
        var download = new TileDownload(column, row);
        yield return download.Run();
        Failure = download.Error;
        if (download.Bytes is { } bytes)
            yield return OnWorker(() => Translation.Open(bytes));
        var isUseful = Failure is null && download.Bytes is { Length: > 0 };
        ServiceAnswers.Current.Note(ServiceAnswers.Map, download.HasAnswered, isUseful);
        if (Failure is not null)
            yield break;
        try
        {
            onDecompressed(Translation.Decompressed);
        }
        catch (Exception e)
        {
            Failure = e.Message;
            yield break;
        }
        yield return OnWorker(Translation.Translate);
        IsTranslationFailure = Failure is not null;
    }

    IEnumerator OnWorker(Action work)
    {
        var errors = new List<Exception>();
        yield return workers.Run([new("to geojson", work)], errors);
        Failure = errors is [var error, ..] ? error.Message : null;
    }

    public void Dispose() => Translation.Dispose();
}
