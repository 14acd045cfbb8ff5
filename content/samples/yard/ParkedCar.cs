using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Culling;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Content.Samples;

/// <summary>Keeps a car parked at this position. When it is gone, another one spawns as soon as the place is out of view.</summary>
sealed class ParkedCar : SceneComponent
{
    /// <summary>Seconds for which the place stays empty at least. Meanwhile the traffic may put a driven car there.</summary>
    const double ShortestGap = 1;

    /// <summary>Metres round the place in which no other car may stand when a new one spawns.</summary>
    const float Room = 6;

    /// <summary>Name of the car's model in the city's registry.</summary>
    public string Model = "";

    Entity car;
    bool hasStarted;
    double lastSeen;

    public static void Add(Town town, Vector2 place, float yaw, string model)
    {
        var o = town.Root.Scene.Create("Parked car", town.Root);
        o.Transform.Place(town.At(place.X, place.Y), Rotations.Yaw(yaw));
        o.Add<ParkedCar>(c => c.Model = model);
    }

    protected override void EachFrame()
    {
        var world = DefaultWorldHolder.Of(Host);
        if (world.Entities.Exists(car))
            lastSeen = Host.Time.Now;
        if (world.Entities.Exists(car) || world.Find<TrafficSpawnerSystem>() is not { InitialSpawned: true })
            return;
        if (hasStarted && (Host.Time.Now - lastSeen < ShortestGap || IsSeen || IsTaken(world.Entities)))
            return;
        if (!hasStarted)
            RaiseWantedCount(world);
        hasStarted = true;
        car = Park(world.Entities);
    }

    /// <summary>
    /// Increases the number of cars in the city by one. Parked cars count too, so otherwise a yard full of them would leave the streets
    /// empty.
    /// </summary>
    static void RaiseWantedCount(EntityWorld world)
    {
        ref var wanted = ref world.Entities.Singleton<TrafficSpawnerConfigBlobReference>().Reference;
        wanted = wanted with { PreferableCount = wanted.PreferableCount + 1 };
        world.Find<TrafficSpawnerSystem>()!.UpdateSpawnConfig();
    }

    bool IsSeen => VisibleWorld.Of(Host).MainCamera is { } eye && eye.InViewOfCamera(Transform.Position, 0.15f);

    bool IsTaken(EntityManager entities) =>
        entities.Query().All<CarTag, LocalTransform>().ToArray()
            .Any(other => Vector3.Distance(entities.Read<LocalTransform>(other).Position, Transform.Position) < Room);

    Entity Park(EntityManager entities)
    {
        var template = TemplateOf(entities);
        if (template == Entity.Null)
            return template;
        var parked = entities.Instantiate(template);
        entities.Write<LocalTransform>(parked) = LocalTransform.At(Transform.Position, Transform.Rotation);
        entities.SetEnabled<HasDriverTag>(parked, false);
        entities.SetEnabled<CarEngineStartedTag>(parked, false);
        CullStateUtils.SetState(entities, parked, CullState.CloseToCamera);
        return parked;
    }

    Entity TemplateOf(EntityManager entities)
    {
        foreach (var entry in entities.Query().All<TrafficTemplateData>().ToArray())
        {
            var data = entities.Read<TrafficTemplateData>(entry);
            if (data.ModelIndex == ModelIndex)
                return data.TemplateEntity;
        }
        return Entity.Null;
    }

    int ModelIndex => Host.FindAll<VehicleDataHolder>(includeInactive: true).First().VehicleDataCollection!.GetCarModelIndexByID(Model);
}
