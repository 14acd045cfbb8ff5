namespace Streethaul.Engine;

/// <summary>A random generator that repeats its numbers in every run with the same seed. It is safe on all threads.</summary>
public sealed class SeededRandom(int seed) : Random
{
    readonly Random random = new(seed);
    readonly Lock gate = new();

    public override int Next() => Next(int.MaxValue);
    public override int Next(int maxValue) => Next(0, maxValue);

    public override int Next(int minValue, int maxValue)
    {
        lock (gate)
            return random.Next(minValue, maxValue);
    }

    public override double NextDouble()
    {
        lock (gate)
            return random.NextDouble();
    }

    public override float NextSingle()
    {
        lock (gate)
            return random.NextSingle();
    }

    protected override double Sample() => NextDouble();
}
