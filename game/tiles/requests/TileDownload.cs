using System.Collections;
using Streethaul.VectorTiles;

namespace Streethaul.Tiles;

/// <summary>Asks the map service for one tile. An answer that never comes counts as a failure after a while.</summary>
sealed class TileDownload(int column, int row)
{
    /// <summary>Plain, or packed with gzip; none after a failure.</summary>
    public byte[]? Bytes { get; private set; }
    public string? Error { get; private set; }

    /// <summary>Also when the service has refused.</summary>
    public bool HasAnswered { get; private set; }

    public IEnumerator Run()
    {
        using var request = Prepare().Send(ServerSettings.Current.Patience);
        yield return request;
        HasAnswered = request.Status > 0;
        if (request.Result != WebResult.Success)
            Error = request.Error;
        else if (PackedAnswer.From(request.Bytes, request.Header("Content-Encoding")) is { } packed)
            yield return Workers.Run(() => Unpack(packed));
        else
            Bytes = request.Bytes;
    }

    void Unpack(PackedAnswer packed)
    {
        try
        {
            Bytes = packed.Unpack();
        }
        catch (Exception e)
        {
            Error = e.Message;
        }
    }

    WebRequest Prepare() =>
        WebRequest.Get(
            $"{Config.URL_PROTOCOL}{Config.API_DOMAIN_MAPDATA}/services/osm-vector/tiles/{MappingConstants.ZOOM_LEVEL}/{column}/{row}.pbf")
            .SetHeader("Accept", "*/*")
            .SetHeader("Accept-Encoding", "gzip, deflate, br, zstd")
            .SetHeader("Accept-Language", "en-US,en;q=0.5")
            .SetHeader("Priority", "u=4")
            .SetHeader("Referer", ServerSettings.Current.WebSite);
}
