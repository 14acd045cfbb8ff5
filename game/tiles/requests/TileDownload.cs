using System.Collections;
using System.Diagnostics;

namespace Streethaul.Tiles;

/// <summary>Asks the map service for one tile. An answer that never comes counts as a failure after a while.</summary>
sealed class TileDownload(int column, int row)
{
    public static readonly TimeSpan Patience = TimeSpan.FromSeconds(30);

    /// <summary>As they came, packed or not; none after a failure.</summary>
    public byte[]? Bytes { get; private set; }
    public string? Error { get; private set; }

    public IEnumerator Run(TimeSpan patience)
    {
        using var request = Prepare().Send();
        var waiting = Stopwatch.StartNew();
        while (!request.IsDone)
        {
            if (waiting.Elapsed > patience)
            {
                Error = $"no answer within {patience.TotalSeconds:0} seconds";
                yield break;
            }
            yield return null;
        }
        if (request.Result == WebResult.Success)
            Bytes = request.Bytes;
        else
            Error = request.Error;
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
