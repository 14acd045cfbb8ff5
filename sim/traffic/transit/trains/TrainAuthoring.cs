/*
 * Bakes vehicle templates into trains and wagons. The bakers only record what was authored and
 * leave a baking tag on the entity. TrafficParentWagonBakingSystem then runs first in its group,
 * completes the trains and links their listed wagons, tagging those as wagons too.
 * TrafficWagonBakingSystem runs last, so it finds these as well as wagons with an authoring
 * component of their own, and gives them what they need to follow the rails. A train with random
 * wagons passes through with an empty buffer and only carries the data for choosing them.
 */
using Streethaul.Sim.Culling;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>Turns a vehicle template into the first vehicle of a train.</summary>
public sealed class TrafficParentWagonAuthoring : SceneComponent
{
    /// <summary>Metres between the bodies of two vehicles.</summary>
    public float wagonOffset = 0.5f;

    /// <summary>Whether the train gets random wagons when it is spawned, instead of those in <see cref="Wagons"/>.</summary>
    public bool runtimeWagon;
    /// <summary>
    /// Read only if runtimeWagon is set, and baked as a hash.
    /// </summary>
    public string wagonModel = "Default";

    /// <summary>The smallest number of wagons, and the largest plus one.</summary>
    public (int Min, int Max) randomWagonCount = (2, 4);
    /// <summary>
    /// In order from front to back, since each wagon is linked to the one listed before it. Ignored
    /// if runtimeWagon is set.
    /// </summary>
    public List<SceneObject> Wagons { get; } = [];
}

/// <summary>Turns a vehicle template into a wagon.</summary>
public sealed class TrafficWagonAuthoring : SceneComponent
{
    public string WagonModel { get; set; } = "Default";
}

[BakingOnly]
public struct TrafficParentWagonBakingTag;

[BakingOnly]
public struct TrafficWagonBakingTag;

sealed class TrafficParentWagonAuthoringBaker : Baker<TrafficParentWagonAuthoring>
{
    protected override void Bake(TrafficParentWagonAuthoring authored)
    {
        var train = GetEntity();
        AddComponent<TrafficParentWagonBakingTag>(train);
        AddComponent<TrainTag>(train);
        AddComponent<TrafficCustomTargetingTag>(train);
        AddComponent(train, new TrainDataComponent { WagonOffset = authored.wagonOffset });
        // NextEntity stays Null, as nothing is ahead. IsParent makes TrafficTrainTargetSystem let
        // this vehicle alone handle stops and other special nodes.
        AddComponent(train, new TrainComponent { IsParent = true });
        // Added even if it stays empty, because TrafficParentWagonBakingSystem only finds trains
        // that have this buffer.
        var wagons = AddBuffer<TrafficWagonElement>(train);
        if (authored.runtimeWagon)
        {
            AddComponent<TrainParentRuntimeInitTag>(train);
            // The upper bound is exclusive: the default of (2, 4) stands for two or three wagons.
            AddComponent(train, new TrainParentWagonModelData
            {
                ModelHash = NameHash.Of(authored.wagonModel),
                MaxCount = new Vector2(authored.randomWagonCount.Min, authored.randomWagonCount.Max),
            });
            return;
        }
        foreach (var wagon in authored.Wagons)
            if (wagon.Exists())
                wagons.Add(new TrafficWagonElement { Entity = GetEntity(wagon) });
    }
}

sealed class TrafficWagonAuthoringBaker : Baker<TrafficWagonAuthoring>
{
    protected override void Bake(TrafficWagonAuthoring authored) => AddComponent<TrafficWagonBakingTag>(GetEntity());
}

/// <summary>Adds the remaining components to trains, and links their wagons.</summary>
[RunsIn<BakingSystemGroup>(OrderFirst = true)]
public sealed class TrafficParentWagonBakingSystem : BakingSystem
{
    Query trains = null!;

    protected override void OnCreate()
    {
        trains = Entities.Query().All<TrafficParentWagonBakingTag, DynamicBuffer<TrafficWagonElement>>().WithTemplates();
        RunsOnlyWith(trains);
        RunsOnlyWith<TrafficCommonSettingsConfigBlobReference>();
    }

