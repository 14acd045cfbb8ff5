using System.Numerics;
using System.Text.Json;
using System.Threading;

namespace Streethaul.Features;

/// <summary>Makes lines of the streets in one layer that a truck may use.</summary>
public abstract class StreetMapping(FeatureSlot mappedSlot, string header, string layer) : FeatureMapping<Line>(mappedSlot, header)
{
    const float CornerTurn = 0.25f, CornerCut = 8;
    static readonly string[] relevantClass = ["primary", "secondary", "residential", "tertiary", "service", "minor"];

    int appearanceIndex = -1;

    public override bool IsRelevantFeature(JsonElement feature) =>
        feature.IsInLayer(layer) && feature.GeometryType() is "LineString" or "MultiLineString" && relevantClass.Contains(feature.Text("class"));

    protected override void Map(JsonElement feature, Tile tile, SceneOrigin origin, List<Line> into)
    {
        var coordinates = feature.Coordinates();
        if (feature.GeometryType() == "LineString") into.Add(MakeLine(feature, coordinates, false, tile, origin));
        else foreach (var part in coordinates.EnumerateArray()) into.Add(MakeLine(feature, part, true, tile, origin));
    }

    Line MakeLine(JsonElement feature, JsonElement positions, bool isMulti, Tile tile, SceneOrigin origin)
    {
        var coordinates = new Vector2d[positions.GetArrayLength()];
        var points = new List<Vector3>(coordinates.Length + 1);
        foreach (var position in positions.EnumerateArray())
        {
            coordinates[points.Count] = FeatureToken.Coordinate(position);
            points.Add(origin.ToScene(coordinates[points.Count]));
        }
        Smoothing.EnsureMinimumThreePoints(points);
        return new Line(Smoothing.InterpolateCorners(points, CornerTurn, CornerCut), coordinates,
            feature.Text("class") ?? "", feature.GeometryType()!, feature.Text("subclass") ?? "", layer, feature.Text("name_en"), feature.Id(),
            Interlocked.Increment(ref appearanceIndex), tile.SceneTileCenter, isMulti);
    }
}

/// <summary>Every road of the game starts here.</summary>
public sealed class LineMapping(FeatureSlot mappedSlot) : StreetMapping(mappedSlot, "Line Mapping", "transportation")
{
    protected override IReadOnlyList<Line> CleanUp(List<Line> mapped) => DuplicateStreets.Drop(mapped);

    public override object Clone() => new LineMapping(mappedSlot);
}

/// <summary>The same streets once more, as the map draws their names.</summary>
public sealed class RoadNameMapping(FeatureSlot mappedSlot) : StreetMapping(mappedSlot, "Road name Mapping", "transportation_name")
{
    public override object Clone() => new RoadNameMapping(mappedSlot);
}
