namespace Streethaul.Sim.Traffic;

/// <summary>The line on which a car drives past what blocks its lane, and back onto that lane.</summary>
/// <param name="Borrowed">The path of the other lane that the line uses, or -1.</param>
/// <param name="IsSlow">Whether the car has to drive at walking pace, because there is little room or a person stands beside it.</param>
sealed record PassingLine(List<RoadAhead.Place> Places, int Borrowed, bool IsSlow)
{
    public Vector3 End => Places[^1].Position;
}
