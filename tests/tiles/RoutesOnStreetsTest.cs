/*
 * Loads four neighbouring tiles of a city, asks for routes between randomly chosen streets in
 * them, and checks points along each route. Every point that falls in a loaded tile must lie near
 * a built road and must not count as open water. Tiles have to be fully loaded before the streets
 * are gathered, because the routes start and end on those streets. A fixed random seed keeps the
 * choice of streets the same as long as the list of streets is.
 */
using System.Numerics;
using Streethaul.App;
using Streethaul.Engine;
using Streethaul.Features;
using Streethaul.Shell;
using Streethaul.Tiles;
using Streethaul.VectorTiles;
using Xunit;
using MapCity = Streethaul.Maps.MapCity;

namespace Streethaul.Tests.Tiles;

public sealed class RoutesOnStreetsTest : IDisposable
{
    const int Routes = 25;
    /// <summary>
    /// StepMetres is the spacing of the points checked along a route. Lane is how far a point may
    /// be from a street's middle line; a distance of exactly 12 already counts as off the street.
    /// </summary>
    const float StepMetres = 10, Lane = 12;

    readonly Host host = new();

    public void Dispose() => host.Dispose();

    /// <summary>If a street were mistaken for a copy of its neighbour and removed, the driver would be led over a lawn.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void Routes_lead_along_streets_that_are_built_in_the_city(int city)
    {
        Servers.Connect(host);
        host.Load("Shell", static s =>
        {
            s.Create("Game").Add<Game>();
            s.Create("Tiles").Add<TileDataRequester>();
        });
        var place = MapCity.All[city].Places[0];
        var (column, row) = WebMercator.TileAt(place.Latitude, place.Longitude);
        // The remainder moves the column and the quotient the row, so i = 0 to 3 gives the offsets
        // (0, 0), (1, 0), (0, 1) and (1, 1).
        for (var i = 0; i < 4; i++)
            Load(column + i % 2, row + i / 2);
        var streets = new List<Road>();
        TileData.ForAllReadyTiles(tile => streets.AddRange(tile.GetFeatures<Road>(Road.Slot)!));
        var random = new Random(1);
        var looked = 0;
        for (var i = 0; i < Routes; i++)
            foreach (var point in RouteBetween(streets[random.Next(streets.Count)], streets[random.Next(streets.Count)]))
            {
                // A route may leave the four tiles on its way. No streets were gathered out there,
                // so such points are skipped instead of being reported as off the street.
                var at = TileData.Origin.ToCoordinate(point);
                if (TileData.Instance.GetReadyTileData(IdentifierAt(at)) is null)
                    continue;
                Assert.True(streets.Exists(s => IsOn(s, point)), $"The route leaves the streets at {at.y:0.00000}, {at.x:0.00000}.");
                Assert.False(
                    OpenWater.IsInWaterBesideStreets(point),
                    $"A truck on this route would be taken for one in the water at {at.y:0.00000}, {at.x:0.00000}.");
                looked++;
            }
        // Without this check the test would pass even if every point had been skipped.
        Assert.True(looked > Routes, $"Only {looked} points lie in the tiles.");
        // This known place in the river shows that the water check can answer yes at all. It lies
        // in the first city, so the second one skips it.
        if (city == 0)
            Assert.True(
                OpenWater.IsInWaterBesideStreets(TileData.Origin.ToScene(51.15794, 71.41194)),
                "The river beside the bridge counts as land.");
    }

    static string IdentifierAt(Vector2d coordinate)
    {
        var (column, row) = WebMercator.TileAt(coordinate.x, coordinate.y);
        return TileData.GetIdentifier(column, row);
    }

    void Load(int column, int row)
    {
        // The requester refuses a tile that is requested too soon after the last one.
        host.StepUntil(() => TileDataRequester.Instance.RequestTile(column, row, eTileRoutine.StandardVisualization));
        // Being ready is not enough: the wait goes on until the tile is furnished too, before the
        // next one is requested.
        host.StepUntil(() => TileData.Instance.GetReadyTileData(TileData.GetIdentifier(column, row)) is { IsFurnished: true });
    }

    List<Vector3> RouteBetween(Road from, Road to)
    {
        Vector2d[]? route = null;
        ServerCalls.FetchRoute(
            TileData.Origin.ToCoordinate(from.featureWorldPoints[0]),
            TileData.Origin.ToCoordinate(to.featureWorldPoints[0]),
            (_, found) =>
                route = found);
        host.StepUntil(() => route is not null);
        var corners = Game.Instance.simulationOperations.Simulation_TranslateCoordinatesToWorld(route!);
        var points = new List<Vector3>();
        // A piece of 25 metres gives points at 0, 10 and 20. Its end follows as the start of the
        // next piece, and the route's very last corner is left out. A piece without length gives
        // no point, so at / length never divides by zero.
        for (var i = 1; i < corners.Length; i++)
            for (float at = 0f, length = Vector3.Distance(corners[i - 1], corners[i]); at < length; at += StepMetres)
                points.Add(Vector3.Lerp(corners[i - 1], corners[i], at / length));
        return points;
    }

    static bool IsOn(Road street, Vector3 point)
    {
        for (var i = 1; i < street.featureWorldPoints.Length; i++)
        {
            var start = street.featureWorldPoints[i - 1];
            var side = street.featureWorldPoints[i] - street.featureWorldPoints[i - 1];
            // Share is the place on the piece nearest to the point, kept between its two ends. On
            // a piece from (0, 0, 0) to (100, 0, 0) the point (30, 0, 5) gives 3000 / 10000 = 0.3
            // and a distance of 5. The lower limit of 0.001 avoids a division by zero where two
            // points coincide.
            var share = Math.Clamp(Vector3.Dot(point - start, side) / Math.Max(side.LengthSquared(), 0.001f), 0, 1);
            if (Vector3.Distance(point, start + side * share) < Lane)
                return true;
        }
        return false;
    }
}
