using System.Numerics;
using Streethaul.Driving;
using Streethaul.Engine;
using Streethaul.Features;
using Streethaul.Geometry;
using Streethaul.Sim.Roads.Runtime;
using Streethaul.Tiles;

namespace Streethaul.Tests.Tiles;

/// <summary>Compares where the map's streets cross from tile to tile with where the traffic's roads do.</summary>
sealed class BorderSurvey
{
    /// <summary>Metres between streets that may cross the border as one.</summary>
    const float OneStreet = 5.1f;

    /// <summary>Metres between two ends from one of which cars come to the other.</summary>
    const float Joined = 1;

    /// <summary>All places are seen from the middle of the tile.</summary>
    sealed record Side(List<Vector3> Streets, List<Vector3> Roads, Func<Vector3, string> Where);

    readonly Dictionary<(int Column, int Row), Side> tiles = [];

    public void Add(CityTile source, Tile tile, IReadOnlyList<RuntimeSegmentCustom> roads)
    {
        var square = new TileSquare(tile.SceneTileCenter.OnGround(), MappingConstants.HalfTileSize);
        var origin = TileData.Origin;
        var traces = (tile.GetFeatures<StreetTrace>(StreetTrace.Slot) ?? [])
            .ConvertAll(static trace => Array.ConvertAll(trace.featureWorldPoints, static point => point.OnGround()));
        var streets = from trace in traces
                      from way in (Vector3[][])[trace, [.. trace.Reverse()]]
                      where square.HasAtBorder(way[0]) && !EndsThere(way, traces, square)
                      select way[0] - square.Center;
        var ends = from road in roads
                   from node in road.Nodes
                   where square.HasAtBorder(node.Position)
                   select node.Position - square.Center;
        tiles[(source.Column, source.Row)] = new([.. streets], [.. ends],
            place => origin.ToCoordinate(place + square.Center) is var at ? $"{at.x:F5},{at.y:F5}" : "");
    }

    /// <summary>The map itself leads it only a few metres beyond the border, and no other street meets it there.</summary>
    static bool EndsThere(Vector3[] way, List<Vector3[]> streets, TileSquare square) =>
        Array.TrueForAll(way, point => Vector3.Distance(point, way[0]) < OneStreet)
        && (Vector3.Distance(way[0], way[^1]) < 1 || !square.HasAtBorder(way[^1]) && streets.Count(street => street.Contains(way[^1])) < 2);

    /// <summary>The map's streets that go on in the next tile.</summary>
    public int Crossings { get; private set; }

    /// <summary>Those from which cars don't get into the next tile, though both are there.</summary>
    public List<string> FindLoose()
    {
        List<string> loose = [];
        foreach (var ((column, row), tile) in tiles)
            foreach (var (x, z) in ((int, int)[])[(1, 0), (0, -1)])
                if (tiles.TryGetValue((column + x, row - z), out var next))
                    Compare(tile, next, new Vector3(x, 0, z) * 2 * MappingConstants.HalfTileSize, loose);
        return loose;
    }

    void Compare(Side tile, Side next, Vector3 way, List<string> loose)
    {
        foreach (var street in tile.Streets)
        {
            if (!next.Streets.Exists(other => Vector3.Distance(other + way, street) < Joined))
                continue;
            Crossings++;
            var isJoined = tile.Roads.Exists(end => Vector3.Distance(end, street) < OneStreet
                && next.Roads.Exists(other => Vector3.Distance(other + way, end) < Joined));
            if (!isJoined)
                loose.Add(tile.Where(street));
        }
    }
}
