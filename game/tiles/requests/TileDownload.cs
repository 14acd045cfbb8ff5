using System.Collections;
using Streethaul.VectorTiles;

namespace Streethaul.Tiles;

/// <summary>Downloads one tile from the map service. If there is no answer for some time, it counts as a failure.</summary>
sealed class TileDownload(int column, int row)
{
    /// <summary>The tile, which may still be compressed with gzip. Null after a failure.</summary>
    public byte[]? Bytes { get; private set; }
    public string? Error { get; private set; }

    /// <summary>True if the service has answered, even with an error.</summary>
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
