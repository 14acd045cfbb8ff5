using System.Numerics;

namespace Streethaul.Features;

/// <summary>The area of a bridge. If the map has only the bridge's line, the feature has no surface.</summary>
public sealed class BridgePolygon : Polygon
{
    public static readonly FeatureSlot
        Slot = FeatureSlot.Of<BridgePolygon>(),
        HighlightSlot = FeatureSlot.Of<BridgePolygon>("Highlight"),
        WithinBoundsSlot = FeatureSlot.Of<BridgePolygon>("WithinBounds"),
        OutOfBoundsSlot = FeatureSlot.Of<BridgePolygon>("OutOfBounds");

    public readonly bool IsLineFeature;

    public BridgePolygon(MapArea source, float renderHeight) : base(source, renderHeight)
    {
        CalculateEdges();
        CalculateArea();
        CalculateBounds();
        polygonMeshInfo = Meshing.CalculateFlatPolygonMeshingInfoWithHoles(source.Ring, source.Holes, featureCenter, renderHeight);
    }

    BridgePolygon(MapArea line) : base(line, 0) => IsLineFeature = true;

    public static BridgePolygon FromLine(MapArea line) => new(line with { Holes = [], Role = StringHelper.MAPPING_LINE });

    /// <summary>The object with which the truck collides. The visualization sets it.</summary>
    public ProceduralCollisionObject? CollisionObject { get; set; }

    public override Edge[]? GetFeatureEdges() => IsLineFeature ? null : polygonWorldEdges;
}