    protected override void OnUpdate()
    {
        var hasSceneObjects = Entities.Singleton<TrafficCommonSettingsConfigBlobReference>().Reference.EntityType.IsScene();
        // Loops over a copy, so that the components added below can't disturb the walk through the
        // query.
        foreach (var train in trains.ToArray())
        {
            // CarriageMovementSystem only selects vehicles with this tag, so the train would not
            // move along the rails without it.
            Entities.SetEnabled<TrafficCustomMovementTag>(train, true);
            Entities.Add<HybridLinkedEntityTag>(train);
            Entities.Add<IgnoreCullPhysicsTag>(train);
            Entities.Add<TrafficAvoidanceIgnoreTag>(train);
            Entities.Add<TrainParentTag>(train);
            Entities.Add<TrafficCustomLocomotion>(train);
            if (hasSceneObjects)
                Entities.Add<TrainWagonSceneInitTag>(train);
            else
                Entities.Add<TrainWagonInitTag>(train);
            // Builds a chain from front to back. For wagons A and B, A gets the train as
            // NextEntity and B gets A, while both get the train as OwnerEntity.
            var previous = train;
            foreach (var wagon in Entities.Buffer<TrafficWagonElement>(train).AsSpan().ToArray())
            {
                // A listed wagon may lack a TrafficWagonAuthoring; this tag makes
                // TrafficWagonBakingSystem handle it all the same.
                Entities.Add<TrafficWagonBakingTag>(wagon.Entity);
                Entities.Add(wagon.Entity, new TrainComponent { NextEntity = previous });
                Entities.Add(wagon.Entity, new TrafficWagonComponent { OwnerEntity = train });
                Entities.Add<TrailerEntityTag>(wagon.Entity);
                previous = wagon.Entity;
            }
        }
    }
}

/// <summary>Removes components that a wagon doesn't need because it follows its train.</summary>
[RunsIn<BakingSystemGroup>(OrderLast = true)]
public sealed class TrafficWagonBakingSystem : BakingSystem
{
    Query wagons = null!;

    protected override void OnCreate()
    {
        wagons = Entities.Query().All<TrafficWagonBakingTag>().WithTemplates();
        RunsOnlyWith(wagons);
    }

    protected override void OnUpdate()
    {
        foreach (var wagon in wagons.ToArray())
        {
            Entities.Add<IgnoreCullPhysicsTag>(wagon);
            Entities.Add<TrafficCustomLocomotion>(wagon);
            Entities.Add<TrafficCustomApproachTag>(wagon);
            // TrafficTrainTargetSystem requires this tag and TrainTag, so a wagon without them
            // would get no new waypoints.
            Entities.Add<HasDriverTag>(wagon);
            Entities.Add<TrainTag>(wagon);
            Entities.Add<TrafficCustomTargetingTag>(wagon);
            Entities.SetEnabled<TrafficCustomMovementTag>(wagon, true);
            // Listed wagons already have their links from TrafficParentWagonBakingSystem, and
            // these must be kept. Only a wagon that no train lists gets an empty component here,
            // and likewise below.
            if (!Entities.Has<TrainComponent>(wagon))
                Entities.Add<TrainComponent>(wagon);
            if (!Entities.Has<TrafficWagonComponent>(wagon))
            {
                Entities.Add<TrafficWagonComponent>(wagon);
                Entities.Add<TrailerEntityTag>(wagon);
            }
            Remove<PoolableTag>(wagon);
            Remove<PooledEventTag>(wagon);
            Remove<CulledEventTag>(wagon);
            Remove<InViewOfCameraTag>(wagon);
            Remove<InPermittedRangeTag>(wagon);
            Remove<CullStateComponent>(wagon);
            // TrainPhysicsMovementSystem requires a PhysicsVelocity, so it leaves a wagon alone as
            // long as that has none.
            Remove<PhysicsVelocity>(wagon);
            Remove<CarModelComponent>(wagon);
            Remove<VehicleInputReader>(wagon);
            // The wagon must not collide with anything before it has been placed behind its train.
            if (Entities.Has<PhysicsWorldIndex>(wagon))
                Entities.Write<PhysicsWorldIndex>(wagon) = PhysicsWorldIndex.Parked;
        }
    }

    /// <summary>
    /// Checks first, because templates differ in which of these components they have.
    /// </summary>
    void Remove<T>(Entity wagon)
    {
        if (Entities.Has<T>(wagon))
            Entities.Remove<T>(wagon);
    }
}
