/*
 * Turns each position of a house number feature into one HousenumberPoint with the feature's
 * texts, layer and id.
 */
using System.Numerics;

namespace Streethaul.Features;

public sealed class HousenumberMapping(FeatureSlot mappedSlot)
    : Mapping("Housenumber Mapping", mappedSlot, new MapSelection("housenumber", MapSelection.Points))
{
    protected override void Collect(in MapFeature feature, Tile tile, List<Feature> result)
    {
        // A Point holds its position directly, such as [3, 5], while the other case holds a list
        // of positions. A Point whose array doesn't have exactly two entries is still added, at
        // the zero vector.
        if (feature.GeometryType == "Point")
            result.Add(Number(feature, feature.Coordinates.GetArrayLength() == 2 ? feature.Position(feature.Coordinates) : Vector3.Zero));
        else
            foreach (var position in feature.Positions(feature.Coordinates))
                result.Add(Number(feature, position));
    }

    static HousenumberPoint Number(in MapFeature feature, Vector3 position) =>
        new(position, feature.Text("class", ""), feature.GeometryType, feature.Text("subclass", ""), feature.Layer,
            feature.Text("housenumber", ""), feature.Id64);
}
