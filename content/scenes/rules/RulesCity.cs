using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Content;

/// <summary>The cars of the scene's town, and a lorry that brakes earlier than they do.</summary>
sealed class RulesCity : TownCity
{
    const string Id = "EarlyStopper";

    /// <summary>Metres before the stop line at which the lorry brakes for a red light. Other cars brake 6.5 metres before it.</summary>
    const float EarlyBrakingDistance = 16;

    static readonly CarKind lorry = CarKinds.Of(LorryModel.BoxLorry);

    /// <summary>The lorry's index among the city's car models.</summary>
    public static int EarlyBrakingLorry => CarKinds.All.Count;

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
            Weight = 0, // the scene itself adds the only lorry of this kind
            HullTemplate = CarHull.Templates[lorry.Number],
            EntityTemplate = new Template(Id, o =>
            {
                CityCars.Author(o, lorry, Id);
                o.Add<TrafficCarNavigationOverride>(distances => distances.minDistanceToNewLight = EarlyBrakingDistance);
            }),
        });
        return cars;
    }
}
