using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Traffic;

namespace Streethaul.Bench;

/// <summary>Measures a busy street around a standing truck, first with all cars and then without.</summary>
static class CarsCost
{
    const int WarmUpFrames = 600, Frames = 1200, SystemsShown = 8;

    public static void Run()
    {
        using var game = new TimedGame("--quality", "3", "--city", "montevideo");
        game.StopOnRoad();

        var taker = new PictureTaker();
        var cars = game.Host.EntityWorld!.Entities.Query().All<TrafficTag>();
        var withCars = Play(game);
        var count = cars.Count;
        var systems = game.Costs.Shares.Where(share => share.Key is Type type && IsAboutCars(type))
            .OrderByDescending(share => share.Value.Milliseconds)
            .Take(SystemsShown)
            .Select(share => (FrameCosts.NameOf(share.Key), share.Value.Milliseconds / Frames)).ToArray();
        var callsWithCars = CountCalls(taker, game.Host);
        RemoveCars(game.Host.EntityWorld!, cars);
        var without = Play(game);
        var callsWithout = CountCalls(taker, game.Host);

        Figures.Note(
            $"{count} cars, {withCars:0.00} ms against {without:0.00} ms for the main thread's part of the median frame, {callsWithCars} draw calls against {callsWithout}");
        Figures.Show("time for all traffic in the median frame", withCars - without, 2, "ms");
        foreach (var (who, milliseconds) in systems)
            Figures.Tell($"  {who}, on average", milliseconds, "ms");
        Figures.Show("draw calls for all traffic", callsWithCars - callsWithout, 60, "");
    }

    static double Play(TimedGame game)
    {
        for (var i = 0; i < WarmUpFrames; i++)
            game.Frame(hurries: true);
        game.Costs.Forget();
        return Figures.Median([.. Enumerable.Range(0, Frames).Select(_ => game.Frame(hurries: true).Whole)]);
    }

    static int CountCalls(PictureTaker taker, Host host) => taker.Take(host).Views.Sum(view => view.Runs.Count);

    static void RemoveCars(EntityWorld world, Query cars)
    {
        var run = world.Runner!;
        world.Runner = system =>
        {
            if (!IsAboutCars(system.GetType()))
                run(system);
        };
        foreach (var car in cars.ToArray())
            PoolEntityUtils.DestroyEntity(world.Entities, car);
    }

    static bool IsAboutCars(Type system) =>
        system.Namespace is { } area && (area.StartsWith("Streethaul.Sim.Traffic") || area.StartsWith("Streethaul.Sim.Vehicles"));
}
