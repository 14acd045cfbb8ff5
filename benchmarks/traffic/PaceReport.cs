using System.Globalization;

namespace Streethaul.Bench;

/// <summary>
/// Measures how well traffic moves in the towns and around a truck in the cities, and how often cars collide at low frame rates.
/// ONLY=town or ONLY=Astana selects one, SEED=7 sets the seed, and PICTURES=10 sets the frames a second of a town.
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
        foreach (var name in places)
            foreach (var number in seeds)
                if (PaceDrive.Cities.Any(city => city.Name == name))
                    PaceDrive.Run(name, number, Figures.Minutes(5));
                else
                    foreach (var pictures in Rates())
                        Run(name, number, pictures);
    }

    static float[] Rates() =>
        Environment.GetEnvironmentVariable("PICTURES") is { } chosen ? [float.Parse(chosen, CultureInfo.InvariantCulture)] : [30, 10];

    static void Run(string scene, int seed, float pictures)
    {
        using var run = new PaceRun(scene, seed, 1 / pictures);
        run.Play(Figures.Minutes(5));
        run.Show($"{scene}, seed {seed}, {pictures:0} frames a second: ");
    }
}
