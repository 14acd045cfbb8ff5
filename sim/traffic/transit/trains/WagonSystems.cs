/*
 * Creates the wagons of a train, places them on the rails behind it, and holds them at their
 * distance while it drives. TrafficWagonRuntimeSpawnSystem lists new wagons from front to back in
 * the train's TrafficWagonElement buffer, and TrafficWagonInitSystem then places them through
 * WagonPlacing. Both disable a tag on the train when they handle it, which keeps the steps in this
 * order and from repeating. From then on, TrafficWagonSyncSystem sets a wagon's speed from the
 * train's speed and the gap to the vehicle ahead.
 */
using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>Gives new trains a random number of wagons.</summary>
[CreatedOnRequest]
[RunsIn<StructuralInitGroup>]
public sealed class TrafficWagonRuntimeSpawnSystem : BeginSimulationSystemBase
{
    Query trains = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        trains = Entities.Query().All<TrainParentWagonModelData, TrainParentRuntimeInitTag>();
        RunsOnlyWith(trains);
        RunsOnlyWith<DynamicBuffer<WagonTemplateElement>>();
    }

    protected override void OnUpdate()
    {
        foreach (var train in trains.ToArray())
        {
            // Disabled even if no template is found below, because TrafficWagonInitSystem leaves
            // the train out while this tag is enabled.
            Entities.SetEnabled<TrainParentRuntimeInitTag>(train, false);
            var model = Entities.Read<TrainParentWagonModelData>(train);
            // The cast drops the fraction. The train's index goes in beside the time, which is the
            // same for all trains of this update.
            var count = (int)VantrelMathematicsExtension.GetRandomValue(model.MaxCount, (float)World.Time.ElapsedTime, train.Index);
            var template = FindTemplate(model.ModelHash);
            if (template != Entity.Null)
                AddWagons(train, template, count);
        }
    }

    /// <summary>
    /// The first entry with the hash wins. Without one the result is Entity.Null, and the train
    /// stays without new wagons.
    /// </summary>
    Entity FindTemplate(int modelHash)
    {
        foreach (var wagon in Entities.Singleton<DynamicBuffer<WagonTemplateElement>>())
            if (wagon.ModelHash == modelHash)
                return wagon.Template;
        return Entity.Null;
    }

    /// <summary>
    /// Links the wagons into a chain in which NextEntity is the vehicle ahead: with a count of 3,
    /// the first points to the train, the second to the first and the third to the second.
    /// WagonPlacing relies on the buffer having the same order.
    /// </summary>
    void AddWagons(Entity train, Entity template, int count)
    {
        var previous = train;
        for (var i = 0; i < count; i++)
        {
            var wagon = Entities.Instantiate(template);
            Entities.Write<TrainComponent>(wagon) = new TrainComponent { NextEntity = previous };
            Entities.Write<TrafficWagonComponent>(wagon) = new TrafficWagonComponent { OwnerEntity = train };
            Entities.Buffer<TrafficWagonElement>(train).Add(new TrafficWagonElement { Entity = wagon });
            if (!Entities.Has<DynamicBuffer<Companion>>(train))
                Entities.Add(train, new DynamicBuffer<Companion>());
            Entities.Buffer<Companion>(train).Add(new Companion(wagon));
            previous = wagon;
        }
    }
}

/// <summary>Puts the wagons of a new train onto the rails behind it.</summary>
[CreatedOnRequest]
[RunsIn<StructuralInitGroup>]
[RunsAfter<TrafficWagonRuntimeSpawnSystem>]
public sealed class TrafficWagonInitSystem : EntitySystem
{
    Query trains = null!;

    protected override void OnCreate()
    {
        // A train that still has TrainParentRuntimeInitTag enabled is waiting for its wagons, so
        // it isn't placed yet.
        trains = Entities.Query().All<TrainWagonInitTag, DynamicBuffer<TrafficWagonElement>, TrafficFixedRouteComponent>()
            .None<TransformRef, TrainParentRuntimeInitTag>();
        RunsOnlyWith(trains);
        RunsOnlyWith<PathGraphSystem.Singleton>();
        RunsOnlyWith<TrafficRailConfigReference>();
    }

