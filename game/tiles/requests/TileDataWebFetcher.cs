using System.Collections;

namespace Streethaul.Tiles;

/// <summary>Downloads many tiles. It starts at most one download every tenth of a second, to spare the map service.</summary>
public sealed class TileDataWebFetcher
{
    public sealed record TileWebRequest(GameTileID tileID, Action<byte[]> onComplete, Action<Exception> onFailed);

    const float requestCheckTime = 0.1f;

    readonly Queue<TileWebRequest> webRequestQueue = new();
    float t; // seconds since the last download was started

    public void EnqueueTileRequest(GameTileID tileID, Action<byte[]> onComplete, Action<Exception> onFailed) =>
        webRequestQueue.Enqueue(new TileWebRequest(tileID, onComplete, onFailed));

    public void Update(SceneComponent owner)
    {
        t += owner.Host.Time.Delta;
        if (t <= requestCheckTime)
            return;
        t = 0;
        Pump(owner);
    }

    void Pump(SceneComponent owner)
    {
        if (webRequestQueue.TryDequeue(out var request))
            owner.StartRoutine(RequestTileRoutine(request));
    }

    static IEnumerator RequestTileRoutine(TileWebRequest request)
    {
        var download = new TileDownload(request.tileID.X, request.tileID.Y);
        yield return download.Run();
        if (download.Bytes is { } bytes)
            request.onComplete(bytes);
        else
            request.onFailed(new IOException($"{request.tileID.GetIdentifier()}Error fetching data from API."));
    }
}
