using System.Collections;

namespace Streethaul.Tiles;

/// <summary>Downloads many tiles. It starts at most one download every tenth of a second, to spare the map service.</summary>
public sealed class TileDataWebFetcher
{
    public sealed record TileWebRequest(GameTileID tileID, Action<byte[]> onComplete, Action<Exception> onFailed);

    const float SecondsBetweenDownloads = 0.1f;

    /// <summary>How often a tile is requested if the service answers with errors.</summary>
    const int MostAttempts = 3;
    const float SecondsBetweenAttempts = 1;

    readonly Queue<TileWebRequest> webRequestQueue = new();
    float sinceCheck;

    public void EnqueueTileRequest(GameTileID tileID, Action<byte[]> onComplete, Action<Exception> onFailed) =>
        webRequestQueue.Enqueue(new TileWebRequest(tileID, onComplete, onFailed));

    public void Update(SceneComponent owner)
    {
        sinceCheck += owner.Host.Time.Delta;
        if (sinceCheck <= SecondsBetweenDownloads)
            return;
        sinceCheck = 0;
        Pump(owner);
    }

    void Pump(SceneComponent owner)
    {
        if (webRequestQueue.TryDequeue(out var request))
            owner.StartRoutine(RequestTileRoutine(request));
    }

    /// <summary>
    /// Repeats a failed request, because a drive on a prepared route needs every tile. A service that doesn't answer at all
    /// isn't asked again: that alone takes half a minute.
    /// </summary>
    static IEnumerator RequestTileRoutine(TileWebRequest request)
    {
        var download = new TileDownload(request.tileID.X, request.tileID.Y);
        yield return download.Run();
        for (var attempt = 1; attempt < MostAttempts && download is { Bytes: null, HasAnswered: true }; attempt++)
        {
            Log.Info($"Map tile {request.tileID.GetIdentifier()} is requested again: {download.Error}");
            yield return new WaitSeconds(SecondsBetweenAttempts);
            download = new TileDownload(request.tileID.X, request.tileID.Y);
            yield return download.Run();
        }
        if (download.Bytes is { } bytes)
            request.onComplete(bytes);
        else
            request.onFailed(new IOException($"{request.tileID.GetIdentifier()}Error fetching data from API."));
    }
}
