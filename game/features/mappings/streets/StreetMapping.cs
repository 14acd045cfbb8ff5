using System.Numerics;
using System.Text.Json;
using System.Threading;

namespace Streethaul.Features;

/// <summary>Makes lines of the streets in one layer that a truck may use.</summary>
public abstract class StreetMapping(string header, FeatureSlot mappedSlot, string layer)
    : Mapping(header, mappedSlot, new MapSelection(layer, MapSelection.Lines, ["primary", "secondary", "residential", "tertiary", "service", "minor"]))
{
    const float CornerTurn = 0.25f, CornerCut = 8;

    int appearanceIndex;

    protected override void Collect(in MapFeature feature, Tile tile, List<Feature> result)
    {
        if (feature.GeometryType == "LineString") result.Add(MakeLine(feature, feature.Coordinates, isMulti: false, tile));
        else foreach (var part in feature.Coordinates.EnumerateArray()) result.Add(MakeLine(feature, part, isMulti: true, tile));
    }

    Line MakeLine(in MapFeature feature, JsonElement positions, bool isMulti, Tile tile)
    {
        var coordinates = new Vector2d[positions.GetArrayLength()];
        var points = new List<Vector3>(coordinates.Length + 1);
        foreach (var position in positions.EnumerateArray())
        {
            coordinates[points.Count] = MapFeature.Coordinate(position);
            points.Add(feature.Position(position));
        }
        Smoothing.EnsureMinimumThreePoints(points);
        return new Line(Smoothing.InterpolateCorners(points, CornerTurn, CornerCut), coordinates,
            feature.Text("class", ""), feature.GeometryType, feature.Text("subclass", ""), feature.Layer, feature.Text("name_en"), feature.Id32,
            Interlocked.Increment(ref appearanceIndex) - 1, tile.SceneTileCenter, isMulti);
    }

    public override object Clone()
    {
        var clone = (StreetMapping)base.Clone();
        clone.appearanceIndex = 0;
        return clone;
    }
}

/// <summary>Every road of the game starts here.</summary>
public sealed class LineMapping(FeatureSlot mappedSlot) : StreetMapping("Line Mapping", mappedSlot, "transportation")
{
    protected override IReadOnlyList<Feature> Finish(List<Feature> collected) => DuplicateStreets.Drop(collected.ConvertAll(f => (Line)f));
}

/// <summary>The same streets once more, as the map draws their names.</summary>
public sealed class RoadNameMapping(FeatureSlot mappedSlot) : StreetMapping("Road name Mapping", mappedSlot, "transportation_name");
