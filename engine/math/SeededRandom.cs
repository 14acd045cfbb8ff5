namespace Streethaul.Engine;

/// <summary>A random generator that repeats its numbers in every run with the same seed. It is safe on all threads.</summary>
public sealed class SeededRandom(int seed) : Random
{
    readonly Random draws = new(seed);
    readonly Lock door = new();

    public override int Next() => Next(int.MaxValue);
    public override int Next(int maxValue) => Next(0, maxValue);

    public override int Next(int minValue, int maxValue)
    {
        lock (door)
            return draws.Next(minValue, maxValue);
    }

    public override double NextDouble()
    {
        lock (door)
            return draws.NextDouble();
    }

    public override float NextSingle()
    {
        lock (door)
            return draws.NextSingle();
    }

    protected override double Sample() => NextDouble();
}
