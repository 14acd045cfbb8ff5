namespace Streethaul.Engine;

/// <summary>
/// The states of one kind of figure, and the transitions between them. It refers to clips by name, since each figure has its own.
/// </summary>
public sealed record AnimatorController(IReadOnlyList<AnimatorParameter> Parameters, IReadOnlyList<AnimatorLayer> Layers);

public enum AnimatorParameterType
{
    Float,
    Int,
    Bool,

    /// <summary>A switch that stays on until a transition uses it.</summary>
    Trigger,
}

public sealed record AnimatorParameter(string Name, AnimatorParameterType Type, float Default = 0)
{
    public int Hash { get; } = NameHash.Of(Name);
}

/// <summary>A layer of states, which is applied on top of the layers before it. It starts in its first state.</summary>
public sealed record AnimatorLayer(string Name, params IReadOnlyList<AnimatorState> States)
{
    public float Weight { get; init; } = 1;

    /// <summary>The names of the bones that the layer moves, or null for all.</summary>
    public IReadOnlySet<string>? Bones { get; init; }

    /// <summary>
    /// Whether the layer's bones keep their direction in space while the bones above them move. For example, an arm continues to point
    /// at its target while the chest sways.
    /// </summary>
    public bool KeepsDirection { get; init; }

    /// <summary>Transitions from any state except their own target.</summary>
    public IReadOnlyList<AnimatorTransition> FromAny { get; init; } = [];
}

/// <param name="Motion">What is shown in this state. Null shows the layers below.</param>
public sealed record AnimatorState(string Name, AnimatorMotion? Motion = null)
{
    public int Hash { get; } = NameHash.Of(Name);

    /// <summary>The name of the parameter that sets the speed, or null.</summary>
    public string? Speed { get; init; }

    /// <summary>The transitions to other states. The first possible one is taken.</summary>
    public IReadOnlyList<AnimatorTransition> Transitions { get; init; } = [];
}

/// <summary>A transition to another state. It is taken when all its conditions are met.</summary>
public sealed record AnimatorTransition(string To, params IReadOnlyList<AnimatorCondition> Conditions)
{
    /// <summary>How often the state must have been played before; 1 is once to its end.</summary>
    public float ExitTime { get; init; }

    /// <summary>The seconds in which the new state replaces the old one.</summary>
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
