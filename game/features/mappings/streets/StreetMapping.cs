/*
 * Turns streets into lines in two passes over the features. Prepare first records every position,
 * so that StreetCorners knows where streets meet; Collect then builds each line and rounds only
 * the corners that no other position shares. The two sealed classes read different layers, and
 * only LineMapping removes duplicates at the end. The recorded corners and the running index
 * belong to one mapping instance, so Clone gives each copy its own.
 */
using System.Numerics;
using System.Text.Json;
using System.Threading;

namespace Streethaul.Features;

/// <summary>Converts those streets of one map layer that a truck may use into lines.</summary>
public abstract class StreetMapping(string header, FeatureSlot mappedSlot, string layer) : Mapping(header, mappedSlot, Streets(layer))
{
    StreetCorners corners = new();
    /// <summary>
    /// Counts on through later calls of Prepare, which doesn't reset it; only a clone starts again
    /// at 0.
    /// </summary>
    int appearanceIndex;

    internal static MapSelection Streets(string layer) =>
        new(layer, MapSelection.Lines, ["primary", "secondary", "residential", "tertiary", "service", "minor"]);

    protected override void Prepare(JsonElement[] features)
    {
        // Positions left from earlier features would count as shared and keep corners from being
        // rounded.
        corners.Clear();
        foreach (var feature in features)
            foreach (var line in new MapFeature(feature, default).Lines())
                foreach (var position in line.EnumerateArray())
                    corners.AddPosition(MapFeature.Coordinate(position));
    }

    protected override void Collect(in MapFeature feature, Tile tile, List<Feature> result)
    {
        // Skips lines with fewer than two positions: they have no segment, and rounding an empty
        // list would fail at its first point.
        foreach (var line in feature.Lines())
            if (line.GetArrayLength() > 1)
                result.Add(MakeLine(feature, line, tile));
    }

    Line MakeLine(in MapFeature feature, JsonElement positions, Tile tile)
    {
        var coordinates = new Vector2d[positions.GetArrayLength()];
        var points = new List<Vector3>(coordinates.Length + 1);
        foreach (var position in positions.EnumerateArray())
        {
            // The number of points added so far is the index of this position, so the coordinate
            // must be stored before the point is added.
            coordinates[points.Count] = MapFeature.Coordinate(position);
            points.Add(feature.Position(position));
        }
        // The coordinates stay as they are on the map, so their number can differ from that of the
        // rounded points. Increment returns the new value, so subtracting 1 gives the first line
        // index 0.
        return new Line(
            Smoothing.EnsureMinimumThreePoints(corners.Round(points, coordinates)),
            coordinates,
            feature.Text("class", ""),
            feature.GeometryType,
            feature.Text("subclass", ""),
            feature.Layer,
            feature.Text("name_en"),
            feature.Id32,
            Interlocked.Increment(ref appearanceIndex) - 1,
            tile.SceneTileCenter,
            feature.GeometryType != "LineString");
    }

    public override object Clone()
    {
        var clone = (StreetMapping)base.Clone();
        // With a shared object, Prepare on one copy would clear the positions that another still
        // needs for rounding.
        clone.corners = new();
        clone.appearanceIndex = 0;
        return clone;
    }
}

/// <summary>Creates the lines from which the game's roads are built.</summary>
public sealed class LineMapping(FeatureSlot mappedSlot) : StreetMapping("Line Mapping", mappedSlot, "transportation")
{
    /// <summary>
    /// The cast holds because Collect adds only lines.
    /// </summary>
    protected override IReadOnlyList<Feature> Finish(List<Feature> collected) =>
        DuplicateStreets.Remove(collected.ConvertAll(f => (Line)f));
}

/// <summary>Creates lines from the map's layer of street names, which contains the streets once more with their names.</summary>
public sealed class RoadNameMapping(FeatureSlot mappedSlot) : StreetMapping("Road name Mapping", mappedSlot, "transportation_name");