    protected override void OnUpdate()
    {
        var hasBodies = !Entities.Singleton<TrafficCommonSettingsConfigBlobReference>().Reference.EntityType.IsNoPhysics();
        foreach (var train in trains.ToArray())
        {
            Entities.SetEnabled<TrainWagonInitTag>(train, false);
            // TrainSpeedSystem brakes with this value, so the rail configuration replaces what the
            // train had before.
            Entities.Write<TrafficSettingsComponent>(train).BrakePower = Entities.Singleton<TrafficRailConfigReference>().Config.BrakePower;
            foreach (var (wagon, place) in WagonPlacing.Place(Entities, train))
            {
                if (hasBodies && !Entities.Has<PhysicsVelocity>(wagon))
                    Entities.Add<PhysicsVelocity>(wagon);
                if (Entities.Has<PhysicsWorldIndex>(wagon))
                    Entities.Write<PhysicsWorldIndex>(wagon) = PhysicsWorldIndex.Simulated;
                Entities.Write<LocalTransform>(wagon) = LocalTransform.At(place.Position, place.Rotation);
            }
        }
    }
}

readonly record struct PlacedWagon(Entity Wagon, RouteBehind.Place Place);

/// <summary>
/// Shared by TrafficWagonInitSystem and TrafficSceneWagonInitSystem. It sets the route data only;
/// the callers write the poses, because one of them has scene objects to move as well.
/// </summary>
static class WagonPlacing
{
    /// <summary>
    /// Sets the paths of the wagons, and returns where they stand. If the rails behind
    /// the train are too short, the remaining wagons are removed.
    /// </summary>
    internal static List<PlacedWagon> Place(EntityManager entities, Entity train)
    {
        var placed = new List<PlacedWagon>();
        var route = new RouteBehind(
            entities,
            entities.Singleton<PathGraphSystem.Singleton>(),
            entities.Read<TrafficFixedRouteComponent>(train),
            entities.Read<LocalTransform>(train).Position,
            entities.Read<TrafficPathComponent>(train),
            entities.Read<TrafficDestinationComponent>(train));
        var gap = entities.Read<TrainDataComponent>(train).WagonOffset;
        // The distance runs back from the train's centre to where the next wagon's front belongs.
        // With half lengths of 10 for the train and 8 for the wagons, and a gap of 0.5, it starts
        // at 10.5, so the first wagon's centre is at 18.5. Then it grows by 16.5 to 27, and the
        // second centre is at 35.
        var distance = entities.Read<BoundsComponent>(train).Extents.Z + gap;
        // A copy, because Remove shortens the buffer while it still needs the entities from this
        // list.
        TrafficWagonElement[] wagons = [.. entities.Buffer<TrafficWagonElement>(train).AsSpan()];
        for (var i = 0; i < wagons.Length; i++)
        {
            var wagon = wagons[i].Entity;
            var halfLength = entities.Read<BoundsComponent>(wagon).Extents.Z;
            if (route.At(distance + halfLength) is not { } place)
            {
                // Wagons further back would need even more rail, so the rest goes too. If the
                // fourth of five doesn't fit, i is 3, two are removed and three stay.
                Remove(entities, train, wagons.AsSpan(i));
                break;
            }
            distance += 2 * halfLength + gap;
            // With a parent, the LocalTransform that is written later would count relative to it,
            // not to the world.
            if (entities.Has<Parent>(wagon))
                entities.Remove<Parent>(wagon);
            entities.Add(wagon, place.Route);
            entities.Write<TrafficPathComponent>(wagon) = place.Path;
            entities.Write<TrafficDestinationComponent>(wagon) = place.Destination;
            placed.Add(new PlacedWagon(wagon, place));
        }
        return placed;
    }

    /// <summary>
    /// The given wagons must be the last ones in the buffer, since only their number decides how
    /// many entries are cut from its end. The entries go before the entities, so that the buffer
    /// isn't used after the destruction.
    /// </summary>
    static void Remove(EntityManager entities, Entity train, ReadOnlySpan<TrafficWagonElement> wagons)
    {
        var all = entities.Buffer<TrafficWagonElement>(train);
        for (var i = 0; i < wagons.Length; i++)
            all.RemoveAt(all.Length - 1);
        foreach (var wagon in wagons)
            entities.Destroy(wagon.Entity);
    }
}

