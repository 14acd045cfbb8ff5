namespace Streethaul.Sim;

/// <summary>
/// Chooses among candidates by their weight: draw a number from 0 to the sum of all weights, then ask for each candidate in turn.
/// A number of exactly 0 chooses none.
/// </summary>
public struct WeightedPick(float drawn)
{
    float sum;

    public bool Takes(float weight)
    {
        float before = sum;
        sum += weight;
        return before < drawn && drawn <= sum;
    }
}
