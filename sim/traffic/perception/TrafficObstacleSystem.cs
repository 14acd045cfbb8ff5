/*
 * Rebuilds the map of cars by path in every update, then lets parallel jobs search it for
 * obstacles. Cars and guests are first filed under their paths, then GivePlaces settles where each
 * record lies, and only then are the records written: those of guests directly, those of visible
 * cars by FillHashMapJob. The obstacle jobs come last because they read the finished map. Other
 * systems reach the same map through the singleton, which is created once.
 */
using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>Sorts all cars by path, then finds for each of them what it has to slow down for.</summary>
[RunsIn<TrafficSimulationGroup>]
public sealed class TrafficObstacleSystem : EntitySystem
{
    /// <summary>Where all cars are, for systems that run later in the frame.</summary>
    public struct Singleton
    {
        public CarHashMap CarHashMap;
        public CarObstacleHashMap CarObstacleHashMap;
        public RightsToGo RightsToGo;
    }

    /// <summary>
    /// The singleton and CarObstacleHashMap get this instance once, in OnCreate. It must therefore
    /// be cleared and refilled, never replaced, or they would keep looking at an old map.
    /// </summary>
    readonly CarHashMap carHashMap = new();
    RightsToGo rights = null!;
    int frame;
    Query visibleCars = null!, drivenCars = null!, idleCars = null!, laneChangers = null!, guests = null!;

    protected override void OnCreate()
    {
        // Doesn't ask for a driver, so cars without one are filed too and can be seen by others.
        visibleCars = Entities.Query()
            .All<TrafficTag, LocalTransform, BoundsComponent, SpeedComponent>()
            .All<TrafficStateComponent, TrafficDestinationComponent, TrafficPathComponent, TrafficObstacleComponent>()
            .All<TrafficLightDataComponent>()
            .None<TrafficObstacleIgnoreTag>();
        // Cars that change lanes, idle cars and trailers don't search for obstacles in this job,
        // though leaving them out here doesn't take them out of visibleCars.
        drivenCars = Entities.Query()
            .All<TrafficTag, HasDriverTag, SpeedComponent>()
            .All<LocalTransform, BoundsComponent>()
            .All<TrafficStateComponent, TrafficDestinationComponent, TrafficPathComponent, TrafficObstacleComponent>()
            .None<TrafficChangingLaneEventTag, TrafficIdleTag, TrailerEntityTag>();
        idleCars = Entities.Query().All<TrafficTag, TrafficIdleTag, TrafficObstacleComponent>();
        laneChangers = Entities.Query()
            .All<TrafficTag, HasDriverTag, TrafficChangingLaneEventTag, TrafficPathComponent>()
            .All<LocalTransform, TrafficChangeLaneComponent, BoundsComponent, TrafficObstacleComponent>()
            .All<TrafficDestinationComponent>();
        guests = Entities.Query().All<TrafficGuestComponent>();
        RunsOnlyWith(Entities.Query().All<TrafficTag, TrafficObstacleComponent>());
        RunsOnlyWith<TrafficChangeLaneConfigReference>();
        rights = new RightsToGo(Entities);
        Entities.Add(Entities.Create(), new Singleton
        {
            CarHashMap = carHashMap,
            CarObstacleHashMap = new CarObstacleHashMap(carHashMap),
            RightsToGo = rights,
        });
    }

    protected override void OnUpdate()
    {
        var changeLaneSupported = Entities.Singleton<TrafficGeneralSettingsReference>().Config.ChangeLaneSupport;
        // Comes before the jobs, so that they don't start with rights that have run out by now.
        rights.EndOld((float)World.Time.ElapsedTime);
        ForgetRemovedObstacles();
        FileCars(changeLaneSupported);
        // Needs the places that FileCars has given out, so it can't start earlier.
        visibleCars.RunParallel(new FillHashMapJob(carHashMap, changeLaneSupported));
        var config = Entities.Singleton<TrafficObstacleConfigReference>().Config;
        drivenCars.RunParallel(new ObstacleCalcJob(carHashMap)
        {
            Graph = Entities.Singleton<PathGraphSystem.Singleton>(),
            Config = config,
            RaycastMode = Entities.Singleton<TrafficCommonSettingsConfigBlobReference>().Reference.DetectObstacleMode
                == DetectObstacleMode.RaycastOnly,
            ResolveCyclicObstacle = Entities.Singleton<TrafficAvoidanceConfigReference>().Config.ResolveCyclicObstacle,
            ChangeLaneSupported = changeLaneSupported,
            Ground = new FreeGround(Entities),
            FrameTime = World.Time.DeltaTime,
            Frame = frame++,
        });
        // drivenCars leaves out cars that are changing lanes, so they get a job of their own.
        if (changeLaneSupported)
            laneChangers.RunParallel(new ChangeLaneObstacleCalcJob(carHashMap, config));
    }

    /// <summary>Idle cars don't look for obstacles, so they would count as held up forever by an obstacle that was removed.</summary>
    void ForgetRemovedObstacles()
    {
        foreach (var chunk in idleCars)
        {
            var obstacles = chunk.Write<TrafficObstacleComponent>();
            foreach (var i in chunk)
                if (!Entities.Exists(obstacles[i].ObstacleEntity))
                    obstacles[i].ObstacleEntity = Entity.Null;
        }
    }

    /// <summary>
    /// A car that changes lanes is filed twice: one on path 12 that moves to path 15 is filed under
    /// 12 and, as a car on its target lane, under 15. Drivers on both lanes can then find it.
    /// </summary>
    void FileCars(bool changeLaneSupported)
    {
        carHashMap.Clear();
        foreach (var chunk in visibleCars)
        {
            var paths = chunk.Read<TrafficPathComponent>();
            // visibleCars doesn't demand this component, and without lane changes the default is
            // empty. The check for IsEmpty must therefore stay in front of the indexing below.
            var laneChanges = changeLaneSupported ? chunk.Read<TrafficChangeLaneComponent>() : default;
            var changesLane = chunk.Enabled<TrafficChangingLaneEventTag>();
            foreach (var i in chunk)
            {
                carHashMap.File(chunk.Entities[i], paths[i].CurrentGlobalPathIndex);
                if (!laneChanges.IsEmpty && changesLane[i])
                    carHashMap.FileOnTargetLane(chunk.Entities[i], laneChanges[i].TargetPathGlobalIndex);
            }
        }
        foreach (var chunk in guests)
        {
            var seen = chunk.Read<TrafficGuestComponent>();
            foreach (var i in chunk)
                carHashMap.File(chunk.Entities[i], seen[i].Seen.PathIndex);
        }
        // Every car and guest has to be filed before this call, and PlaceOf may be used only after
        // it.
        carHashMap.GivePlaces();
        ShowGuests();
    }

    void ShowGuests()
    {
        foreach (var chunk in guests)
        {
            var seen = chunk.Read<TrafficGuestComponent>();
            foreach (var i in chunk)
            {
                // A reference into the map, so the lines below change the stored record itself.
                ref var guest = ref carHashMap.PlaceOf(chunk.Entities[i]);
                // Overwrites the whole record, so the entity and the guest flag have to be set
                // afterwards. The flag is added with |= to keep the states that came with the
                // copy.
                guest = seen[i].Seen;
                guest.Entity = chunk.Entities[i];
                guest.States |= State.IsGuest;
                // Comes last because it is handed the completed record.
                carHashMap.ShowRear(guest);
            }
        }
    }
}
