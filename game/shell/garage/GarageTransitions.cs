namespace Streethaul.Shell;

/// <summary>Seconds before and after the change of state. <see cref="GarageState.Any"/> stands for every state.</summary>
public sealed record GarageTransition(GarageState fromState, GarageState toState, float fromDelay, float toDelay)
{
    /// <summary>Higher for a closer match; 0 for none.</summary>
    public float Score(GarageState from, GarageState to) =>
        !Matches(fromState, from) || !Matches(toState, to) ? 0 : (fromState == from ? 1 : 0.5f) + (toState == to ? 1 : 0.5f);

    static bool Matches(GarageState pattern, GarageState state) => pattern == GarageState.Any || pattern == state;
}

public sealed class GarageTransitions : AssetRecord
{
    public List<GarageTransition> blends = [];

    /// <summary>The closest match, the earlier one of equals; no delay when nothing matches.</summary>
    public void GetBlend(GarageState from, GarageState to, out float fromDelay, out float toDelay)
    {
        (fromDelay, toDelay) = (0, 0);
        var best = 0f;
        foreach (var blend in blends)
        {
            if (blend.Score(from, to) is var score && score <= best) continue;
            best = score;
            (fromDelay, toDelay) = (blend.fromDelay, blend.toDelay);
        }
    }
}
