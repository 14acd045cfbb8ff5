using Streethaul.Sim.Npc;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Records where a pedestrian in a crowd last made progress or got another target.</summary>
public struct CrowdProgress
{
    public Vector3 Place;
    public Vector3 Target;

    /// <summary>World time, in seconds.</summary>
    public float Time;

    /// <summary>World time of the next search for a path between the cars; 0 if none is needed.</summary>
    public float NextSearch;

    /// <summary>Whether the pedestrian stands until a car has driven by, or leaves room to walk round it.</summary>
    public bool Waits;

    public readonly bool NeedsPath => NextSearch > 0;
}

/// <summary>
/// Finds a path past the cars for pedestrians who are stuck between them on a road. Sends everybody back who makes no progress for longer.
/// Otherwise pedestrians and cars would wait for each other for ever.
/// </summary>
[CreatedOnRequest]
[RunsIn<PreEarlyJobGroup>]
public sealed class TurnBackSystem : EntitySystem
{
    const float Patience = 5, PatienceOnRoad = 1.5f; // seconds
    const float LeastProgress = 2; // metres
    const float BetweenSearches = 0.5f; // seconds

    /// <summary>Distance in metres from the straight line to the target within which a car blocks it.</summary>
    const float Margin = 0.5f;

    readonly PathBetweenCars pathSearch = new();
    Query walkers = null!;
    MultiMap<int, CarHashEntityComponent>? cars;
    float now;

    /// <summary>PERF: only one path is searched in a frame, for the pedestrian who has waited longest.</summary>
    Entity nextToSearch;
    float nextSearch;

    protected override void OnCreate()
    {
        walkers = Entities.Query()
            .All<CrowdProgress, LocalTransform, StateComponent, DestinationComponent>()
            .All<NavAgentSteeringComponent>();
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
            var destinations = chunk.Write<DestinationComponent>();
            var steerings = chunk.Write<NavAgentSteeringComponent>();
            var transforms = chunk.Read<LocalTransform>();
            var states = chunk.Read<StateComponent>();
            var isMoved = chunk.Enabled<CustomMovementTag>();
            var flees = chunk.Has<AntistuckDestinationComponent>();
            foreach (var i in chunk)
            {
                // A pedestrian whom a leader moves may be sitting, even if his state says that he runs, because he is frightened. One who
                // escapes from a car has a leader, too, but does walk.
                var walks = states[i].MovementState is MovementState.Walking or MovementState.Running && (!isMoved[i] || flees);
                if (!walks || destinations[i].Value != progress[i].Target)
                {
                    LetGo(ref progress[i], ref steerings[i]);
                    progress[i] = new CrowdProgress { Place = transforms[i].Position, Target = destinations[i].Value, Time = now };
                    continue;
                }
                Follow(ref progress[i], transforms[i].Position, states[i].IsActionState(ActionState.CrossingTheRoad));
                if (now - progress[i].Time > Patience)
                    destinations[i] = destinations[i].SwapBack();
                else if (progress[i].NeedsPath && now >= progress[i].NextSearch)
                    Look(chunk.Entities[i], ref progress[i], ref steerings[i], transforms[i].Position);
            }
        }
        if (nextToSearch != Entity.Null)
            Lead(nextToSearch);
    }

    void Follow(ref CrowdProgress progress, Vector3 place, bool isOnRoad)
    {
        if (Vector3.DistanceSquared(place, progress.Place) > LeastProgress * LeastProgress)
        {
            progress.Place = place;
            progress.Time = now;
        }
        else if (isOnRoad && !progress.NeedsPath && now - progress.Time > PatienceOnRoad)
            progress.NextSearch = now;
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
        progress.Waits = !pathSearch.TryFind(cars!, Entities.Read<LocalTransform>(walker).Position, progress.Target, out var next);
        steering.SteeringTarget = progress.Waits ? 0 : 1;
        steering.SteeringTargetValue = next;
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
