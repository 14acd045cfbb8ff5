/*
 * Checks how BuiltInServices answers requests for map tiles and driving routes. Ask and AskRoute
 * build the addresses, and RouteIn requires success and takes the line from the JSON answer. The
 * tests share one service, except for the last, which makes its own for a folder without cities.
 */
using System.Globalization;
using System.Text.Json;
using Streethaul.Maps;
using Streethaul.VectorTiles;
using Xunit;

namespace Streethaul.Tests.Maps;

public class BuiltInServicesTest
{
    static readonly BuiltInServices Services = new();

    static ServiceAnswer Ask(string path) => Services.Answer(new Uri("https://built-in/" + path));

    /// <summary>
    /// The invariant culture keeps the decimal point, since a decimal comma would look like the
    /// separator between longitude and latitude.
    /// </summary>
    static ServiceAnswer AskRoute(FormattableString start, FormattableString end) => Ask(
        $"ors/v2/directions/driving-car?start={start.ToString(CultureInfo.InvariantCulture)}&end={end.ToString(CultureInfo.InvariantCulture)}");

    /// <summary>
    /// The tile at zoom 13 contains the first one, as 11440 / 2 = 5720 and 5470 / 2 = 2735, but
    /// isn't served. Uri resolves the dots before the service sees them, so the last row asks for
    /// services/osm-vector/secret.
    /// </summary>
    [Theory]
    [InlineData("services/osm-vector/tiles/14/11440/5470.pbf", 200, true)]
    [InlineData("services/osm-vector/tiles/14/5634/9887.pbf", 200, true)]
    [InlineData("services/osm-vector/tiles/14/0/0.pbf", 200, false)]    // open country, not an error
    [InlineData("services/osm-vector/tiles/13/5720/2735.pbf", 404, false)]
    [InlineData("services/osm-vector/tiles/14/../../secret", 404, false)]
    public void Tiles_are_found_by_their_address(string path, int status, bool hasStreets)
    {
        var answer = Ask(path);
        Assert.Equal(status, answer.Status);
        if (status == 200)
            Assert.Equal(hasStreets, VectorTile.Read(answer.Body)["transportation"] != null);
    }

    [Fact]
    public void Routes_lead_from_every_place_to_every_other_and_back()
    {
        foreach (var place in MapCity.All.SelectMany(c => c.Places))
            foreach (var (north, east) in new[] { (0.02, 0.0), (-0.01, 0.0), (0, 0.03), (0, -0.03), (0.01, 0.02) })
            {
                var there = RouteIn(AskRoute($"{place.Longitude},{place.Latitude}", $"{place.Longitude + east},{place.Latitude + north}"));
                var back = RouteIn(AskRoute($"{place.Longitude + east},{place.Latitude + north}", $"{place.Longitude},{place.Latitude}"));
                // Both directions have to snap to the same spots on the roads, even where one-way
                // streets make the ways between them differ.
                Assert.Equal(there[0], back[^1]);
                Assert.Equal(there[^1], back[0]);
                // The start may move to a road by 0.001 degrees of latitude, which is about 111
                // metres.
                Assert.InRange(Math.Abs(there[0].Latitude - place.Latitude), 0, 0.001);
                Assert.InRange(there.Count, 10, 1000);
            }
    }

    static List<(double Longitude, double Latitude)> RouteIn(ServiceAnswer answer)
    {
        Assert.Equal(200, answer.Status);
        var coordinates = JsonDocument.Parse(answer.Body)
            .RootElement.GetProperty("features")[0]
            .GetProperty("geometry")
            .GetProperty("coordinates");
        return [.. coordinates.EnumerateArray().Select(p => (p[0].GetDouble(), p[1].GetDouble()))];
    }

    /// <summary>
    /// 400 means that a parameter is missing or can't be a place, and 404 that a valid request has
    /// no result. A latitude of 90 is still valid, 91 isn't. The end in the last row does have a
    /// road nearby, or the message would complain about the end.
    /// </summary>
    [Theory]
    [InlineData("start=71.42,51.17", 400, "The parameter 'end' is missing.")]
    [InlineData("start=71.42,51.17&end=", 400, "The parameter 'end' has to be a longitude and a latitude in degrees, but is ''.")]
    [InlineData(
        "start=NaN,51.17&end=71.42,51.17",
        400,
        "The parameter 'start' has to be a longitude and a latitude in degrees, but is 'NaN,51.17'.")]
    [InlineData(
        "start=71.42,91&end=71.42,51.17",
        400,
        "The parameter 'start' has to be a longitude and a latitude in degrees, but is '71.42,91'.")]
    [InlineData("start=51.17,71.42&end=71.42,51.17", 404, "There is no road within 1000 metres of the start.")]   // swapped values
    [InlineData("start=71.42,51.17&end=71.42,90", 404, "There is no road within 1000 metres of the end.")]
    [InlineData("start=71.42,51.17&end=-56.173,-34.877", 404, "No road leads from the start to the end.")]
    public void A_missing_route_is_explained(string query, int status, string reason)
    {
        var answer = Ask("ors/v2/directions/driving-car?" + query);
        Assert.Equal(status, answer.Status);
        Assert.Equal(reason, JsonDocument.Parse(answer.Body).RootElement.GetProperty("error").GetProperty("message").GetString());
    }

    [Fact]
    public void Roads_that_cannot_be_read_are_reported()
    {
        // The constructor accepts the missing folder. The failure shows only when a route is
        // requested, as an answer instead of an exception.
        var withoutTiles = new BuiltInServices(Path.Combine(AppContext.BaseDirectory, "no cities"));
        var answer = withoutTiles.Answer(new("https://built-in/ors/v2/directions/driving-car?start=71.42,51.17&end=71.43,51.17"));
        Assert.Equal(500, answer.Status);
    }
}
