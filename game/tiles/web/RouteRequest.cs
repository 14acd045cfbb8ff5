using System.Globalization;
using System.Text.Json;

namespace Streethaul.Tiles;

/// <summary>One question to the directions service, and how its answer is read.</summary>
sealed class RouteRequest : IDisposable
{
    readonly APICallManager.Request request = new(APICallManager.Method.GET);

    /// <param name="from">Latitude and longitude, as is <paramref name="to"/>.</param>
    public RouteRequest(Vector2d from, Vector2d to)
    {
        var query = string.Create(CultureInfo.InvariantCulture, $"?start={from.y},{from.x}&end={to.y},{to.x}");
        request.specialURI = Config.URL_PROTOCOL + Config.API_DOMAIN_DIRECTIONS + "v2/directions/driving-car" + query;
        request.UWRequest = WebRequest.Get(request.specialURI)
            .SetHeader("Accept", "application/json, application/geo+json, application/gpx+xml, img/png;")
            .SetHeader("Accept-Language", "en-US,en;q=0.5")
            .SetHeader("Content-Type", "application/json");
    }

    public WebRequest Send() => request.UWRequest!.Send();

    /// <summary>The status doesn't matter: an error's answer holds no route, so reading it fails.</summary>
    public (double Longitude, double Latitude)[] Read()
    {
        using var reply = JsonDocument.Parse(request.UWRequest!.Text);
        var coordinates = reply.RootElement.GetProperty("features")[0].GetProperty("geometry").GetProperty("coordinates");
        return [.. coordinates.EnumerateArray().Select(pair => (pair[0].GetDouble(), pair[1].GetDouble()))];
    }

    public void Dispose() => request.Dispose();
}
