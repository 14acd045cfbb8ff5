/*
 * Fills a world with the traffic systems that cars need with or without wheels; WheeledStreets
 * adds further ones afterwards.
 */
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Traffic;

namespace Streethaul.Common;

/// <summary>The systems that the start of a drive creates for cars without bodies.</summary>
static class TrafficSystems
{
    public static void Create(EntityWorld world, bool driversAreAlike)
    {
        Add<TrafficLightStateSystem>();
        Add<TrafficSpeedLimitSystem>();
        Add<TrafficAvoidanceSystem>();
        Add<TrafficCustomDestinationSystem>();
        Add<TrafficAvoidanceEventPlaybackSystem>();
        Add<TrafficSimpleMovementSystem>();
        Add<TrafficSpeedRotationSystem>();
        // The flag has to match the car template: TrafficWorld removes TrafficBehaviorComponent
        // from it when drivers are alike, and keeps it for the two behaviour systems otherwise.
        if (driversAreAlike)
            Add<TrafficInputSystem>();
        else
        {
            Add<TrafficBehaviorInitSystem>();
            Add<TrafficInputBehaviorSystem>();
        }
        Add<TrafficAvoidJamSystem>();
        Add<TrafficCullStuckedSystem>();
        Add<TrafficRecoverySystem>();

        void Add<TSystem>() where TSystem : EntitySystem =>
            world.CreateAndAddSystemUnmanaged<TSystem>();
    }
}
