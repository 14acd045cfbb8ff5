/*
 * Tests each feature against the polygons that earlier steps put into the tile, so
 * HighlightPolygon.Slot and ImportantAreaSlot must be filled before ProcessTile runs. The polygons
 * near the route are tested before the boundary, so a feature ends up in at most one of the three
 * lists. ProcessTile only fills the lists, and FinalizeProcessing hands them to the tile.
 */
namespace Streethaul.Features;

/// <summary>Sorts features into three slots: near the route, elsewhere inside the route's boundary, and outside of it.</summary>
public sealed class TileCategorizeFeature<T>(
    FeatureSlot consumedSlot,
    FeatureSlot highlightSlot,
    FeatureSlot withinBoundsSlot,
    FeatureSlot restSlot)
    : TileStep where T : Feature
{
    readonly FeatureSlot _consumedSlot = consumedSlot,
        _highlightSlot = highlightSlot,
        _withinBoundsSlot = withinBoundsSlot,
        _restSlot = restSlot;

    List<T> highlightedFeatures = [], withinBoundsFeatures = [], remainingFeatures = [];

    public override string StepTitle => $"Add important features of slot {_highlightSlot} based on highlight polygons";

    /// <summary>If the route has no boundary, only the features near the route are kept.</summary>
    public override void ProcessTile(Tile tile, TileConfiguration configuration)
    {
        highlightedFeatures = [];
        withinBoundsFeatures = [];
        remainingFeatures = [];
        var features = tile.GetFeatures<T>(_consumedSlot) ?? [];
        var important = tile.GetFeatures<HighlightPolygon>(HighlightPolygon.ImportantAreaSlot) ?? [];
        // The loop needs the index, because the tile looks up neighbours by a feature's position
        // in the consumed slot.
        for (var i = 0; i < features.Count; i++)
        {
            var feature = features[i];
            if (tile.GetFeatureNeighbors<HighlightPolygon>(_consumedSlot, HighlightPolygon.Slot, i).Exists(p => Touches(p, feature)))
                highlightedFeatures.Add(feature);
            else if (important.Count > 0)
                (important.Exists(area => PolygonExtensions.PolygonContainsAtLeastOnePoint(area, feature.featureWorldPoints))
                    ? withinBoundsFeatures : remainingFeatures).Add(feature);
        }
    }

    /// <summary>
    /// Edges are compared because a long feature can cross the polygon without having a point in
    /// it. The point test finds features that lie wholly inside, and is the only test for point
    /// features.
    /// </summary>
    static bool Touches(HighlightPolygon polygon, T feature) =>
        feature.GetFeatureType != FeatureType.Point
            && PolygonExtensions.DoEdgeArraysIntersect(polygon.polygonEdges, feature.GetFeatureEdges())
        || PolygonExtensions.PolygonContainsAtLeastOnePoint(polygon, feature.featureWorldPoints);

    public override void FinalizeProcessing(Tile tile)
    {
        tile.AddFinalFeatures(_highlightSlot, highlightedFeatures);
        tile.AddFinalFeatures(_withinBoundsSlot, withinBoundsFeatures);
        tile.AddFinalFeatures(_restSlot, remainingFeatures);
    }

    public override object Clone() => new TileCategorizeFeature<T>(_consumedSlot, _highlightSlot, _withinBoundsSlot, _restSlot);
}
