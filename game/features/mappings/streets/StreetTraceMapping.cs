namespace Streethaul.Features;

/// <summary>
/// Converts the same streets as <see cref="LineMapping"/>, but keeps their exact points: without rounding, and with all duplicates.
/// </summary>
public sealed class StreetTraceMapping() : Mapping("Street trace Mapping", StreetTrace.Slot, StreetMapping.Streets("transportation"))
{
    protected override void Collect(in MapFeature feature, Tile tile, List<Feature> result)
    {
        foreach (var line in feature.Lines())
            result.Add(new StreetTrace(feature.Positions(line)));
    }
}
