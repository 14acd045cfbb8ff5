/*
 * Asks a web service for the driving route between two places and turns its JSON answer into
 * points. The constructor prepares the GET request, and Run sends it as a routine and lets a
 * worker parse the bytes. The caller reads Points or Failure once the routine has ended, and
 * disposes of the object. Run also notes for ServiceAnswers whether a reply came and whether it
 * was useful, where "no road" counts as useful.
 */
using System.Collections;
using System.Globalization;
using System.Text.Json;

namespace Streethaul.Tiles;

/// <summary>One question to the directions service, and how its answer is read.</summary>
sealed class RouteRequest : IDisposable
{
    /// <summary>A way through a whole country takes less.</summary>
    const int MostBytes = 4 << 20, MostPoints = 10_000;

    const int NotFound = 404, NotUnderstood = 400;

    readonly APICallManager.Request request = new(APICallManager.Method.GET);

    /// <summary>The service works, but no road leads from one place to the other.</summary>
    bool findsNoWay;

    /// <param name="from">Latitude and longitude, as is <paramref name="to"/>.</param>
    public RouteRequest(Vector2d from, Vector2d to)
    {
        // The query wants longitude first, while x holds the latitude: (52.5, 13.4) becomes
        // 13.4,52.5. The invariant culture keeps the decimal point, since a decimal comma would
        // mix with the separator.
        var query = string.Create(CultureInfo.InvariantCulture, $"?start={from.y},{from.x}&end={to.y},{to.x}");
        request.specialURI = Config.URL_PROTOCOL + Config.API_DOMAIN_DIRECTIONS + "v2/directions/driving-car" + query;
        request.UWRequest = WebRequest.Get(request.specialURI)
            .SetHeader("Accept", "application/json, application/geo+json, application/gpx+xml, img/png;")
            .SetHeader("Accept-Language", "en-US,en;q=0.5")
            .SetHeader("Content-Type", "application/json");
    }

    /// <summary>None when there is no way, or nothing that can be read.</summary>
    public (double Longitude, double Latitude)[]? Points { get; private set; }

    /// <summary>Why there are no points.</summary>
    public string? Failure { get; private set; }

    public IEnumerator Run()
    {
        var question = request.UWRequest!;
        yield return question.Send(ServerSettings.Current.Patience);
        // Only a status of 0 skips reading; error replies are parsed as well, because their body
        // can say that there is no way.
        if (question.Status == 0)
            Failure = question.Error;
        else
            yield return Workers.Run(() => Read(question.Bytes, question.Status));
        ServiceAnswers.Current.Note(ServiceAnswers.Directions, question.Status > 0, isUseful: Points is not null || findsNoWay);
    }

    void Read(byte[] answer, int status)
    {
        try
        {
            if (answer.Length > MostBytes)
                throw new FormatException("The answer is too long.");
            using var reply = JsonDocument.Parse(answer);
            // Set before "features" is looked up, as that throws when an error reply lacks it; the
            // flag outlives the catch.
            findsNoWay = status is NotFound or NotUnderstood && reply.RootElement.TryGetProperty("error", out _);
            var features = reply.RootElement.GetProperty("features");
            // For an empty array the flag is set first, then features[0] throws and Failure is
            // filled as well.
            findsNoWay |= features.GetArrayLength() == 0;
            Points = ReadPoints(features[0].GetProperty("geometry").GetProperty("coordinates"));
        }
        catch (Exception e)
        {
            Failure = e.Message;
        }
    }

    static (double, double)[] ReadPoints(JsonElement coordinates)
    {
        if (coordinates.GetArrayLength() > MostPoints)
            throw new FormatException("The way has too many points.");
        // The array is built at once, while the JSON document is still open. One bad pair throws,
        // so Points never holds part of a way.
        return [.. coordinates.EnumerateArray().Select(pair => (Degrees(pair[0], 180), Degrees(pair[1], 90)))];
    }

    static double Degrees(JsonElement number, double most) =>
        number.GetDouble() is var degrees && Math.Abs(degrees) <= most
            ? degrees
            : throw new FormatException($"{degrees} is no place on a map.");

    public void Dispose() => request.Dispose();
}
