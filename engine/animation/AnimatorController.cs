namespace Streethaul.Engine;

/// <summary>
/// What a kind of figure can be seen doing, and when it goes from one thing to the next. Clips are named, as each build has its own.
/// </summary>
public sealed record AnimatorController(IReadOnlyList<AnimatorParameter> Parameters, IReadOnlyList<AnimatorLayer> Layers);

public enum AnimatorParameterType
{
    Float,
    Int,
    Bool,

    /// <summary>Set until a transition takes it.</summary>
    Trigger,
}

public sealed record AnimatorParameter(string Name, AnimatorParameterType Type, float Default = 0)
{
    public int Hash { get; } = NameHash.Of(Name);
}

/// <summary>Lies over the layers before it. It starts in its first state.</summary>
public sealed record AnimatorLayer(string Name, params IReadOnlyList<AnimatorState> States)
{
    public float Weight { get; init; } = 1;

    /// <summary>The names of the bones that it moves; null for all.</summary>
    public IReadOnlySet<string>? Bones { get; init; }

    /// <summary>
    /// What these bones hang on doesn't turn them: an arm goes on pointing where
    /// its clip has it, while the chest sways as the layers below say.
    /// </summary>
    public bool KeepsDirection { get; init; }

    /// <summary>They lead out of every state but their own target.</summary>
    public IReadOnlyList<AnimatorTransition> FromAny { get; init; } = [];
}

/// <param name="Motion">Null lets the layers below through.</param>
public sealed record AnimatorState(string Name, AnimatorMotion? Motion = null)
{
    public int Hash { get; } = NameHash.Of(Name);

    /// <summary>The parameter that says how fast it plays.</summary>
    public string? Speed { get; init; }

    /// <summary>The first one that can be taken is.</summary>
    public IReadOnlyList<AnimatorTransition> Transitions { get; init; } = [];
}

/// <summary>Is taken when all its conditions hold.</summary>
public sealed record AnimatorTransition(string To, params IReadOnlyList<AnimatorCondition> Conditions)
{
    /// <summary>How often the state must have played before, 1 for a whole time.</summary>
    public float ExitTime { get; init; }

    /// <summary>Seconds over which the new state comes in.</summary>
    public float Fade { get; init; } = 0.2f;
}

public readonly record struct AnimatorCondition(string Parameter, float Least, float Most)
{
    public static AnimatorCondition On(string parameter) => Is(parameter, 1);
    public static AnimatorCondition Off(string parameter) => Is(parameter, 0);
    public static AnimatorCondition Is(string parameter, float value) => new(parameter, value, value);

    public static AnimatorCondition Below(string parameter, float value) =>
        new(parameter, float.NegativeInfinity, MathF.BitDecrement(value));

    public static AnimatorCondition Above(string parameter, float value) =>
        new(parameter, MathF.BitIncrement(value), float.PositiveInfinity);

    public bool Holds(float value) => value >= Least && value <= Most;
}
