/*
 * Turns a start and an end given in a query into a driving route on the roads of one built-in
 * city. Answer checks the path, reads both positions, lets FindRoute move each to its nearest road
 * and search between them, and writes the line as GeoJSON. A helper that can't go on throws
 * NoDirectionsException, which Answer turns into an error with that status. Requests share the
 * road networks, which are built when first needed.
 */
using System.Globalization;
using System.Text;

namespace Streethaul.Maps;

/// <summary>
/// Answers requests for a route from one position to another. The answer is a line in GeoJSON format, or an error with its reason.
/// </summary>
sealed class DirectionsService(string folder)
{
    const string Path = "/ors/v2/directions/driving-car";
    const double FurthestRoad = 1000;   // metres

    readonly CityRoads[] cities = [.. MapCity.All.Select(c => new CityRoads(folder, c))];

    /// <returns>Null if the path doesn't belong to this service.</returns>
    public ServiceAnswer? Answer(string path, string query)
    {
        if (path != Path)
            return null;
        try
        {
            return ServiceAnswer.Json(GeoJson(FindRoute(Read(query, "start"), Read(query, "end"))));
        }
        catch (NoDirectionsException e)
        {
            return ServiceAnswer.Error(e.Status, e.Message);
        }
        catch (AggregateException e) when (e.InnerException is IOException or InvalidDataException)
        {
            return ServiceAnswer.Error(500, e.InnerException.Message);
        }
    }

    /// <summary>Reads a parameter of the form "name=longitude,latitude" from a query.</summary>
    static Position Read(string query, string name)
    {
        // The "=" in the prefix keeps longer names from matching. If the parameter occurs twice,
        // the first one counts.
        var text = query.TrimStart('?').Split('&').FirstOrDefault(p => p.StartsWith(name + "="))?[(name.Length + 1)..]
            ?? throw new NoDirectionsException(400, $"The parameter '{name}' is missing.");
        // Unescaped only after the split at "&", so "%2C" works as the comma, while an escaped "&"
        // can't cut the value short.
        var numbers = Uri.UnescapeDataString(text).Split(',');
        if (numbers.Length != 2 || !TryNumber(numbers[0], 180, out var longitude) || !TryNumber(numbers[1], 90, out var latitude))
            throw new NoDirectionsException(
                400,
                $"The parameter '{name}' has to be a longitude and a latitude in degrees, but is '{text}'.");
        return new(latitude, longitude);
    }

    /// <summary>
    /// The limit also rejects infinity and NaN, which TryParse accepts: a comparison with NaN is
    /// false.
    /// </summary>
    static bool TryNumber(string text, double largest, out double number) =>
        double.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out number) && Math.Abs(number) <= largest;

    List<(double X, double Y)> FindRoute(Position start, Position end)
    {
        var (roads, from) = FindRoad(start, "start");
        var (otherRoads, to) = FindRoad(end, "end");
        // Each city has its own graph, so a start and an end in different cities give null, just
        // like a failed search.
        var route = roads == otherRoads ? roads.Find(from, to) : null;
        return route?.Line(roads.Network) ?? throw new NoDirectionsException(404, "No road leads from the start to the end.");
    }

    (CityRoads Roads, PointOnRoad Point) FindRoad(Position position, string name)
    {
        foreach (var city in cities)
        {
            // Tested before Nearest, which would otherwise load the roads of a distant city.
            if (!city.City.IsNear(position.Tile.Column, position.Tile.Row))
                continue;
            var point = city.Nearest(position);
            // The distance is in tile units, whose real length depends on the latitude. It is
            // infinite in a city without roads, so the next city is tried.
            if (point.DistanceToRoad * position.MetresPerUnit <= FurthestRoad)
                return (city, point);
        }
        throw new NoDirectionsException(404, $"There is no road within {FurthestRoad} metres of the {name}.");
    }

    static string GeoJson(List<(double X, double Y)> line)
    {
        var text = new StringBuilder(
            """{"type":"FeatureCollection","features":[{"type":"Feature","properties":{},"geometry":{"type":"LineString","coordinates":[""");
        foreach (var (x, y) in line)
        {
            var position = Position.FromTileUnits(x, y);
            // The header ends with "[" and a written point with "]", so only the first point gets
            // no comma.
            if (text[^1] == ']')
                text.Append(',');
            // Seven decimals are exact to a centimetre.
            text.Append(CultureInfo.InvariantCulture, $"[{position.Longitude:0.#######},{position.Latitude:0.#######}]");
        }
        return text.Append("]}}]}").ToString();
    }
}

sealed class NoDirectionsException(int status, string reason) : Exception(reason)
{
    public int Status => status;
}
