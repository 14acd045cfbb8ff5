/*
 * Reshapes a progress value with the formula picked by the enum; each formula maps 0 to 0 and 1 to
 * 1, within rounding, and the input isn't clamped.
 */
namespace Streethaul.Splines;

public enum Easing
{
    /// <summary>
    /// Has no case of its own in the switch, so the default returns the value unchanged.
    /// </summary>
    LINJER,
    EASE_IN_SINE,
    EASE_OUT_SINE,
    EASE_IN_OUT_SINE,
    EASE_IN_QUBIC,
    EASE_OUT_QUBIC,
    /// <summary>
    /// Two cubic halves meet at 0.5, where both give 0.5; an input of 0.25 gives 0.0625.
    /// </summary>
    EASE_IN_OUT_CUBIC,
    EASE_IN_QUINT,
    EASE_IN_OUT_QUINT,
    /// <summary>
    /// Follows a quarter circle: 0.5 already gives about 0.87, and an input below 0 gives NaN.
    /// </summary>
    EASE_OUT_CIRC,
    EASE_OUT_QUINT,
}

public static class EasingUtility
{
    /// <summary>Converts a value that increases steadily from 0 to 1 to one that increases faster or slower in some parts.</summary>
    public static float EvaluateEasing(float value, Easing easing) => easing switch
    {
        Easing.EASE_IN_SINE => 1 - MathF.Cos(value * MathF.PI / 2),
        Easing.EASE_OUT_SINE => MathF.Sin(value * MathF.PI / 2),
        Easing.EASE_IN_OUT_SINE => (1 - MathF.Cos(value * MathF.PI)) / 2,
        Easing.EASE_IN_QUBIC => MathF.Pow(value, 3),
        Easing.EASE_OUT_QUBIC => 1 - MathF.Pow(1 - value, 3),
        Easing.EASE_IN_OUT_CUBIC => value < 0.5f ? 4 * MathF.Pow(value, 3) : 1 - MathF.Pow(2 - 2 * value, 3) / 2,
        Easing.EASE_IN_QUINT => MathF.Pow(value, 5),
        Easing.EASE_IN_OUT_QUINT => value < 0.5f ? 16 * MathF.Pow(value, 5) : 1 - MathF.Pow(2 - 2 * value, 5) / 2,
        Easing.EASE_OUT_CIRC => MathF.Sqrt(1 - (value - 1) * (value - 1)),
        Easing.EASE_OUT_QUINT => 1 - MathF.Pow(1 - value, 5),
        _ => value,
    };
}
