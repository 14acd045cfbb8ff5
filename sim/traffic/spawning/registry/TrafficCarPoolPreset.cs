using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>A car that traffic may use.</summary>
public sealed class CarTemplatePair
{
    /// <summary>Creates the scene object that shows the car; null for cars that have none.</summary>
    public Template? HullTemplate;

    /// <summary>Creates the authored object from which the car's entity is baked. It has a <see cref="CarEntityAuthoringBase"/>.</summary>
    public Template? EntityTemplate;

    /// <summary>How often the car is picked, compared with the others.</summary>
    public float Weight = 1;
}

/// <summary>The cars of a city, for one entity type.</summary>
public sealed class TrafficCarPoolPreset : AssetRecord
{
    public EntityType TrafficEntityType { get; set; }

    /// <summary>Entries may be null. They are skipped, and <see cref="ClearNulls"/> removes them.</summary>
    public List<CarTemplatePair?> TemplateDatas { get; set; } = [];

    public bool HybridPreset => TrafficEntityType.IsHybrid();
    public bool ScenePreset => TrafficEntityType.IsScene();

    /// <summary>Adds a car. If there is one with this id already, replaces it only if <paramref name="allowOverride"/> is true.</summary>
    public void AddEntry(string id, CarTemplatePair carTemplatePair, bool allowOverride)
    {
        if (id == "")
            return;
        if (GetPairByID(id) is not { } present)
            TemplateDatas.Add(carTemplatePair);
        else if (allowOverride)
            TemplateDatas[TemplateDatas.IndexOf(present)] = carTemplatePair;
    }

    public bool HasEntry(string id) => GetPairByID(id) is not null;

    public CarTemplatePair? GetPairByID(string id) =>
        TemplateDatas.Find(pair => pair?.EntityTemplate is { } car && VehicleCollectionExtension.GetVehicleID(car) == id);

    public void RemoveEntry(int index)
    {
        if ((uint)index < (uint)TemplateDatas.Count)
            TemplateDatas.RemoveAt(index);
    }

    public void ClearNulls(bool showMessage)
    {
        var cleared = TemplateDatas.RemoveAll(static pair => pair?.EntityTemplate is null);
        if (showMessage)
            Log.Info($"Cleared {cleared} null vehicles");
    }
}
