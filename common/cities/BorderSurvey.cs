using System.Numerics;
using Streethaul.Driving;
using Streethaul.Engine;
using Streethaul.Features;
using Streethaul.Sim.Roads.Runtime;
using Streethaul.Tiles;

namespace Streethaul.Common;

/// <summary>Compares where streets of the map cross the border between tiles with where the traffic's roads cross it.</summary>
sealed class BorderSurvey
{
    /// <summary>
    /// Where streets of the map reach the border less than this many metres apart, the traffic may have a single road for them.
    /// </summary>
    const float OneStreet = 5.1f;

    /// <summary>Cars get from one road to the next if the two ends are at most this many metres apart.</summary>
    const float Joined = 1;

    /// <summary>All positions are relative to the middle of the tile.</summary>
    sealed record TileBorder(List<Vector3> Streets, List<Vector3> Roads, Func<Vector3, string> Where);

    readonly Dictionary<(int Column, int Row), TileBorder> tiles = [];

    public void Add(CityTile source, Tile tile, IReadOnlyList<RuntimeSegmentCustom> roads)
    {
        var square = new TileSquare(tile.SceneTileCenter.OnGround(), MappingConstants.HalfTileSize);
        var origin = TileData.Origin;
        var traces = (tile.GetFeatures<StreetTrace>(StreetTrace.Slot) ?? [])
            .ConvertAll(static trace => Array.ConvertAll(trace.featureWorldPoints, static point => point.OnGround()));
        var streets = from trace in traces
                      from line in (Vector3[][])[trace, [.. trace.Reverse()]]
                      where square.HasAtBorder(line[0]) && !EndsThere(line, traces, square)
                      select line[0] - square.Center;
        var ends = from road in roads
                   from node in road.Nodes
                   where square.HasAtBorder(node.Position)
                   select node.Position - square.Center;
        tiles[(source.Column, source.Row)] = new([.. streets], [.. ends], Where);

        string Where(Vector3 place)
        {
            var at = origin.ToCoordinate(place + square.Center);
            return $"{at.y:F5},{at.x:F5}"; // as the map tool takes them
        }
    }

    /// <summary>Whether the map's street itself ends within a few metres of the border, and meets no other street there.</summary>
    static bool EndsThere(Vector3[] line, List<Vector3[]> streets, TileSquare square) =>
        Array.TrueForAll(line, point => Vector3.Distance(point, line[0]) < OneStreet)
        && (Vector3.Distance(line[0], line[^1]) < 1
            || !square.HasAtBorder(line[^1]) && streets.Count(street => street.Contains(line[^1])) < 2);

    /// <summary>The number of the map's streets that continue in the next tile.</summary>
    public int Crossings { get; private set; }

    /// <summary>Finds streets on which cars don't get into the next tile, though the map continues them.</summary>
    public List<string> FindLoose()
    {
        List<string> loose = [];
        foreach (var ((column, row), tile) in tiles)
            foreach (var (x, z) in ((int, int)[])[(1, 0), (0, -1)])
                if (tiles.TryGetValue((column + x, row - z), out var next))
                    Compare(tile, next, new Vector3(x, 0, z) * 2 * MappingConstants.HalfTileSize, loose);
        return loose;
    }

    void Compare(TileBorder tile, TileBorder next, Vector3 offset, List<string> loose)
    {
        foreach (var street in tile.Streets)
        {
            if (!next.Streets.Exists(other => Vector3.Distance(other + offset, street) < Joined))
                continue;
            Crossings++;
            var isJoined = tile.Roads.Exists(end => Vector3.Distance(end, street) < OneStreet
                && next.Roads.Exists(other => Vector3.Distance(other + offset, end) < Joined));
            if (!isJoined)
                loose.Add(tile.Where(street));
        }
    }
}
