using Streethaul.App;
using Streethaul.Engine;

namespace Streethaul.Bench;

/// <summary>
/// Watches every scene in which a city starts, as somebody would who only looks. ONLY=town,square selects scenes, SEEDS=3 runs each with
/// three seeds, and SEED=7 begins with another seed. To see what is behind a fault, see <see cref="Followed"/>.
/// </summary>
static class WatchReport
{
    const double Minutes = 16;

    public static void Run()
    {
        var scenes = SceneRuns.ChosenScenes([.. StartScenes.All.Keys]);
        var seeds = SceneRuns.ChosenSeeds(usual: 1);
        if (scenes is [var scene] && seeds is [var seed])
            Watch(scene, seed);
        else
            SceneRuns.SideBySide("watch", scenes.SelectMany(_ => seeds, static (scene, seed) => new SceneRun(scene, seed)));
    }

    static void Watch(string scene, int seed)
    {
        try
        {
            using var run = new SeamsRun(scene, seed, SightRule.ForUntouchedTown());
            run.LeaveAlone(Figures.Minutes(Minutes));
            run.Show();
        }
        catch (NoCityException)
        {
            Figures.Note($"{scene} has no city");
        }
    }
}
