using System.Globalization;
using System.Text;

namespace Streethaul.Maps;

/// <summary>
/// Answers with the way from one position to another as a line of a GeoJSON document, or with the reason why there is none.
/// </summary>
sealed class DirectionsService(string folder)
{
    const string Path = "/ors/v2/directions/driving-car";
    const double FurthestRoad = 1000;   // metres

    readonly CityRoads[] cities = [.. City.All.Select(c => new CityRoads(folder, c))];

    /// <returns>Nothing when the path is not this service's.</returns>
    public ServiceAnswer? Answer(string path, string query)
    {
        if (path != Path)
            return null;
        try
        {
            return ServiceAnswer.Json(GeoJson(FindWay(Read(query, "start"), Read(query, "end"))));
        }
        catch (NoDirectionsException e)
        {
            return ServiceAnswer.Error(e.Status, e.Message);
        }
        catch (Exception e) when (e is IOException or InvalidDataException)
        {
            return ServiceAnswer.Error(500, e.Message);
        }
    }

    /// <summary>Reads "name=longitude,latitude" out of a query.</summary>
    static Position Read(string query, string name)
    {
        var text = query.TrimStart('?').Split('&').FirstOrDefault(p => p.StartsWith(name + "="))?[(name.Length + 1)..]
            ?? throw new NoDirectionsException(400, $"The parameter '{name}' is missing.");
        var numbers = Uri.UnescapeDataString(text).Split(',');
        if (numbers.Length != 2 || !TryNumber(numbers[0], 180, out var longitude) || !TryNumber(numbers[1], 90, out var latitude))
            throw new NoDirectionsException(
                400,
                $"The parameter '{name}' has to be a longitude and a latitude in degrees, but is '{text}'.");
        return new(latitude, longitude);
    }

    static bool TryNumber(string text, double largest, out double number) =>
        double.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out number) && Math.Abs(number) <= largest;

    List<(double X, double Y)> FindWay(Position start, Position end)
    {
        var (roads, from) = FindRoad(start, "start");
        var (otherRoads, to) = FindRoad(end, "end");
        var route = roads == otherRoads ? roads.Find(from, to) : null;
        return route?.Line(roads.Network) ?? throw new NoDirectionsException(404, "No road leads from the start to the end.");
    }

    (CityRoads Roads, RoadSpot Spot) FindRoad(Position position, string name)
    {
        foreach (var city in cities)
        {
            if (!city.City.IsNear(position.Tile.Column, position.Tile.Row))
                continue;
            var spot = city.Nearest(position);
            if (spot.Away * position.MetresPerUnit <= FurthestRoad)
                return (city, spot);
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
            if (text[^1] == ']')
                text.Append(',');
            // seven decimals are a centimetre
            text.Append(CultureInfo.InvariantCulture, $"[{position.Longitude:0.#######},{position.Latitude:0.#######}]");
        }
        return text.Append("]}}]}").ToString();
    }
}

sealed class NoDirectionsException(int status, string reason) : Exception(reason)
{
    public int Status => status;
}
