using System.Numerics;
using System.Text.Json;

namespace Streethaul.Features;

/// <summary>
/// Converts buildings with their courtyards. The map lists clockwise outlines, each followed by its courtyards counter-clockwise.
/// </summary>
public sealed class BuildingsWithHolesMapping(FeatureSlot mappedSlot)
    : AreaMapping("Buildings (holes) Mapping", mappedSlot, new MapSelection("building", MapSelection.Areas))
{
    const string Height = "render_height";

    /// <summary>
    /// Longer rings are skipped: no real building has so many corners, and the time to build its mesh grows with their square.
    /// </summary>
    const int MostCorners = 2000;

    protected override void Collect(in MapFeature feature, Tile tile, List<Feature> result)
    {
        foreach (var ringList in feature.RingLists())
        {
            var rings = feature.Rings(ringList);
            for (var i = 0; i < rings.Count; i++)
            {
                if (IsTooLong(rings[i]) || PolygonExtensions.IsCounterClockwise(rings[i]))
                    continue;
                var holes = rings.Skip(i + 1).TakeWhile(ring => PolygonExtensions.IsCounterClockwise(ring)).ToArray();
                var area =
                    Area(feature, tile, rings[i], Array.FindAll(holes, hole => !IsTooLong(hole)), result.Count) with { Id = feature.Id32 };
                result.Add(new BuildingPolygon(
                    area,
                    feature.Integer(Height),
                    feature.Integer("render_min_height"),
                    feature.Text("colour", "#FFFFFF")));
                i += holes.Length;
            }
        }
    }

    static bool IsTooLong(Vector3[] ring) => ring.Length > MostCorners;

    /// <summary>Counts the properties as usual, but returns the average of the heights instead of counting each height.</summary>
    public override Dictionary<string, int> CountFeatures(JsonElement[] features)
    {
        var counts = base.CountFeatures(features);
        var sum = features.Sum(f => new MapFeature(f, default).Integer(Height));
        if (sum != 0)
            counts["avg_render_height"] = (int)((float)sum / features.Length);
        return counts;
    }

    protected override bool IsCounted(JsonProperty property) => !property.NameEquals(Height) && base.IsCounted(property);
}
