using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Samples;

/// <summary>Refers to the template for the player's car of one model. This component is on an entity of its own.</summary>
public record struct PlayerCarTemplateContainer(Entity TemplateEntity, int CarModel);

/// <summary>
/// Bakes the templates of the player's cars. The preset must be the one from which the pool takes the cars' hulls. If none is set, it is
/// taken from there.
/// </summary>
public sealed class PlayerCarTemplateAuthoring : SyncConfigBase, ISyncableConfig
{
    public CitySettingsInitializerBase? citySettingsInitializer;
    public VehicleDataHolder? vehicleDataHolder;
    public TrafficCarPoolPreset? playerCarPoolPreset;

    public bool HasPlayer => citySettingsInitializer?.GetSettings<GeneralSettingData>() is { PlayerSelected: true };

    /// <summary>Takes over the preset of the scene's pool, if there is one.</summary>
    public void SyncConfig()
    {
        if (Host.FindAll<PlayerCarPool>().FirstOrDefault() is { } pool)
            playerCarPoolPreset = pool.trafficCarPoolPreset;
    }
}

sealed class PlayerCarTemplateBaker : Baker<PlayerCarTemplateAuthoring>
{
    protected override void Bake(PlayerCarTemplateAuthoring authored)
    {
        if (authored.vehicleDataHolder?.VehicleDataCollection is not { } models)
        {
            Log.Info("PlayerCarTemplateAuthoring. VehicleDataCollection preset not assigned");
            return;
        }
        if (authored.playerCarPoolPreset is null)
            authored.SyncConfig();
        if (authored.playerCarPoolPreset is not { } preset)
        {
            Log.Info("PlayerCarTemplateAuthoring. Preset not assigned");
            return;
        }
        // The scene objects from which the templates are baked are needed until the baking has finished. They are disabled, so they never
        // wake.
        var templateParent = authored.Object.Scene.Create("Templates", authored.Object);
        templateParent.SetActive(false);
        for (var i = 0; i < preset.TemplateDatas.Count; i++)
        {
            if (preset.TemplateDatas[i]?.EntityTemplate is { } template)
                Register(authored, preset, models, authored.Object.Scene.Create(template, templateParent));
            else
                Log.Info($"PlayerCarTemplateAuthoring. {i} entity template is null");
        }
    }

    void Register(PlayerCarTemplateAuthoring authored, TrafficCarPoolPreset preset, VehicleDataCollection models, SceneObject car)
    {
        var model = models.GetVehicleModelIndex(car);
        if (model == -1 && authored.HasPlayer)
        {
            Log.Error($"PlayerCarTemplateAuthoring. Preset '{preset.Name}' Vehicle {car.Name} model index not found. "
                + "Make sure you have added a vehicle ID to the vehicle collection.");
            return;
        }
        var template = Baking.BakeTemplate(car);
        Entities.Write<CarModelComponent>(template) = new CarModelComponent { Value = model };
        AddComponent(CreateAdditionalEntity(), new PlayerCarTemplateContainer(template, model));
    }
}
