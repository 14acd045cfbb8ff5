using System.Collections.Concurrent;
using Streethaul.VectorTiles;

namespace Streethaul.Maps;

/// <summary>Answers where the roads of one city lead. They are read when somebody asks for the first time.</summary>
sealed class CityRoads(string folder, City city)
{
    readonly Lazy<RoadNetwork> network = new(() => RoadNetworkBuilder.Build(RoadReader.Read(folder, city)));
    readonly ConcurrentBag<RouteSearch> idle = [];

    public City City => city;
    public RoadNetwork Network => network.Value;

    public RoadSpot Nearest(Position position)
    {
        var (x, y) = position.TileUnits;
        return RoadSpot.Nearest(Network, x, y);
    }

    public Route? Find(RoadSpot start, RoadSpot goal)
    {
        if (!idle.TryTake(out var search))
            search = new(Network);
        var route = search.Find(start, goal);
        idle.Add(search);
        return route;
    }
}

/// <summary>A position in degrees.</summary>
readonly record struct Position(double Latitude, double Longitude)
{
    const double EarthCircumference = 40075016.686;
    const double WorldUnits = (double)WebMercator.TileExtent * (1 << WebMercator.Zoom);

    public (int Column, int Row) Tile => WebMercator.TileAt(Latitude, Longitude);

    /// <summary>Counted from the world map's north-western corner.</summary>
    public (double X, double Y) TileUnits
    {
        get
        {
            var (east, north) = WebMercator.ToMetres(Latitude, Longitude);
            var unit = WebMercator.TileSize() / WebMercator.TileExtent;
            return (east / unit + WorldUnits / 2, WorldUnits / 2 - north / unit);
        }
    }

    /// <summary>Real length of a tile unit around here.</summary>
    public double MetresPerUnit => EarthCircumference / WorldUnits * Math.Cos(Latitude * Math.PI / 180);

    public static Position FromTileUnits(double x, double y)
    {
        var (latitude, longitude) = WebMercator.TileToDegrees(0, 0, x, y);
        return new(latitude, longitude);
    }
}
