/*
 * Builds the MapArea that derived mappings turn into polygons, and decides which map features they
 * count.
 */
using System.Numerics;
using System.Text.Json;

namespace Streethaul.Features;

/// <summary>Base of mappings that create polygons.</summary>
public abstract class AreaMapping(string header, FeatureSlot mappedSlot, MapSelection relevant) : Mapping(header, mappedSlot, relevant)
{
    /// <summary>
    /// Clears both class lists but keeps the selection's other criteria, so counting also covers
    /// features whose class isn't converted.
    /// </summary>
    readonly MapSelection countable = relevant with { Classes = null, Subclasses = null };

    public override bool IsCountable(JsonElement feature) => countable.Accepts(feature);

    /// <summary>
    /// A feature without a class gets the text "null", not a null reference.
    /// </summary>
    protected static MapArea Area(in MapFeature feature, Tile tile, Vector3[] ring, Vector3[][] holes, int appearanceIndex) =>
        new(ring, holes, tile.SceneTileCenter)
        {
            Layer = feature.Layer,
            Class = feature.Text("class", "null"),
            GeometryType = feature.GeometryType,
            Role = StringHelper.MAPPING_OUTER_RING,
            Id = feature.Id64,
            AppearanceIndex = appearanceIndex,
        };
}
