using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// PERF: casts are slow, so a car casts only if an obstacle that the road graph doesn't show is near and ahead. In some modes, all cars
/// cast regularly.
/// </summary>
[CreatedOnRequest]
[RunsIn<EarlyEventGroup>]
public sealed class TrafficEnableRaycastSystem : EntitySystem
{
    public struct CustomTargetHash
    {
        public Entity Entity;
        public Vector3 Position;
    }

    /// <summary>The entities for which cars cast in this frame. Empty if all cars cast regularly.</summary>
    public struct Singleton
    {
        public HashSet<Entity> CustomEntityTargets;

        public readonly bool HasEntity(Entity entity) => CustomEntityTargets.Contains(entity);
    }

    readonly MultiMap<int, CustomTargetHash> customTargetHashMap = new();
    readonly HashSet<Entity> customEntityTargets = [];
    Query cars = null!;
    Query? targets;

    public static bool RaycastAlways(TrafficCommonSettingsConfigBlob common) =>
        common.DetectObstacleMode == DetectObstacleMode.RaycastOnly || common.DetectNpcMode == DetectNpcMode.Raycast;

    protected override void OnCreate()
    {
        cars = Entities.Query()
            .All<HasDriverTag, TrafficTag, TrafficRaycastObstacleComponent>()
            .All<LocalToWorld, TrafficPathComponent>()
            .Off<TrafficRaycastTag>();
        RunsOnlyWith(Entities.Query().All<HasDriverTag, TrafficTag, TrafficRaycastObstacleComponent>());
        Entities.Add(Entities.Create(), new Singleton { CustomEntityTargets = customEntityTargets });
    }

    protected override void OnStartRunning()
    {
        var common = Entities.Singleton<TrafficCommonSettingsConfigBlobReference>().Reference;
        targets = RaycastAlways(common) ? null : TrafficRaycastObstacleTargetQueryProvider.GetTargetQuery(
            Entities, Entities.Singleton<TrafficGeneralSettingsReference>(), common.DetectObstacleMode, out _);
    }

    protected override void OnUpdate()
    {
        var config = Entities.Singleton<RaycastConfigReference>().Config;
        var always = RaycastAlways(Entities.Singleton<TrafficCommonSettingsConfigBlobReference>().Reference);
        if (!always && targets != null)
            CollectTargets(config.CellHashSize);
        cars.RunParallel(new EnableRaycastJob(customTargetHashMap, config, (float)World.Time.ElapsedTime, always));
    }

    /// <summary>PERF: there are so few targets that one thread is enough.</summary>
    void CollectTargets(float cellSize)
    {
        customTargetHashMap.Clear();
        customEntityTargets.Clear();
        foreach (var chunk in targets!)
        {
            var transforms = chunk.Read<LocalToWorld>();
            foreach (var i in chunk)
            {
                customTargetHashMap.Add(HashMapHelper.GetHashMapPosition(transforms[i].Position.Flat(), cellSize),
                    new CustomTargetHash { Entity = chunk.Entities[i], Position = transforms[i].Position });
                customEntityTargets.Add(chunk.Entities[i]);
            }
        }
        customTargetHashMap.Build();
    }
}