/// <summary>
/// Copies the train's speed to its wagons, a little higher or lower, so that each keeps its distance from the vehicle ahead.
/// </summary>
[CreatedOnRequest]
[RunsIn<TrafficSimulationGroup>]
[RunsAfter<TrafficApproachSystem>]
public sealed class TrafficWagonSyncSystem : EntitySystem
{
    Query wagons = null!;

    protected override void OnCreate()
    {
        wagons = Entities.Query()
            .All<TrafficWagonComponent, TrainComponent, LocalTransform, VelocityComponent>()
            .None<TrainParentTag, CustomTrainTag>();
        RunsOnlyWith(wagons);
        RunsOnlyWith<TrafficRailConfigReference>();
    }

    protected override void OnUpdate()
    {
        var convergence = Entities.Singleton<TrafficRailConfigReference>().Config.ConvergenceSpeedRate;
        foreach (var chunk in wagons)
            foreach (var i in chunk)
            {
                var wagon = chunk.Entities[i];
                var train = chunk.Read<TrafficWagonComponent>()[i].OwnerEntity;
                // The gap below is measured against the train's WagonOffset. Without that
                // component, the wagon keeps its last state and speed.
                if (!Entities.Has<TrainDataComponent>(train))
                    continue;
                Entities.Write<TrafficApproachDataComponent>(wagon) = Entities.Read<TrafficApproachDataComponent>(train);
                Entities.Write<TrafficObstacleComponent>(wagon) = Entities.Read<TrafficObstacleComponent>(train);
                CopyState(train, wagon);
                var ahead = chunk.Read<TrainComponent>()[i].NextEntity;
                // The state is already copied at this point; only the speed stays as it was when
                // there is no vehicle ahead to measure from.
                if (!Entities.TryRead(ahead, out LocalTransform transformAhead))
                    continue;
                ref readonly var transform = ref chunk.Read<LocalTransform>()[i];
                // The centres' distance minus both half lengths is the free space between the
                // vehicles. With an offset of 0.5, a gap of 0.6 gives a rate of 1.2 and the wagon
                // catches up, while 0.4 gives 0.8 and it falls back.
                var gap = Vector3.Distance(transform.Position, transformAhead.Position)
                    - Entities.Read<BoundsComponent>(ahead).Extents.Z - Entities.Read<BoundsComponent>(wagon).Extents.Z;
                var rate = gap / Entities.Read<TrainDataComponent>(train).WagonOffset;
                // A gap and an offset of zero give NaN, which Clamp would pass on into the speed.
                // Convergence.X must not be above convergence.Y, or Clamp throws.
                rate = float.IsNaN(rate) ? convergence.Y : Math.Clamp(rate, convergence.X, convergence.Y);
                // A copy, so the train's own speed stays unchanged. As the rate multiplies it, a
                // wagon doesn't correct its gap while the train stands.
                var speed = Entities.Read<SpeedComponent>(train);
                speed.Value *= rate;
                Entities.Write<SpeedComponent>(wagon) = speed;
                chunk.Write<VelocityComponent>()[i].Value = transform.Forward * speed.Value;
            }
    }

    /// <summary>A wagon stands when its train does. But it waits by itself if the rails ahead of it aren't loaded.</summary>
    void CopyState(Entity train, Entity wagon)
    {
        // Copying the train's state overwrites the wagon's flags, so NoTarget is added again
        // afterwards. TrafficIdleTag depends on the wagon's own wait alone; a stopping train halts
        // its wagons through the copied speed.
        var waits = Entities.Has<TrafficNoTargetTag>(wagon);
        ref var state = ref Entities.Write<TrafficStateComponent>(wagon);
        state = Entities.Read<TrafficStateComponent>(train);
        if (waits)
            state.TrafficIdleState |= TrafficIdleState.NoTarget;
        Entities.SetEnabled<TrafficIdleTag>(wagon, waits);
    }
}
