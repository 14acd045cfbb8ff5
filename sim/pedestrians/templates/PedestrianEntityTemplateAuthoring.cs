/*
 * Turns the template list that suits the pedestrians' rig or body type into a buffer on one
 * additional entity. SyncConfig takes the settings from the scene, GetTemplates makes a key from
 * them and looks up the list, and the baker authors and bakes each template and adds it with its
 * weight. GetKey reads pedestrianSettingsConfig, so that must be set before baking.
 */
namespace Streethaul.Sim.Pedestrians;

/// <summary>Bakes the pedestrian templates that fit the settings.</summary>
public sealed class PedestrianEntityTemplateAuthoring : SceneComponent, ISyncableConfig
{
    public PedestrianSettingsConfig pedestrianSettingsConfig = null!;
    public CitySettingsInitializerBase? citySettingsInitializerBase;
    public PedestrianTemplateEntityData? pedestrianTemplateEntityData;

    public GeneralSettingDataSimulation? GeneralSettings => citySettingsInitializerBase?.GetSettings<GeneralSettingDataSimulation>();

    /// <summary>Takes over the settings and templates of the scene's pedestrians.</summary>
    public void SyncConfig()
    {
        if (Host.FindAll<PedestrianSpawnerConfigHolder>().FirstOrDefault() is { } holder)
        {
            pedestrianSettingsConfig = holder.pedestrianSettingsConfig!;
            pedestrianTemplateEntityData = holder.pedestrianTemplateEntityData;
        }
        // A value that is already set is kept; the scene is searched only if there is none.
        citySettingsInitializerBase ??= Host.FindAll<CitySettingsInitializerBase>().FirstOrDefault();
    }

    /// <summary>Returns null and logs an error if there are no templates for the settings.</summary>
    public IReadOnlyList<Template?>? GetTemplates()
    {
        var key = GetKey();
        if (pedestrianTemplateEntityData?.pedestrianEntityTemplateData.GetValueOrDefault(key) is { } templates)
            return templates.List;
        Log.Error($"PedestrianEntityTemplateAuthoring. TemplateKey {key} not found!");
        return null;
    }

    /// <summary>
    /// The rig is checked first: Morvath with SimulationType None still gives Morvath, while a rig
    /// outside both cases gives NoPhysics.
    /// </summary>
    string GetKey()
    {
        switch (pedestrianSettingsConfig.pedestrianRigType)
        {
            case NpcRigType.Morvath or NpcRigType.MorvathHybrid:
                return PedestrianTemplateEntityData.Morvath;
            case NpcRigType.Zelkin or NpcRigType.ZelkinHybrid:
                return PedestrianTemplateEntityData.Zelkin;
        }
        var hasNoPhysics = GeneralSettings is { SimulationType: PhysicsSimulationType.None };
        return (hasNoPhysics ? EntityType.NoPhysics : pedestrianSettingsConfig.pedestrianEntityType).ToString();
    }
}

sealed class PedestrianEntityTemplateAuthoringBaker : Baker<PedestrianEntityTemplateAuthoring>
{
    protected override void Bake(PedestrianEntityTemplateAuthoring authored)
    {
        var entity = CreateAdditionalEntity();
        // Added before the lookup, so that the buffer exists, though empty, if there are no
        // templates.
        AddBuffer<PedestrianEntityTemplateContainer>(entity);
        if (authored.GetTemplates() is not { } templates)
            return;

        // An array, because it is gone through twice and a lazy sequence would author the
        // templates again. Null entries are dropped and take no index in the buffer.
        PedestrianAuthoring[] people =
            [.. templates.OfType<Template>().Select(template => template.Author(authored.Object).Get<PedestrianAuthoring>()!)];
        // Weights 1 and 3 store 4 in both elements, as Draw needs the total before it adds up
        // single weights.
        var sum = people.Sum(static person => person.spawnWeight);
        foreach (var person in people)
        {
            var template = new PedestrianEntityTemplateContainer
            {
                TemplateEntity = Baking.BakeTemplate(person.Object),
                SpawnWeight = person.spawnWeight,
                SumWeight = sum,
                GroupType = person.groupType,
            };
            Entities.Buffer<PedestrianEntityTemplateContainer>(entity).Add(template);
        }
    }
}
