/*
 * Keeps an animator's parameters of every type as floats in the controller's order, found by the
 * hash of their name. All layers share them: a layer tests a transition with Allow and calls
 * TakeTriggers when it takes it, so layers that advance later in the same frame find the trigger
 * off.
 */
namespace Streethaul.Engine;

/// <summary>The values of an animator's parameters. Setting an unknown one does nothing; reading it gives 0.</summary>
sealed class AnimatorParameters(AnimatorController controller)
{
    readonly float[] values = [.. controller.Parameters.Select(static p => p.Default)];
    readonly Dictionary<int, int> places = controller.Parameters.Select(static (p, i) => (p.Hash, i)).ToDictionary();

    public float this[int hash]
    {
        get => places.TryGetValue(hash, out var i) ? values[i] : 0;
        set
        {
            if (places.TryGetValue(hash, out var i))
                values[i] = value;
        }
    }

    /// <summary>
    /// Null gives 0, so a motion with only one parameter is weighed at Y = 0.
    /// </summary>
    public float this[string? name] => name is null ? 0 : this[NameHash.Of(name)];

    public void Reset()
    {
        for (var i = 0; i < values.Length; i++)
            values[i] = controller.Parameters[i].Default;
    }

    /// <summary>
    /// Without conditions the result is true. An unknown parameter counts as 0, so an Off condition
    /// on it holds.
    /// </summary>
    public bool Allow(AnimatorTransition transition)
    {
        for (var i = 0; i < transition.Conditions.Count; i++)
            if (!transition.Conditions[i].Holds(this[transition.Conditions[i].Parameter]))
                return false;
        return true;
    }

    public void TakeTriggers(AnimatorTransition transition)
    {
        foreach (var condition in transition.Conditions)
            if (places.TryGetValue(NameHash.Of(condition.Parameter), out var i)
                && controller.Parameters[i].Type == AnimatorParameterType.Trigger)
                values[i] = 0;
    }
}
