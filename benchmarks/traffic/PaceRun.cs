using Streethaul.Sim.Samples.Debug;

namespace Streethaul.Bench;

/// <summary>
/// Watches all cars of a scene at one frame rate. If the scene has prepared traffic situations, they are started one after another.
/// </summary>
sealed class PaceRun : IDisposable
{
    /// <summary>Seconds for each situation.</summary>
    const float Situation = 20;

    readonly SeamsTown town;
    readonly float frameTime;
    readonly PaceWatches watch;
    readonly TrafficRoadDebugger[] situations;
    double nextSituation;
    int played;

    public PaceRun(string scene, int seed, float frameTime)
    {
        this.frameTime = frameTime;
        town = new SeamsTown(scene, seed);
        watch = new PaceWatches(town.Host);
        situations = [.. town.Host.FindAll<TrafficRoadDebugger>()];
    }

    public void Play(double minutes)
    {
        for (var end = town.Seconds + minutes * 60; town.Seconds < end;)
        {
            if (situations.Length > 0 && town.Seconds >= nextSituation)
                SendNextCars();
            town.Step(frameTime);
            watch.Update(frameTime);
        }
    }

    void SendNextCars()
    {
        foreach (var situation in situations)
            situation.Clear();
        town.Step(frameTime);
        situations[played++ % situations.Length].Spawn();
        // The random part keeps a situation from running exactly alike each time.
        nextSituation = town.Seconds + Situation + town.Random.NextSingle();
    }

    public void Show(string where) => watch.Show(where);

    public void Dispose() => town.Dispose();
}
