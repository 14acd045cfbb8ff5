namespace Streethaul.Features;

/// <summary>The streets of <see cref="LineMapping"/> with nothing rounded or left out.</summary>
public sealed class StreetTraceMapping() : Mapping("Street trace Mapping", StreetTrace.Slot, StreetMapping.Streets("transportation"))
{
    protected override void Collect(in MapFeature feature, Tile tile, List<Feature> result)
    {
        foreach (var line in feature.Lines())
            result.Add(new StreetTrace(feature.Positions(line)));
    }
}
