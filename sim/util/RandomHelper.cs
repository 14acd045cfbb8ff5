namespace Streethaul.Sim;

/// <summary>Random values from the host's generator, for the main thread. Jobs use <see cref="XorShift"/> with a seed instead.</summary>
public static class RandomHelper
{
    static Random Draws => Host.CurrentRandom;

    /// <summary>The chance is in percent.</summary>
    public static bool ChanceDropped(int chance) => chance switch
    {
        > 99 => true,
        < 1 => false,
        _ => Draws.Next(100) < chance,
    };

    /// <summary>The chance is from 0 to 1.</summary>
    public static bool ChanceDropped(float chance) => chance switch
    {
        >= 1 => true,
        <= 0 => false,
        _ => Draws.NextSingle() < chance,
    };

    public static Vector3 RandomPointInBox(Vector3 center, Vector3 size)
    {
        var x = Draws.NextSingle();
        var y = Draws.NextSingle();
        var z = Draws.NextSingle();
        return center + size * (new Vector3(x, y, z) - new Vector3(0.5f));
    }
}
