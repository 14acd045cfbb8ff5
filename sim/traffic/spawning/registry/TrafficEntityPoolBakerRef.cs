/*
 * Keeps a pool of cars for each entity type and, during baking, writes one additional entity for
 * each car that can be used. The baker builds one TemplateFactory from the vehicle collection and
 * walks the pools with it. For each car the factory returns a model index and a template, which go
 * into the entry together with the car's weight and entity type. Without a vehicle collection
 * nothing is baked, while a missing pool or car is logged and passed over.
 */
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>Lists the cars of each entity type. Baking turns each car into a template and an entry for the spawner.</summary>
public sealed class TrafficEntityPoolBakerRef : SyncConfigBase
{
    public VehicleDataHolder? vehicleDataHolder;

    public Dictionary<EntityType, TrafficCarPoolPreset?> PresetData { get; set; } = [];
    public IEnumerable<EntityType> AddedEntityTypes => PresetData.Keys;

    public List<CarTemplatePair?>? GetPoolData(EntityType trafficEntityType) => GetPreset(trafficEntityType)?.TemplateDatas;
    public TrafficCarPoolPreset? GetPreset(EntityType trafficEntityType) => PresetData.GetValueOrDefault(trafficEntityType);

    public bool SetPreset(TrafficCarPoolPreset trafficCarPoolPreset, EntityType trafficEntityType)
    {
        PresetData[trafficEntityType] = trafficCarPoolPreset;
        return true;
    }

    /// <summary>
    /// Zip stops at the shorter array, so three types with two presets give two entries. A type
    /// that occurs twice makes ToDictionary throw.
    /// </summary>
    public void SetData(EntityType[] entityTypes, TrafficCarPoolPreset[] trafficCarPoolPresets) =>
        PresetData = entityTypes.Zip(trafficCarPoolPresets)
            .ToDictionary(static pair => pair.First, static TrafficCarPoolPreset? (pair) => pair.Second);
}

sealed class TrafficEntityPoolBaker : Baker<TrafficEntityPoolBakerRef>
{
    protected override void Bake(TrafficEntityPoolBakerRef authored)
    {
        if (authored.vehicleDataHolder?.VehicleDataCollection is not { } models)
        {
            Log.Error("TrafficEntityPoolBaker. TrafficPoolPreset VehicleDataCollection is null");
            return;
        }
        var factory = new TemplateFactory(Baking, authored.Object, models);
        foreach (var (type, preset) in authored.PresetData)
        {
            if (preset is null)
                Log.Error($"TrafficEntityPoolBaker. TrafficPoolPreset '{type}' is null");
            else
                Register(factory, type, preset);
        }
    }

    void Register(TemplateFactory factory, EntityType type, TrafficCarPoolPreset preset)
    {
        // Counts only the cars that were made, so it can lag behind i: if entry 0 is null and
        // entry 1 succeeds, entry 1 gets local index 0. The error message uses i, the position in
        // the preset's list.
        var localIndex = 0;
        for (var i = 0; i < preset.TemplateDatas.Count; i++)
        {
            var pair = preset.TemplateDatas[i];
            if (pair?.EntityTemplate is null)
                Log.Error($"TrafficEntityPoolBaker. Preset '{preset.Name}' LocalIndex {i} Template Entity is null");
            if (pair?.EntityTemplate is null || !factory.TryMake(pair, preset.Name, localIndex, out var model, out var template))
                continue;
            localIndex++;
            var entry = CreateAdditionalEntity();
            AddComponent(entry, new TrafficTemplateData { ModelIndex = model, TemplateEntity = template, Weight = pair.Weight });
            AddComponent(entry, new TrafficTemplateSort { TrafficEntityType = type });
        }
    }
}
