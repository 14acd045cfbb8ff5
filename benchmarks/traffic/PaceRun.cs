using Streethaul.Sim.Samples.Debug;

namespace Streethaul.Bench;

/// <summary>
/// Watches all cars of a scene at one rate of pictures. Where situations are played on request, it asks for one after the other.
/// </summary>
sealed class PaceRun : IDisposable
{
    /// <summary>Seconds for one of them.</summary>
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
        for (double end = town.Seconds + minutes * 60; town.Seconds < end;)
        {
            if (situations.Length > 0 && town.Seconds >= nextSituation)
                SendNextCars();
            town.Step(frameTime);
            watch.Look(frameTime);
        }
    }

    void SendNextCars()
    {
        foreach (var situation in situations)
            situation.Clear();
        town.Step(frameTime);
        situations[played++ % situations.Length].Spawn();
        // Cars come at another moment between two pictures each time.
        nextSituation = town.Seconds + Situation + town.Dice.NextSingle();
    }

    public void Show(string where) => watch.Show(where);

    public void Dispose() => town.Dispose();
}
