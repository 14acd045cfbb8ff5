/*
 * Measure puts its own runner into the world while the given action runs, adds up the thread time
 * of each system over all its updates, and turns the sums into shares.
 */
using Streethaul.Entities;

namespace Streethaul.Bench;

/// <summary>Measures the time of each system of a world.</summary>
static class SystemTimes
{
    /// <summary>Shares in percent, the largest first.</summary>
    public static IEnumerable<(string System, double Share)> Measure(EntityWorld world, Action run)
    {
        var times = new Dictionary<EntitySystem, double>();
        world.Runner = system =>
        {
            // Groups are run but not timed, or the systems inside them would count twice.
            if (system is SystemGroup)
            {
                system.Update();
                return;
            }
            var start = ThreadClock.Milliseconds;
            system.Update();
            times[system] = times.GetValueOrDefault(system) + ThreadClock.Milliseconds - start;
        };
        run();
        world.Runner = null;
        var sum = times.Values.Sum();
        return times.OrderByDescending(time => time.Value).Select(time => (time.Key.GetType().Name, 100 * time.Value / sum));
    }
}
