/*
 * Bakes trailers, long vehicles and towing cars into entities whose bodies are listed in a
 * TrafficTrailerElement buffer. A trailer gets only that list here;
 * TrafficParentTrailerBakingSystem adds the links to its car later, and finds the car by the tag
 * that the last baker sets. A long vehicle has no towing car, so its baker links the bodies
 * itself.
 */
namespace Streethaul.Sim.Traffic;

/// <summary>Marks the bodies of trailers and long vehicles while they are baked.</summary>
[BakingOnly]
public struct TrafficTrailerBakingTag;

/// <summary>Marks towing cars while they are baked.</summary>
[BakingOnly]
public struct TrafficParentTrailerBakingTag;

sealed class TrafficTrailerAuthoringBaker : Baker<TrafficTrailerAuthoring>
{
    protected override void Bake(TrafficTrailerAuthoring authored)
    {
        var trailer = GetEntity();
        AddComponent<TrailerEntityTag>(trailer);
        var bodies = AddBuffer<TrafficTrailerElement>(trailer);
        var count = authored.subEntitiesCount;
        // With fewer than two bodies, or no car to measure, the trailer is listed as its own body,
        // so the list isn't empty.
        if (count < 2 || authored.carEntityAuthoring is not { IsDestroyed: false } car)
        {
            bodies.Add(new TrafficTrailerElement { Entity = trailer });
            return;
        }
        var box = car.GetBounds();
        var length = box.Size.Z / count;
        for (var i = 0; i < count; i++)
        {
            var body = CreateAdditionalEntity();
            // Bodies run from front to back without gaps: 12 m and three bodies give lengths of 4
            // and centres at 4, 0 and -4.
            TrafficTrailerAuthoring.CreateSubEntity(Entities, trailer, body, box, length, box.Extents.Z - length * (i + 0.5f));
            bodies.Add(new TrafficTrailerElement { Entity = body });
        }
    }
}

sealed class TrafficLongVehicleAuthoringBaker : Baker<TrafficLongVehicleAuthoring>
{
    protected override void Bake(TrafficLongVehicleAuthoring authored)
    {
        if (authored.carEntityAuthoring is not { IsDestroyed: false } car)
            return;
        var vehicle = GetEntity();
        AddComponent<LongVehicleTag>(vehicle);
        AddComponent<LongVehicleInitTag>(vehicle);
        Entities.AddDisabled<TrailerLaneChangePendingTag>(vehicle);
        // Because the vehicle names itself here, TrailerOwnerComponent.TrailerOf returns null for
        // it.
        AddComponent(vehicle, new TrailerOwnerComponent { TrailerEntity = vehicle });
        var bodies = AddBuffer<TrafficTrailerElement>(vehicle);

        var box = car.GetBounds();
        var count = authored.subEntitiesCount;
        // With 12 m and three bodies, the equal share is 4 m: a limit of 3 gives bodies of 3 m, a
        // limit of 5 gives 4 m.
        var length = Math.Min(authored.subEntityLength, box.Size.Z / Math.Max(count, 1));
        var previous = vehicle;
        for (var i = 0; i < count; i++)
        {
            var body = CreateAdditionalEntity();
            AddComponent<TrafficTrailerBakingTag>(body);
            AddComponent(body, new TrailerDataComponent { Owner = vehicle, NextEntity = previous });
            TrafficTrailerAuthoring.CreateSubEntity(Entities, vehicle, body, box, length, length * (i + 0.5f) - box.Extents.Z);
            bodies.Add(new TrafficTrailerElement { Entity = body });
            previous = body;
        }
    }
}

sealed class TrafficTrailerParentAuthoringBaker : Baker<TrafficTrailerParentAuthoring>
{
    protected override void Bake(TrafficTrailerParentAuthoring authored)
    {
        // Without a trailer, the car gets no tag and TrafficParentTrailerBakingSystem passes it
        // over.
        if (!authored.trailer.Exists())
            return;
        AddComponent(GetEntity(), new TrailerOwnerComponent { TrailerEntity = GetEntity(authored.trailer) });
        AddComponent<TrafficParentTrailerBakingTag>(GetEntity());
    }
}
