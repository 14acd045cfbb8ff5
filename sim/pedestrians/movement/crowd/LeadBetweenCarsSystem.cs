using Streethaul.Sim.Npc;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Pedestrians;

/// <summary>
/// Finds a path past the cars for pedestrians who are stuck between them on a road. Otherwise pedestrians and cars would wait for each
/// other for ever.
/// </summary>
[CreatedOnRequest]
[RunsIn<PreEarlyJobGroup>]
[RunsAfter<ProgressSystem>]
public sealed class LeadBetweenCarsSystem : EntitySystem
{
    const float BetweenSearches = 0.5f; // seconds

    /// <summary>Distance in metres from the straight line to the target within which a car blocks it.</summary>
    const float Margin = 0.5f;

    readonly PathBetweenCars pathSearch = new();
    Query walkers = null!, playersVehicles = null!;
    MultiMap<int, CarHashEntityComponent>? cars;
    float now;

    /// <summary>PERF: only one path is searched in a frame, for the pedestrian who has waited longest.</summary>
    Entity nextToSearch;
    float nextSearch;

    protected override void OnCreate()
    {
        walkers = Entities.Query().All<CrowdIntent, WalkProgress, NavAgentSteeringComponent>();
        playersVehicles = PlayersVehicles.Find(Entities);
        RunsOnlyWith(walkers);
    }

    protected override void OnUpdate()
    {
        now = (float)World.Time.ElapsedTime;
        cars = Entities.TryGetSingleton(out CarHashMapSystem.Singleton found) ? found.CarHashMap : null;
        nextToSearch = Entity.Null;
        foreach (var chunk in walkers)
        {
            var progress = chunk.Write<WalkProgress>();
            foreach (var i in chunk)
                if (progress[i].NeedsPath && now >= progress[i].NextSearch)
                    Look(chunk.Entities[i], ref progress[i], ref chunk.Write<NavAgentSteeringComponent>()[i]);
        }
        if (nextToSearch != Entity.Null)
            Lead(nextToSearch);
    }

    void Look(Entity walker, ref WalkProgress progress, ref NavAgentSteeringComponent steering)
    {
        if (cars is null || !CarsInTheWay.IsBlocked(cars, progress.Place, progress.Target, Margin))
            progress.EndPath(ref steering);
        else if (CarsInTheWay.IsCarPassing(cars, progress.Place, progress.Target))
        {
            // Whoever lets a car pass gets on afterwards. Otherwise he would give up and walk back before a long or slow one.
            progress.Waits = true;
            progress.StartAnew(progress.Target);
        }
        else if (nextToSearch == Entity.Null || progress.NextSearch < nextSearch)
        {
            nextToSearch = walker;
            nextSearch = progress.NextSearch;
        }
    }

    void Lead(Entity walker)
    {
        ref var progress = ref Entities.Write<WalkProgress>(walker);
        ref var steering = ref Entities.Write<NavAgentSteeringComponent>(walker);
        progress.NextSearch = now + BetweenSearches;
        progress.Waits = !pathSearch.TryFind(cars!, progress.Place, progress.Target, out var next)
            || StepsInFrontOfTruck(progress.Place, next);
        var isLed = steering.HasSteeringTarget;
        steering.SteeringTarget = progress.Waits ? 0 : 1;
        if (steering.HasSteeringTarget && !isLed)
            progress.StartAnew(next);
        steering.SteeringTargetValue = next;
    }

    /// <summary>
    /// Whether the way round the cars leads in front of the player's truck, which drives past them. Somebody who is in its way already goes
    /// on.
    /// </summary>
    bool StepsInFrontOfTruck(Vector3 place, Vector3 next)
    {
        Entities.TryGetSingleton(out CrosswalkConfigReference crosswalks);
        var coming = new PlayersVehicles(playersVehicles, crosswalks.Config);
        return coming.WillCross(place, next) && !coming.WillCross(place, place);
    }
}
