namespace Streethaul.Features;

/// <summary>
/// Base of mappings for areas with holes. A ring that lies inside another one is a hole, and a ring inside a hole is an area again. It
/// doesn't matter whether rings run clockwise.
/// </summary>
public abstract class ContainedRingsMapping(string header, FeatureSlot mappedSlot, string layer, string[] classes)
    : AreaMapping(header, mappedSlot, new MapSelection(layer, MapSelection.Areas, classes))
{
    protected override void Collect(in MapFeature feature, Tile tile, List<Feature> result)
    {
        foreach (var ringList in feature.RingLists())
            foreach (var group in WaterRingMapping.ClassifyRings(ringList, feature))
                result.Add(Create(Area(feature, tile, group.outerRing, group.holes, result.Count)));
    }

    protected abstract Polygon Create(MapArea area);
}

public sealed class LakeMapping(FeatureSlot mappedSlot)
    : ContainedRingsMapping("Lake Mapping", mappedSlot, "water", ["lake", "swimming_pool", "pond"])
{
    protected override Polygon Create(MapArea area) => new LakePolygon(area, 0, SoftBorder.Default);
}

public sealed class RiverMapping(FeatureSlot mappedSlot) : ContainedRingsMapping("River Mapping", mappedSlot, "water", ["river", "ocean"])
{
    protected override Polygon Create(MapArea area) => new RiverPolygon(area, 0, SoftBorder.Default);
}

public sealed class BridgeMapping(FeatureSlot mappedSlot)
    : ContainedRingsMapping("Bridge Mapping", mappedSlot, "transportation", ["bridge"])
{
    protected override Polygon Create(MapArea area) => new BridgePolygon(area, 0);
}
