/*
 * Gives each waiting car a carving obstacle from the factory, together with a tracker entity that
 * carries the obstacle along. A car waits while its NavMeshObstacleLoadTag is enabled; loading
 * disables the tag and stores the tracker in the car's data. NavMeshObstacleResetLoadSystem
 * enables the tag again once that tracker is gone. Nothing runs until Initialize has supplied the
 * factory.
 */
using Streethaul.Sim.Culling;
using Streethaul.Sim.Traffic;

namespace Streethaul.Sim.Npc;

/// <summary>Adds obstacles on the navigation mesh that follow the cars.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadInitGroup>]
public sealed class NavMeshObstacleLoader : SimpleSystemBase
{
    NavMeshObstacleFactory factory = null!;
    Query templates = null!, cars = null!, carsInView = null!;

    public void Initialize(NavMeshObstacleFactory factory)
    {
        this.factory = factory;
        Enabled = true;
    }

    protected override void OnCreate()
    {
        templates = Entities.Query().Present<NavMeshObstacleTemplateTag, EntityTemplate>().WithTemplates();
        cars = Entities.Query().All<NavMeshObstacleLoadTag, LocalTransform, NavMeshObstacleData>();
        carsInView = Entities.Query().All<NavMeshObstacleLoadTag, LocalTransform, NavMeshObstacleData>().None<InPermittedRangeTag>();
        // Load takes its tracker from the single template, so there must be one before any car is
        // handled.
        RunsOnlyWith(templates);
        RunsOnlyWith(cars);
        // Load would fail on the null factory if updates began before Initialize.
        Enabled = false;
    }

    protected override void OnUpdate()
    {
        var config = Entities.Singleton<TrafficNavMeshLoaderConfigReference>().Config;
        // LoadTime is on this same clock. With a LoadFrequency of 2, a car loaded at 10 gets no
        // new obstacle before 12, even if it loses the first one at once.
        var now = (float)World.Time.ElapsedTime;
        // If obstacles are loaded only in view, cars that are in range but out of view have to wait.
        foreach (var car in (config.LoadOnlyInView ? carsInView : cars).ToArray())
        {
            var wanted = Entities.Read<NavMeshObstacleData>(car);
            if (now - wanted.LoadTime >= config.LoadFrequency && wanted.ObstacleEntity == Entity.Null)
                Load(car, wanted, config, now);
        }
    }

    void Load(Entity car, in NavMeshObstacleData wanted, TrafficNavMeshLoaderConfig config, float now)
    {
        // Without an obstacle the car keeps its enabled tag and old LoadTime, so it is tried again
        // in the next update.
        if (factory.Get() is not { } obstacle)
            return;
        obstacle.Center = wanted.Center;
        // The offset widens the full size, not each side, and leaves the height alone: 0.5 turns 2
        // x 1.5 x 4 into 2.5 x 1.5 x 4.5.
        obstacle.Size = wanted.Size + new Vector3(config.SizeOffset, 0, config.SizeOffset);
        obstacle.Carving = wanted.Carve;
        obstacle.CarvingMoveThreshold = wanted.MoveThreshold;
        obstacle.CarvingTimeToStationary = wanted.TimeToStationary;
        obstacle.CarveOnlyStationary = wanted.CarveOnlyStationary;

        var tracker = Entities.Instantiate(templates.Single());
        var place = Entities.Read<LocalTransform>(car);
        Entities.Write<LocalTransform>(tracker) = LocalTransform.At(place.Position, place.Rotation);
        Entities.Write<EntityTrackerComponent>(tracker) =
            new EntityTrackerComponent { LinkedEntity = car, TrackOnlyInView = config.LoadOnlyInView };
        // The obstacle follows its car only from the next frame on, so it is placed here.
        obstacle.Transform.Place(place.Position, place.Rotation);
        HybridEntityUtils.SetEntity(Entities, obstacle.Object, tracker, enableComponent: true);

        ref var data = ref Entities.Write<NavMeshObstacleData>(car);
        data.LoadTime = now;
        data.ObstacleEntity = tracker;
        Entities.SetEnabled<NavMeshObstacleLoadTag>(car, false);
    }
}
