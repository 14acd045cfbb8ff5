namespace Streethaul.Sim;

/// <summary>
/// Picks one of several candidates by their weights: draw a number from 0 to the sum of all weights, then call
/// <see cref="Takes"/> for each candidate until it returns true. A number of exactly 0 picks none.
/// </summary>
public struct WeightedPick(float drawn)
{
    float sum;

    public bool Takes(float weight)
    {
        var before = sum;
        sum += weight;
        return before < drawn && drawn <= sum;
    }
}
