using System.Collections.Concurrent;
using Streethaul.VectorTiles;

namespace Streethaul.Maps;

/// <summary>Finds routes on the roads of one city. The roads are read at the first request.</summary>
sealed class CityRoads(string folder, MapCity city)
{
    readonly Lazy<RoadNetwork> network = new(() => RoadNetworkBuilder.Build(RoadReader.Read(folder, city)));
    readonly ConcurrentBag<MapRouteSearch> idle = [];

    public MapCity City => city;
    public RoadNetwork Network => network.Value;

    public PointOnRoad Nearest(Position position)
    {
        var (x, y) = position.TileUnits;
        return PointOnRoad.Nearest(Network, x, y);
    }

    public Route? Find(PointOnRoad start, PointOnRoad goal)
    {
        if (!idle.TryTake(out var search))
            search = new(Network);
        var route = search.Find(start, goal);
        idle.Add(search);
        return route;
    }
}

/// <summary>A position on the earth in degrees.</summary>
readonly record struct Position(double Latitude, double Longitude)
{
    const double EarthCircumference = 40075016.686;
    const double WorldUnits = (double)WebMercator.TileExtent * (1 << WebMercator.Zoom);

    public (int Column, int Row) Tile => WebMercator.TileAt(Latitude, Longitude);

    /// <summary>The position in tile units, counted from the north-western corner of the world map.</summary>
    public (double X, double Y) TileUnits
    {
        get
        {
            var (east, north) = WebMercator.ToMetres(Latitude, Longitude);
            var unit = WebMercator.TileSize() / WebMercator.TileExtent;
            return (east / unit + WorldUnits / 2, WorldUnits / 2 - north / unit);
        }
    }

    /// <summary>Real length of a tile unit at this latitude.</summary>
    public double MetresPerUnit => EarthCircumference / WorldUnits * Math.Cos(Latitude * Math.PI / 180);

    public static Position FromTileUnits(double x, double y)
    {
        var (latitude, longitude) = WebMercator.TileToDegrees(0, 0, x, y);
        return new(latitude, longitude);
    }
}
