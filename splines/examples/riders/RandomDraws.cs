/*
 * Extends Random with draws from a range and from a list.
 */
namespace Streethaul.Splines.Examples;

static class RandomDraws
{
    public static float Between(this Random random, float minimum, float maximum) => minimum + (maximum - minimum) * random.NextSingle();

    /// <summary>Returns a vector with an independent random number for each axis.</summary>
    public static Vector3 Between(this Random random, Vector3 minimum, Vector3 maximum) =>
        new(random.Between(minimum.X, maximum.X), random.Between(minimum.Y, maximum.Y), random.Between(minimum.Z, maximum.Z));

    /// <summary>
    /// The list must not be empty: Next(0) returns 0, and reading entry 0 then throws.
    /// </summary>
    public static T Pick<T>(this Random random, IReadOnlyList<T> from) => from[random.Next(from.Count)];
}
