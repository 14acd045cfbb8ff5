using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>Bakes each car of the presets once, and adds the data that only the registry and the car's hull have.</summary>
sealed class TemplateFactory(SceneBaking baking, SceneObject owner, VehicleDataCollection models)
{
    readonly Dictionary<Template, SceneObject> authored = [];
    readonly Dictionary<Template, Entity> baked = [];
    SceneObject? templatesParent;

    /// <summary>Returns false if the car's model isn't known, or if the object isn't authored as a car.</summary>
    public bool TryMake(CarTemplatePair pair, string presetName, int localIndex, out int model, out Entity template)
    {
        template = default;
        var car = Authored(pair.EntityTemplate!);
        model = models.GetVehicleModelIndex(car);
        if (model == -1)
        {
            var reason = string.IsNullOrEmpty(VehicleCollectionExtension.GetVehicleID(car))
                ? " ID is null. Make sure the vehicle implements 'ICarIDProvider' interface & has assigned mesh."
                : " model index not found. Make sure you have added a vehicle ID to the vehicle collection.";
            Log.Error($"TrafficEntityPoolBaker. Preset '{presetName}' Vehicle {car.Name}{reason}");
            return false;
        }
        if (car.Get<CarEntityAuthoringBase>() is null)
        {
            Log.Error("CarModelBakingSystem. The vehicle entity doesn't have CarModelComponent component. "
                + "Make sure that the entity has the authoring component derived from CarEntityAuthoringBase. "
                + $"Preset '{presetName}' Vehicle {car.Name}");
            return false;
        }
        if (!baked.TryGetValue(pair.EntityTemplate!, out template))
            baked.Add(pair.EntityTemplate!, template = baking.BakeTemplate(car));
        baking.Entities.Write<CarModelComponent>(template) = new CarModelComponent { Value = model, LocalIndex = localIndex };
        if (pair.HullTemplate is { } hull)
            TakeFromHull(template, Authored(hull));
        return true;
    }

    /// <summary>Limits the driver to the speed and steering angle that the hull can reach.</summary>
    void TakeFromHull(Entity template, SceneObject hull)
    {
        if (hull.Get<IVehicleSettingsProvider>() is not { } limits || !baking.Entities.Has<TrafficSettingsComponent>(template))
            return;
        ref var driving = ref baking.Entities.Write<TrafficSettingsComponent>(template);
        driving.MaxSpeed = SpeedComponent.ToMeterPerSecond(limits.MaxSpeed);
        driving.MaxSteerAngle = float.DegreesToRadians(limits.MaxSteeringAngle);

        // The driver's largest steering angle has to be the same as the hull's.
        if (baking.Entities.Has<CustomSteeringData>(template))
            baking.Entities.Write<CustomSteeringData>(template) = new CustomSteeringData(limits.MaxSteeringAngle);
    }

    /// <summary>The authored objects exist until the scene is baked. They are never active, so their components don't start.</summary>
    SceneObject Authored(Template template)
    {
        if (templatesParent is null)
        {
            templatesParent = owner.Scene.Create("Templates", owner);
            templatesParent.SetActive(false);
        }
        if (!authored.TryGetValue(template, out var made))
            authored.Add(template, made = owner.Scene.Create(template, templatesParent));
        return made;
    }
}
