/*
 * Asks BuiltInServices for a driving route, finds the tiles it passes through, and draws them with
 * the route on top. The picture covers the whole rectangle around those tiles, so it also shows
 * tiles the route never enters.
 */
using System.Text;
using System.Text.Json;
using Streethaul.Maps;
using Streethaul.VectorTiles;

namespace Streethaul.Tools;

/// <summary>
/// The command "map route LONGITUDE,LATITUDE LONGITUDE,LATITUDE PICTURE.png". It draws the built-in map with the route from the first
/// position to the second.
/// </summary>
static class RouteCommand
{
    public static void Run(string[] arguments)
    {
        if (arguments.Length != 3)
            throw new UsageException("route needs a start, an end and a picture");
        var route = RequestRoute(arguments[0], arguments[1]);
        var around = Tiles(route);
        // The cities' tiles are searched together, so a route may lead from one city's map into
        // another's. The limits are inclusive.
        var tiles = MapCity.All.SelectMany(c => TileFolder.List(Path.Combine(AppContext.BaseDirectory, "cities", c.Name))).Where(t =>
            t.Column >= around.Min(a => a.Column) && t.Column <= around.Max(a => a.Column) && t.Row >= around.Min(a => a.Row)
                && t.Row <= around.Max(a => a.Row));
        var picture = new MapPicture(TileFolder.Read(tiles));
        picture.PaintRoute(route.Select(p => p.TileUnits));
        picture.Save(arguments[2]);
    }

    static List<Position> RequestRoute(string start, string end)
    {
        var answer = new BuiltInServices().Answer(new Uri($"https://built-in/ors/v2/directions/driving-car?start={start}&end={end}"));
        // The body is parsed before the status is checked, because a failed request carries its
        // message as JSON too.
        var reply = JsonDocument.Parse(answer.Body).RootElement;
        if (answer.Status != 200)
            throw new UsageException(reply.GetProperty("error").GetProperty("message").GetString()!);
        var line = reply.GetProperty("features")[0].GetProperty("geometry").GetProperty("coordinates");
        // The reply lists longitude before latitude, while Position takes latitude first, hence
        // the swapped indices.
        return [.. line.EnumerateArray().Select(p => new Position(p[1].GetDouble(), p[0].GetDouble()))];
    }

    static List<(int Column, int Row)> Tiles(List<Position> route) => [.. route.Select(p => p.Tile).Distinct()];
}
