using Streethaul.Sim.Npc;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Pedestrians;

/// <summary>How a pedestrian in a crowd gets round cars on a road.</summary>
public struct CrowdProgress
{
    /// <summary>The target to which he is led.</summary>
    public Vector3 Target;

    /// <summary>World time of the next search for a path between the cars; 0 if none is needed.</summary>
    public float NextSearch;

    /// <summary>Whether the pedestrian stands until a car has driven by, or leaves room to walk round it.</summary>
    public bool Waits;

    public readonly bool NeedsPath => NextSearch > 0;
}

/// <summary>
/// Finds a path past the cars for pedestrians who are stuck between them on a road. Otherwise pedestrians and cars would wait for each
/// other for ever.
/// </summary>
[CreatedOnRequest]
[RunsIn<PreEarlyJobGroup>]
[RunsAfter<PauseSystem>]
public sealed class LeadBetweenCarsSystem : EntitySystem
{
    const float PatienceOnRoad = 1.5f; // seconds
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
        walkers = Entities.Query()
            .All<CrowdProgress, WalkProgress, LocalTransform, StateComponent>()
            .All<DestinationComponent, NavAgentSteeringComponent>();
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
            var progress = chunk.Write<CrowdProgress>();
            var walks = chunk.Read<WalkProgress>();
            var destinations = chunk.Read<DestinationComponent>();
            var steerings = chunk.Write<NavAgentSteeringComponent>();
            var transforms = chunk.Read<LocalTransform>();
            var states = chunk.Read<StateComponent>();
            foreach (var i in chunk)
            {
                if (!walks[i].Walks || destinations[i].Value != progress[i].Target)
                {
                    LetGo(ref progress[i], ref steerings[i]);
                    progress[i] = new CrowdProgress { Target = destinations[i].Value };
                    continue;
                }
                if (states[i].IsActionState(ActionState.CrossingTheRoad)
                    && !progress[i].NeedsPath
                    && now - walks[i].Time > PatienceOnRoad)
                    progress[i].NextSearch = now;
                if (progress[i].NeedsPath && now >= progress[i].NextSearch)
                    Look(chunk.Entities[i], ref progress[i], ref steerings[i], transforms[i].Position);
            }
        }
        if (nextToSearch != Entity.Null)
            Lead(nextToSearch);
    }

    void Look(Entity walker, ref CrowdProgress progress, ref NavAgentSteeringComponent steering, Vector3 place)
    {
        if (cars is null || !CarsInTheWay.IsBlocked(cars, place, progress.Target, Margin))
            LetGo(ref progress, ref steering);
        else if (CarsInTheWay.IsCarPassing(cars, place, progress.Target))
            progress.Waits = true;
        else if (nextToSearch == Entity.Null || progress.NextSearch < nextSearch)
        {
            nextToSearch = walker;
            nextSearch = progress.NextSearch;
        }
    }

    void Lead(Entity walker)
    {
        ref var progress = ref Entities.Write<CrowdProgress>(walker);
        ref var steering = ref Entities.Write<NavAgentSteeringComponent>(walker);
        progress.NextSearch = now + BetweenSearches;
        var place = Entities.Read<LocalTransform>(walker).Position;
        progress.Waits = !pathSearch.TryFind(cars!, place, progress.Target, out var next) || StepsInFrontOfTruck(place, next);
        steering.SteeringTarget = progress.Waits ? 0 : 1;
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

    /// <summary>Ends the detour, so the pedestrian walks straight to his target again.</summary>
    static void LetGo(ref CrowdProgress progress, ref NavAgentSteeringComponent steering)
    {
        if (!progress.NeedsPath)
            return;
        progress.NextSearch = 0;
        progress.Waits = false;
        steering.SteeringTarget = 0;
    }
}
