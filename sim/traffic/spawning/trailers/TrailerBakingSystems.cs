/*
 * Completes the baked trailers and long vehicles in two passes over the same bodies. The first
 * system starts from the towing cars and gives each trailer body an owner, a body to follow and
 * the baking tag. The second, ordered last, selects bodies by exactly that data and tag, which
 * long vehicles already have from their baker. It therefore depends on the first pass for
 * trailers, and reads each owner's driving settings through the link.
 */
using Streethaul.Sim.Culling;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Sound;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>Links towing cars with the bodies of their trailers.</summary>
[RunsIn<BakingSystemGroup>(OrderFirst = true)]
public sealed class TrafficParentTrailerBakingSystem : BakingSystem
{
    Query cars = null!;

    protected override void OnCreate()
    {
        cars = Entities.Query().All<TrailerOwnerComponent, TrafficParentTrailerBakingTag>().WithTemplates();
        RunsOnlyWith(cars);
        // OnUpdate reads this singleton without a check, so the system must not run before it
        // exists.
        RunsOnlyWith<TrafficCommonSettingsConfigBlobReference>();
    }

    protected override void OnUpdate()
    {
        var areScenes = Entities.Singleton<TrafficCommonSettingsConfigBlobReference>().Reference.EntityType.IsScene();
        foreach (var car in cars.ToArray())
        {
            var trailer = Entities.Read<TrailerOwnerComponent>(car).TrailerEntity;
            Entities.Add<IgnoreCullPhysicsTag>(car);
            Entities.Add<TrailerInitTag>(car);
            Entities.AddDisabled<TrailerLaneChangePendingTag>(car);
            Follow(car, trailer);
            if (areScenes)
                LeadByScenes(car, trailer);
        }
    }

    /// <summary>
    /// Needs the body buffer that the trailer's baker has filled. The links form a chain: with
    /// bodies A and B, A follows the car and B follows A, while both have the car as owner.
    /// </summary>
    void Follow(Entity car, Entity trailer)
    {
        Entities.Add<TrafficCustomLocomotion>(trailer);
        Entities.Add<IgnoreCullPhysicsTag>(trailer);
        Entities.Add<TrafficAvoidanceIgnoreTag>(trailer);
        Entities.Add<TrafficTrailerBakingTag>(trailer);
        var bodies = Entities.Buffer<TrafficTrailerElement>(trailer);
        // A trailer with several bodies isn't in its own list, so the loop below wouldn't link it.
        // It gets its link here, and other cars ignore it because its bodies stand in for it. A
        // single body is the trailer itself, which the loop links and which must remain an
        // obstacle.
        if (bodies.Length > 1)
        {
            Entities.Add<TrafficObstacleIgnoreTag>(trailer);
            Entities.Add(trailer, new TrailerDataComponent { Owner = car, NextEntity = car });
        }
        var previous = car;
        foreach (var body in bodies)
        {
            Entities.Add<TrafficTrailerBakingTag>(body.Entity);
            Entities.Add(body.Entity, new TrailerDataComponent { Owner = car, NextEntity = previous });
            previous = body.Entity;
        }
    }

    /// <summary>
    /// Needed only if the configured entity type uses scene objects; the trailer then takes its
    /// transform from its own object.
    /// </summary>
    void LeadByScenes(Entity car, Entity trailer)
    {
        Entities.Add<HybridLinkedEntityTag>(car);
        Entities.Add<CarEntityAdapterRef>(trailer);
        HybridEntityUtils.AddAuthoringComponents(Entities, trailer);
        Entities.Add<CopyTransformFromSceneObject>(trailer);
    }
}

/// <summary>Removes components that a trailer doesn't need because it follows its car, and copies the car's driving settings.</summary>
[RunsIn<BakingSystemGroup>(OrderLast = true)]
[RunsAfter<TrafficParentTrailerBakingSystem>]
public sealed class TrafficTrailerBakingSystem : BakingSystem
{
    Query bodies = null!;

    protected override void OnCreate()
    {
        bodies = Entities.Query().All<TrailerDataComponent, TrafficTrailerBakingTag>().WithTemplates();
        RunsOnlyWith(bodies);
        RunsOnlyWith<TrafficSettingsConfigBlobReference>();
    }

    protected override void OnUpdate()
    {
        var maxSpeed = SpeedComponent.ToMeterPerSecond(Entities.Singleton<TrafficSettingsConfigBlobReference>().Reference.MaxSpeed);
        foreach (var body in bodies.ToArray())
        {
            Entities.Add<IgnoreCullPhysicsTag>(body);
            Entities.Add<TrafficCustomApproachTag>(body);
            Entities.Add<HasDriverTag>(body);
            Entities.Add<TrafficCustomTargetingTag>(body);
            Entities.Remove<TrafficDestinationSharedConfig>(body); // with it, the trailer would be led to a target of its own
            Entities.Remove<PoolableTag>(body);
            Entities.Remove<PooledEventTag>(body);
            Entities.Remove<CarHornComponent>(body);
            Entities.Remove<TrafficNpcObstacleComponent>(body);
            Entities.Remove<CarModelComponent>(body);
            Entities.Remove<VehicleInputReader>(body);
            // The settings come from the owner and not from the body followed, so the order in
            // which bodies are visited doesn't matter.
            var driving = Entities.Read<TrafficSettingsComponent>(Entities.Read<TrailerDataComponent>(body).Owner);
            // Zero means that the car has no limit of its own; the body then gets the general one,
            // already converted to metres per second.
            if (driving.MaxSpeed == 0)
                driving.MaxSpeed = maxSpeed;
            Entities.Add(body, driving);
        }
    }
}
