/*
 * Measures what traffic costs by playing the same street in several games, each first with its
 * cars and then without them. For each half, Measure lets Play run the frames, then reads the
 * costs per system and takes a picture to count draw calls. RemoveCars has to come between the two
 * halves, because it changes the game for good: the cars are destroyed and their systems no longer
 * run.
 */
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Traffic;

namespace Streethaul.Bench;

/// <summary>
/// Measures a busy street around a standing truck, first with all cars and then without. Other programs can slow the game down for minutes,
/// since they use the same memory. So it is played several times, and each half counts as it was in the fastest game.
/// </summary>
static class CarsCost
{
    const int Games = 4, WarmUpFrames = 600, Frames = 1200, SystemsShown = 8;

    /// <param name="Frame">Milliseconds that the main thread needs for the median frame.</param>
    readonly record struct Half(int Cars, double Frame, int DrawCalls, (string Name, double Milliseconds)[] Systems);

    public static void Run()
    {
        var games = Enumerable.Range(0, Games).Select(static _ => PlayBothHalves()).ToArray();
        // The two halves are chosen separately, so they may come from different games. Car count,
        // draw calls and systems belong to the same half as the chosen frame time.
        var withCars = games.Select(static game => game.WithCars).MinBy(static half => half.Frame);
        var without = games.Select(static game => game.Without).MinBy(static half => half.Frame);

        Figures.Note(
            $"{withCars.Cars} cars, {withCars.Frame:0.00} ms against {without.Frame:0.00} ms for the main thread's part of the median frame, {withCars.DrawCalls} draw calls against {without.DrawCalls}");
        Figures.Show("time for all traffic in the median frame", withCars.Frame - without.Frame, 2, "ms");
        foreach (var (name, milliseconds) in withCars.Systems)
            Figures.Tell($"  {name}, on average", milliseconds, "ms");
        Figures.Show("draw calls for all traffic", withCars.DrawCalls - without.DrawCalls, 60, "");
    }

    static (Half WithCars, Half Without) PlayBothHalves()
    {
        using var game = new TimedGame("--quality", "3", "--city", "montevideo");
        game.StopOnRoad();
        var cars = game.Host.EntityWorld!.Entities.Query().All<TrafficTag>();
        var withCars = Measure(game, cars);
        RemoveCars(game.Host.EntityWorld!, cars);
        return (withCars, Measure(game, cars));
    }

    static Half Measure(TimedGame game, Query cars)
    {
        var frame = Play(game);
        // Play forgets the costs of the warm-up, so these sums cover the measured frames alone.
        // Divided by Frames they are means: 2400 ms over 1200 frames is 2 ms.
        var systems = game.Costs.Shares.Where(share => share.Key is Type type && IsAboutCars(type))
            .OrderByDescending(share => share.Value.Milliseconds)
            .Take(SystemsShown)
            .Select(share => (FrameCosts.NameOf(share.Key), share.Value.Milliseconds / Frames)).ToArray();
        return new Half(cars.Count, frame, new PictureTaker().Take(game.Host).Views.Sum(static view => view.Runs.Count), systems);
    }

    static double Play(TimedGame game)
    {
        for (var i = 0; i < WarmUpFrames; i++)
            game.Frame(hurries: true);
        game.Costs.Forget();
        // Enumerating the range is what plays the game, one frame for each number.
        return Figures.Median([.. Enumerable.Range(0, Frames).Select(_ => game.Frame(hurries: true).Whole)]);
    }

    static void RemoveCars(EntityWorld world, Query cars)
    {
        var run = world.Runner!;
        // The wrapper hands every other system to the previous runner. Without it the systems for
        // cars would still take time in the second half, and could spawn new cars.
        world.Runner = system =>
        {
            if (!IsAboutCars(system.GetType()))
                run(system);
        };
        // Works on a copy, since destroying a car changes what the query finds.
        foreach (var car in cars.ToArray())
            PoolEntityUtils.DestroyEntity(world.Entities, car);
    }

    /// <summary>
    /// Nested namespaces match too, and a type without a namespace doesn't count.
    /// </summary>
    static bool IsAboutCars(Type system) =>
        system.Namespace is { } area && (area.StartsWith("Streethaul.Sim.Traffic") || area.StartsWith("Streethaul.Sim.Vehicles"));
}
