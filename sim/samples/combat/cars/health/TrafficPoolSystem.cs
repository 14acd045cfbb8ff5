/*
 * Switches on PooledEventTag for cars whose IsPooled is set, at once if no explosion has started
 * and otherwise after the full delay.
 */
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Samples;

/// <summary>Removes wrecks some time after their explosion.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadInitGroup>]
public sealed class TrafficPoolSystem : EntitySystem
{
    /// <summary>Seconds between a car's explosion and its removal.</summary>
    public const float MAX_EXPLODE_DURATION_TIME = 10;

    Query cars = null!;

    protected override void OnCreate()
    {
        cars = Entities.Query().All<CarTag, CarStartExplodeComponent>().Off<PooledEventTag>();
        RunsOnlyWith(cars);
    }

    protected override void OnUpdate()
    {
        var now = (float)World.Time.ElapsedTime;
        foreach (var chunk in cars)
        {
            var states = chunk.Read<CarStartExplodeComponent>();
            var isPooled = chunk.Enabled<PooledEventTag>();
            // An explosion that started at 20 s is left alone at 29.9 s and marked in the first
            // update at or after 30 s. A car with IsPooled unset is never marked here.
            foreach (var i in chunk)
                if (states[i].IsPooled && (states[i].ExplodeIsEnabled != 1 || now - states[i].EnableTimeStamp >= MAX_EXPLODE_DURATION_TIME))
                    isPooled[i] = true;
        }
    }
}
