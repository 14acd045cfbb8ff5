/*
 * Turns land use areas into polygons. The base class splits each feature into rings and passes
 * every resulting MapArea through Add to Create, where the sealed classes choose the polygon type.
 */
using System.Numerics;

namespace Streethaul.Features;

/// <summary>
/// Base of mappings for land use, such as industry. In an area that has several parts, each ring becomes an area of its own.
/// </summary>
public abstract class LanduseMapping(string header, FeatureSlot mappedSlot, string[] classes)
    : AreaMapping(header, mappedSlot, new MapSelection("landuse", MapSelection.Areas, classes))
{
    protected override void Collect(in MapFeature feature, Tile tile, List<Feature> result)
    {
        foreach (var ringList in feature.RingLists())
        {
            var rings = feature.Rings(ringList);
            // With three rings and an empty result, a Polygon gives one area with two holes and
            // index 1. A part of a MultiPolygon gives three areas without holes, with indexes 1, 2
            // and 3. Only the first case needs a ring to exist, because it reads rings[0].
            if (feature.GeometryType == "Polygon")
                Add(feature, tile, rings[0], [.. rings.Skip(1)], result);
            else
                foreach (var ring in rings)
                    Add(feature, tile, ring, [], result);
        }
    }

    /// <summary>
    /// Replaces the 64-bit id that Area sets with the feature's Id32.
    /// </summary>
    void Add(in MapFeature feature, Tile tile, Vector3[] ring, Vector3[][] holes, List<Feature> result) =>
        result.Add(Create(Area(feature, tile, ring, holes, result.Count + 1) with { Id = feature.Id32 }));

    protected abstract LandusePolygon Create(MapArea area);
}

public sealed class IndustrialLanduseMapping(FeatureSlot mappedSlot) : LanduseMapping("Industrial Mapping", mappedSlot, ["industrial"])
{
    protected override LandusePolygon Create(MapArea area) => new IndustrialLandusePolygon(area, 0, SoftBorder.Default);
}

public sealed class ResidentialLanduseMapping(FeatureSlot mappedSlot) : LanduseMapping("Residential Mapping", mappedSlot,
[
    "residential", "university", "school", "kindergarten", "college", "neighbourhood", "retail", "theme_park", "bus_station", "track",
    "commercial", "stadium", "hospital", "library", "military", "recreation_ground",
])
{
    protected override LandusePolygon Create(MapArea area) => new ResidentialLandusePolygon(area, 0, SoftBorder.Default);
}
