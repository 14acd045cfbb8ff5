namespace Streethaul.Util;

/// <summary>A change from one state to another. The value 0 matches every state.</summary>
public readonly record struct FromTo<TState>(TState fromState, TState toState) where TState : struct, Enum
{
    static readonly EqualityComparer<TState> same = EqualityComparer<TState>.Default;

    public bool Matches(TState from, TState to) => Fits(fromState, from) && Fits(toState, to);

    /// <summary>Higher for a closer match, and 0 if there is none.</summary>
    public float Score(TState from, TState to) =>
        Matches(from, to) ? (same.Equals(fromState, from) ? 1 : 0.5f) + (same.Equals(toState, to) ? 1 : 0.5f) : 0;

    static bool Fits(TState pattern, TState state) => same.Equals(pattern, default) || same.Equals(pattern, state);
}

/// <summary>Seconds to wait before and after a change of state.</summary>
public sealed record StateTransition<TState>(TState fromState, TState toState, float fromDelay, float toDelay) where TState : struct, Enum;

public sealed class StateTransitions<TState> : AssetRecord where TState : struct, Enum
{
    public List<StateTransition<TState>> blends = [];

    /// <summary>
    /// Returns the delays of the closest match, or of the first one if several are equally close. Without a match there is no delay.
    /// </summary>
    public void GetBlend(TState from, TState to, out float fromDelay, out float toDelay)
    {
        fromDelay = 0;
        toDelay = 0;
        var best = 0f;
        foreach (var blend in blends)
        {
            var score = new FromTo<TState>(blend.fromState, blend.toState).Score(from, to);
            if (score <= best)
                continue;
            best = score;
            fromDelay = blend.fromDelay;
            toDelay = blend.toDelay;
        }
    }
}
