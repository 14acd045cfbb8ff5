/*
 * Turns plant cover on the map into polygons. The base class reads the rings, builds a MapArea and
 * passes it to Create, where each sealed class picks the polygon type and the sampling radius.
 * Apart from that, the sealed classes differ only in their header and in the classes and
 * subclasses they select.
 */
using System.Numerics;

namespace Streethaul.Features;

/// <summary>Base of mappings for areas of plants. Areas that have several parts are created without holes.</summary>
public abstract class LandcoverMapping(string header, FeatureSlot mappedSlot, string[] classes, string[]? subclasses)
    : AreaMapping(header, mappedSlot, new MapSelection("landcover", MapSelection.Areas, classes, subclasses))
{
    protected override void Collect(in MapFeature feature, Tile tile, List<Feature> result)
    {
        var isSingle = feature.GeometryType == "Polygon";
        foreach (var ringList in feature.RingLists())
        {
            var rings = new List<Vector3[]>();
            // The first ring is the outline and the rest are holes. Of three rings, a Polygon
            // keeps an outline and two holes, while a part of a MultiPolygon keeps only the
            // outline.
            foreach (var ring in ringList.EnumerateArray().Take(isSingle ? int.MaxValue : 1))
                rings.Add(feature.Ring(ring));
            // Needs at least one ring, because rings[0] is read unchecked. The index is one more
            // than the number of features collected so far, so it starts at 1 for an empty list.
            result.Add(Create(Area(feature, tile, rings[0], [.. rings.Skip(1)], result.Count + 1) with
            {
                Subclass = feature.Text("subclass", "null"),
                Id = feature.Id32,
            }));
        }
    }

    /// <summary>
    /// Creates the area. Each kind has its own sampling radius: the least distance between its trees or bushes, in metres.
    /// </summary>
    protected abstract LandcoverPolygon Create(MapArea area);
}

public sealed class FarmlandLandcoverMapping(FeatureSlot mappedSlot) : LandcoverMapping("Farmland Mapping", mappedSlot, ["farmland"], null)
{
    protected override LandcoverPolygon Create(MapArea area) => new FarmlandPolygon(area, 0, 20, SoftBorder.Default);
}

public sealed class ForestLandcoverMapping(FeatureSlot mappedSlot)
    : LandcoverMapping("Forest Mapping", mappedSlot, ["wood"], ["forest", "wood", "allotments", "meadow", "farmland"])
{
    protected override LandcoverPolygon Create(MapArea area) => new ForestPolygon(area, 0, 10, SoftBorder.Default);
}

/// <summary>
/// Shares "wood" with the forest mapping and "grass" with the grass mapping. The subclass "garden",
/// which neither of them lists, tells the features apart.
/// </summary>
public sealed class GardenLandcoverMapping(FeatureSlot mappedSlot)
    : LandcoverMapping("Garden Mapping", mappedSlot, ["grass", "playground", "wood"], ["garden"])
{
    protected override LandcoverPolygon Create(MapArea area) => new GardenPolygon(area, 0, 4, SoftBorder.Default);
}

public sealed class GrassLandcoverMapping(FeatureSlot mappedSlot)
    : LandcoverMapping("Grass Mapping", mappedSlot, ["grass", "wetland", "cemetery", "playground"], ["grass", "recreation_ground", "scrub"])
{
    protected override LandcoverPolygon Create(MapArea area) => new GrassPolygon(area, 0, 17, SoftBorder.Default);
}
