using System.Text.Json;

namespace Streethaul.Features;

/// <summary>
/// Converts the borders of districts. The game doesn't use them, so the tile keeps them only if one of the two flags asks for it.
/// </summary>
public sealed class BoundaryMapping(FeatureSlot mappedSlot, bool addsUnprocessed, bool addsFinalized)
    : Mapping("Boundary Mapping", mappedSlot, new MapSelection("boundary", ["MultiLineString"]))
{
    protected override void Collect(in MapFeature feature, Tile tile, List<Feature> result)
    {
        foreach (var line in feature.Coordinates.EnumerateArray())
            result.Add(new Boundary(feature.Positions(line), feature.Integer("admin_level"), feature.Integer("maritime")));
    }

    public override void AssignFeaturesToTile<T>(Tile tile, FeatureSlot slot, IReadOnlyList<T> features)
    {
        if (addsUnprocessed || addsFinalized)
            base.AssignFeaturesToTile(tile, slot, features);
    }

    public override bool IsCountable(JsonElement feature) => false;
}
