using System.Collections;
using System.Globalization;
using System.Text;
using System.Text.Json;

namespace Streethaul.Tiles;

/// <summary>Requests a route from the directions service and reads the answer.</summary>
sealed class RouteRequest : IDisposable
{
    // A route across a whole country stays below these limits.
    const int MostBytes = 4 << 20;
    const int MostPoints = 10_000;

    /// <summary>
    /// How far a route may begin or end from the places that were asked for, in metres. A service begins it on the nearest road. Farther
    /// away, the truck would stand where no city is built.
    /// </summary>
    const float FarthestEnd = 500;

    const int NotFound = 404;

    /// <summary>Length of the answer's beginning that is logged after a failure. It mostly tells why.</summary>
    const int LoggedLength = 200;

    readonly APICallManager.Request request = new(APICallManager.Method.GET);
    readonly Vector2d from, to;

    /// <summary>True if the service has answered that no road connects the two places.</summary>
    bool findsNoRoute;

    /// <param name="from">Latitude and longitude of the start. <paramref name="to"/> is the destination in the same form.</param>
    public RouteRequest(Vector2d from, Vector2d to)
    {
        this.from = from;
        this.to = to;
        var query = string.Create(CultureInfo.InvariantCulture, $"?start={from.y},{from.x}&end={to.y},{to.x}");
        request.specialURI = Config.URL_PROTOCOL + Config.API_DOMAIN_DIRECTIONS + "v2/directions/driving-car" + query;
        request.UWRequest = WebRequest.Get(request.specialURI)
            .SetHeader("Accept", "application/json, application/geo+json, application/gpx+xml, img/png;")
            .SetHeader("Accept-Language", "en-US,en;q=0.5")
            .SetHeader("Content-Type", "application/json");
    }

    /// <summary>The points of the route. Null if there is no route or the answer couldn't be read.</summary>
    public (double Longitude, double Latitude)[]? Points { get; private set; }

    /// <summary>Why there are no points; null after a success.</summary>
    public string? Failure { get; private set; }

    public IEnumerator Run()
    {
        var question = request.UWRequest!;
        yield return question.Send(ServerSettings.Current.Patience);
        if (question.Status == 0)
            Failure = question.Error;
        else
            yield return Workers.Run(() => Read(question.Bytes, question.Status));
        ServiceAnswers.Current.Note(ServiceAnswers.Directions, question.Status > 0, isUseful: Points is not null || findsNoRoute);
    }

    void Read(byte[] answer, int status)
    {
        try
        {
            if (answer.Length > MostBytes)
                throw new FormatException("The answer is too long.");
            using var reply = JsonDocument.Parse(answer);
            // A server that doesn't know the directions service at all may answer with an error, too, but doesn't explain it in an object.
            findsNoRoute = status == NotFound
                && reply.RootElement.TryGetProperty("error", out var error) && error.ValueKind == JsonValueKind.Object;
            var features = reply.RootElement.GetProperty("features");
            findsNoRoute |= features.GetArrayLength() == 0;
            var points = ReadPoints(features[0].GetProperty("geometry").GetProperty("coordinates"));
            if (points.Length < 2)
                throw new FormatException("The route has no line.");
            if (IsFar(points[0], from) || IsFar(points[^1], to))
                throw new FormatException("The route leads from or to another place.");
            Points = points;
        }
        catch (Exception e)
        {
            var beginning = Encoding.UTF8.GetString(answer, 0, Math.Min(answer.Length, LoggedLength));
            Failure = $"{e.Message} The service answered with status {status}: {beginning}";
        }
    }

    static (double, double)[] ReadPoints(JsonElement coordinates)
    {
        if (coordinates.GetArrayLength() > MostPoints)
            throw new FormatException("The route has too many points.");
        return [.. coordinates.EnumerateArray().Select(pair => (Degrees(pair[0], 180), Degrees(pair[1], 90)))];
    }

    static bool IsFar((double Longitude, double Latitude) end, Vector2d place)
    {
        var north = end.Latitude - place.x;
        var east = (end.Longitude - place.y) * Math.Cos(place.x * Math.PI / 180);
        return Math.Sqrt(north * north + east * east) * GeoMathHelper.EarthCircumferenceKM * 1000 / 360 > FarthestEnd;
    }

    static double Degrees(JsonElement number, double maximum)
    {
        var degrees = number.GetDouble();
        return Math.Abs(degrees) <= maximum ? degrees : throw new FormatException($"{degrees} is not a valid coordinate.");
    }

    public void Dispose() => request.Dispose();
}
