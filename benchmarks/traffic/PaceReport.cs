using System.Globalization;

namespace Streethaul.Bench;

/// <summary>
/// How cars get on in the towns and round a truck that drives through the cities, and what they do to each other where pictures come
/// slowly. ONLY=town or ONLY=Astana picks one, SEED=7 a seed, PICTURES=10 how many a town gets a second.
/// </summary>
static class PaceReport
{
    static readonly string[] scenes = ["road-debugger", "traffic-rules", "town"];

    public static void Run()
    {
        int[] seeds = Environment.GetEnvironmentVariable("SEED") is { } seed ? [int.Parse(seed)] : [1, 2, 3];
        string[] places = Environment.GetEnvironmentVariable("ONLY") is { } place
            ? [place]
            : [.. scenes, .. PaceDrive.Cities.Select(city => city.Name)];
        foreach (string name in places)
            foreach (int number in seeds)
                if (PaceDrive.Cities.Any(city => city.Name == name))
                    PaceDrive.Run(name, number, Figures.Minutes(5));
                else
                    foreach (float pictures in Rates())
                        Run(name, number, pictures);
    }

    static float[] Rates() =>
        Environment.GetEnvironmentVariable("PICTURES") is { } chosen ? [float.Parse(chosen, CultureInfo.InvariantCulture)] : [30, 10];

    static void Run(string scene, int seed, float pictures)
    {
        using var run = new PaceRun(scene, seed, 1 / pictures);
        run.Play(Figures.Minutes(5));
        run.Show($"{scene}, seed {seed}, {pictures:0} pictures a second: ");
    }
}
