using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;
using Streethaul.Sim.Vehicles.Wheels;

namespace Streethaul.Sim.Samples.Demos;

/// <summary>The use for which a car is made.</summary>
public enum VehicleOwnerType
{
    Traffic = 0,
    Player = 1,
}

/// <summary>
/// Makes plain cars from the cars of the traffic: bodies on wheels, without the components by which the traffic drives them.
/// </summary>
public class VehicleCollectionBakerRef : SceneComponent
{
    public VehicleDataHolder? vehicleDataHolder;
    public Dictionary<VehicleOwnerType, TrafficCarPoolPreset> presets = [];

    /// <summary>Whether the player is the cars' driver, with the engine running.</summary>
    public bool hasInput;

    /// <summary>Whether the cars' sounds are removed.</summary>
    public bool cleanSound = true;
    public bool addPoolable = true;

    public VehicleDataCollection? VehicleDataCollection => vehicleDataHolder?.VehicleDataCollection;
}

/// <summary>Refers to the template of a car. This component is on an entity of its own.</summary>
public struct TemplateContainer
{
    public Entity Entity;
    public bool HasInput, CleanSound, AddPoolable;
}

/// <summary>The use for which the car of a <see cref="TemplateContainer"/> is made. Both are on the same entity.</summary>
public record struct TemplateContainerSort(VehicleOwnerType OwnerType);

sealed class VehicleCollectionBaker : Baker<VehicleCollectionBakerRef>
{
    protected override void Bake(VehicleCollectionBakerRef authored)
    {
        // The scene objects from which the templates are baked are needed until the baking has finished. They are disabled, so they never
        // wake.
        var templateParent = authored.Object.Scene.Create("Templates", authored.Object);
        templateParent.SetActive(false);
        foreach (var (owner, preset) in authored.presets)
            foreach (var pair in preset.TemplateDatas)
            {
                if (pair?.EntityTemplate is not { } template)
                    continue;
                var car = authored.Object.Scene.Create(template, templateParent);
                if (car.Get<VehicleAuthoring>() is not null)
                    Register(authored, owner, car);
            }
    }

    void Register(VehicleCollectionBakerRef authored, VehicleOwnerType owner, SceneObject car)
    {
        var vehicle = Baking.BakeTemplate(car);
        if (Entities.Has<CarModelComponent>(vehicle))
            Entities.Write<CarModelComponent>(vehicle) =
                new CarModelComponent { Value = Math.Max(0, authored.VehicleDataCollection.GetVehicleModelIndex(car)) };
        var record = CreateAdditionalEntity();
        AddComponent(record, new TemplateContainerSort(owner));
        AddComponent(record, new TemplateContainer
        {
            Entity = vehicle,
            HasInput = authored.hasInput,
            CleanSound = authored.cleanSound,
            AddPoolable = authored.addPoolable,
        });
    }
}
