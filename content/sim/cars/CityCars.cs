using Streethaul.Sim;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Content;

/// <summary>All that the simulation must know of <see cref="CarKinds"/> to spawn them as cars that drive by their hulls' physics.</summary>
static class CityCars
{
    /// <summary>The kinds' numbers are their places in <see cref="CarKinds.All"/>.</summary>
    public static VehicleDataCollection Models()
    {
        var models = new VehicleDataCollection();
        foreach (var kind in CarKinds.All) models.AddData(kind.Model.Name, kind.Model.Name);
        return models;
    }

    public static TrafficCarPoolPreset Preset() => new()
    {
        Name = "CityCars",
        TrafficEntityType = EntityType.HybridEntityScenePhysics,
        TemplateDatas = [.. CarKinds.All.Select((kind, i) => new CarTemplatePair
        {
            HullTemplate = CarHull.Templates[i],
            EntityTemplate = new Template(kind.Model.Name, o => o.Add<TrafficCarHybridSceneEntityAuthoring>(car => Describe(car, kind))),
            Weight = kind.Weight,
        })],
    };

    static void Describe(TrafficCarHybridSceneEntityAuthoring car, CarKind kind)
    {
        car.customID = true;
        car.id = kind.Model.Name;
        car.carType = CarType.Traffic;
        car.factionType = FactionType.City;
        car.SetCustomBounds(kind.Model.Body.Bounds, setCustomType: true);
    }
}
