using Streethaul.Engine;

namespace Streethaul.Bench;

/// <summary>
/// Searches for faults where one system takes people and cars over from another. Each scene runs with five seeds while something is done to
/// its people and cars every second. ONLY=town,steer runs other scenes, SEED=7 only one seed, and ACTIONS=shot,sent selects what is done.
/// ./bench watch runs all scenes undisturbed.
/// </summary>
static class SeamsReport
{
    const int Seeds = 5;
    const double Minutes = 10;

    static readonly string[] usual =
    [
        "town", "square", "square-objects-near", "square-mesh", "cars-scene", "cars-wheels", "transit", "traffic-rules", "on-foot", "road",
    ];

    public static void Run()
    {
        var scenes = SceneRuns.ChosenScenes(usual);
        var seeds = SceneRuns.ChosenSeeds(Seeds);
        var actions = Environment.GetEnvironmentVariable("ACTIONS") ?? Disturbances.All;
        if (scenes is [var scene] && seeds is [var seed])
            Disturb(scene, seed, actions);
        else
            SceneRuns.SideBySide("seams", scenes.SelectMany(_ => seeds, (scene, seed) => new SceneRun(scene, seed, actions)));
    }

    static void Disturb(string scene, int seed, string actions)
    {
        using var run = new SeamsRun(scene, seed, SightRule.ForDisturbedTown());
        run.Disturb(Figures.Minutes(Minutes), Disturbances.Named(actions));
        run.Show();
    }
}
