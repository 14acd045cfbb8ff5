namespace Streethaul.Sim.Traffic;

/// <summary>Leads a car past something.</summary>
/// <param name="Oncoming">The lane of others over which the line leads, or -1.</param>
sealed record LinePast(List<RoadAhead.Place> Places, int Oncoming, bool IsNarrow)
{
    public Vector3 End => Places[^1].Position;
}
