namespace Streethaul.Splines.Examples;

static class RandomDraws
{
    public static float Between(this Random random, float least, float most) => least + (most - least) * random.NextSingle();

    /// <summary>Returns a vector with an independent random number for each axis.</summary>
    public static Vector3 Between(this Random random, Vector3 least, Vector3 most) =>
        new(random.Between(least.X, most.X), random.Between(least.Y, most.Y), random.Between(least.Z, most.Z));

    public static T Pick<T>(this Random random, IReadOnlyList<T> from) => from[random.Next(from.Count)];
}
