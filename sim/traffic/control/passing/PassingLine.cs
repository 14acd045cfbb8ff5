namespace Streethaul.Sim.Traffic;

/// <summary>The line on which a car drives past an abandoned vehicle and back onto its own lane.</summary>
/// <param name="Borrowed">The path of the other lane that the line uses, or -1.</param>
/// <param name="IsNarrow">Whether there is so little room that the car has to drive at walking pace.</param>
sealed record PassingLine(List<RoadAhead.Place> Places, int Borrowed, bool IsNarrow)
{
    public Vector3 End => Places[^1].Position;
}
