using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Content;

/// <summary>A town's cars, and a lorry that keeps distances of its own.</summary>
sealed class RulesCity : TownCity
{
    const string Id = "EarlyStopper";

    /// <summary>Metres before the stop line at which it brakes for a red light. The others wait until there are 6.5 left.</summary>
    const float Early = 16;

    static readonly CarKind lorry = CarKinds.Of(LorryModel.BoxLorry);

    /// <summary>The lorry's number among the city's models.</summary>
    public static int EarlyStopper => CarKinds.All.Count;

    protected override VehicleDataCollection CarModels()
    {
        var models = base.CarModels();
        models.AddData(Id, Id);
        return models;
    }

    protected override TrafficCarPoolPreset Cars(bool hasTrailers)
    {
        var cars = base.Cars(hasTrailers);
        cars.TemplateDatas.Add(new CarTemplatePair
        {
            Weight = 0, // there is only one, where the scene puts it
            HullTemplate = CarHull.Templates[lorry.Number],
            EntityTemplate = new Template(Id, o =>
            {
                CityCars.Author(o, lorry, Id);
                o.Add<TrafficCarNavigationOverride>(distances => distances.minDistanceToNewLight = Early);
            }),
        });
        return cars;
    }
}
