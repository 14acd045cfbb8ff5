/*
 * Compares and hashes two values as one, so that the pair can be a dictionary key. Both items take
 * part in Equals and in GetHashCode, and the two must keep agreeing.
 */
namespace Streethaul.Shell;

/// <summary>A pair of values that can be used as a key.</summary>
public readonly struct Tuple<T0, T1>(T0 first, T1 second) : IEquatable<Tuple<T0, T1>>
{
    public readonly T0 Item0 = first;
    /// <summary>
    /// The count starts at zero, so Item1 is the second value, unlike in System.Tuple.
    /// </summary>
    public readonly T1 Item1 = second;

    public static bool operator ==(Tuple<T0, T1> a, Tuple<T0, T1> b) => a.Equals(b);
    public static bool operator !=(Tuple<T0, T1> a, Tuple<T0, T1> b) => !a.Equals(b);

    public bool Equals(Tuple<T0, T1> other) => ZVUtils.GenericEquals(Item0, other.Item0) && ZVUtils.GenericEquals(Item1, other.Item1);
    public override bool Equals(object? obj) => obj is Tuple<T0, T1> other && Equals(other);
    public override int GetHashCode() => ZVUtils.CombineHashCodes(Item0!, Item1!);
    public override string ToString() => $"[{Item0}, {Item1}]";
}

public static class Tuple
{
    public static Tuple<T0, T1> Create<T0, T1>(T0 first, T1 second) => new(first, second);
}
