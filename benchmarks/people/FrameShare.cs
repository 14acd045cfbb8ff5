using System.Diagnostics;
using Streethaul.Entities;
using Streethaul.Sim.Pedestrians;

namespace Streethaul.Bench;

/// <summary>
/// Compares a frame of the drive with one without people, drawing included. People
/// are shown and hidden in turn, so that a busy machine affects both alike.
/// </summary>
sealed class FrameShare
{
    const int Rounds = 12, FramesInRound = 20, WarmUpFrames = 200;

    readonly TimedGame game;
    readonly EntityWorld world;
    readonly List<Entity> hidden = [];
    bool hasPeople = true;

    FrameShare(TimedGame game)
    {
        this.game = game;
        world = game.Host.EntityWorld!;
        var run = world.Runner!;
        world.Runner = system =>
        {
            if (hasPeople || !PeopleMemory.IsAboutPeople(system.GetType()))
                run(system);
        };
    }

    public static double Measure()
    {
        using var game = new TimedGame("--quality", "0", "--city", "montevideo");
        game.StopOnRoad();
        return new FrameShare(game).Compare();
    }

    double Compare()
    {
        Play(WarmUpFrames);
        List<double> with = [], without = [];
        for (var round = 0; round < Rounds; round++)
        {
            with.Add(Play(FramesInRound));
            Hide();
            without.Add(Play(FramesInRound));
            Show();
        }
        return Figures.Median(with) / Figures.Median(without);
    }

    /// <summary>Returns the processor time of all threads together, in milliseconds: the software renderer draws on every core.</summary>
    double Play(int frames)
    {
        using var process = Process.GetCurrentProcess();
        var start = process.TotalProcessorTime;
        for (var i = 0; i < frames; i++)
            game.Frame(hurries: true);
        process.Refresh();
        return (process.TotalProcessorTime - start).TotalMilliseconds;
    }

    void Hide()
    {
        hasPeople = false;
        hidden.AddRange(world.Entities.Query().All<PedestrianMovementSettings, MeshInstance>().ToArray());
        foreach (var person in hidden)
            world.Entities.SetEnabled<MeshInstance>(person, false);
    }

    void Show()
    {
        foreach (var person in hidden)
            world.Entities.SetEnabled<MeshInstance>(person, true);
        hidden.Clear();
        hasPeople = true;
    }
}
