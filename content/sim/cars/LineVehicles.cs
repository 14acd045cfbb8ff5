using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Content;

/// <summary>Buses, trams and trains of public lines, which let people in and out at their stops.</summary>
static class LineVehicles
{
    public const string Bus = "LineBus", Train = "LineTrain", Tram = "LineTram";

    /// <summary>
    /// Distance in metres from the side of a vehicle to the place where people get in. People keep half a metre off vehicles, so they would
    /// never reach a nearer place.
    /// </summary>
    public const float FromDoor = 1.1f;

    static readonly CarKind busKind = CarKinds.Of(BusModel.Bus);

    /// <summary>
    /// Adds the vehicles with weight 0, so that they spawn only on their lines. The other buses get weight 0 too: in a small town's narrow
    /// turns and dead ends they would get stuck.
    /// </summary>
    public static void AddTo(VehicleDataCollection models, TrafficCarPoolPreset cars)
    {
        models.AddData(Bus, Bus);
        CityCars.MakeDiesel(models.GetDataByID(Bus)!);
        foreach (var car in cars.TemplateDatas)
            if (car is { EntityTemplate: { } template } && template.Name.StartsWith(busKind.Model.Name))
                car.Weight = 0;
        cars.TemplateDatas.Add(BusOf(cars.TrafficEntityType));
        var type = cars.TrafficEntityType;
        if (type.IsHybrid() && !type.IsScene())
            return;
        foreach (var train in (ReadOnlySpan<LineTrain>)[LineTrain.Train, LineTrain.Tram])
        {
            models.AddData(train.Id, train.Id);
            CityCars.MakeElectric(models.GetDataByID(train.Id)!);
            cars.TemplateDatas.Add(train.TemplateFor(type));
        }
    }

    static CarTemplatePair BusOf(EntityType type) => new()
    {
        Weight = 0,
        HullTemplate = type.IsScene() ? CarHull.Templates[CarKinds.All.TakeWhile(other => other != busKind).Count()] : null,
        EntityTemplate = new Template(Bus, o =>
        {
            if (type.IsScene())
                CityCars.Author(o, busKind, Bus);
            else
                EntityCars.AuthorBus(o, type);
            var bus = o.Get<TrafficCarEntityAuthoring>()!;
            bus.id = Bus;
            bus.trafficGroup = TrafficGroupType.PublicTransport;
            AddSeats(o, 40, busKind.Model.HalfWidth, 4.6f, -0.6f);
        }),
    };

    /// <param name="doors">Distances in metres from the vehicle's middle to its doors, forwards.</param>
    public static void AddSeats(SceneObject o, int count, float halfWidth, params ReadOnlySpan<float> doors)
    {
        o.Add<TrafficPublicEntityAuthoring>(vehicle => vehicle.PredefinedRoad = true);
        var seats = o.Add<CarCapacityAuthoring>(c => c.maxCapacity = count);
        seats.CreateEntries(doors.Length);
        for (var i = 0; i < doors.Length; i++)
            seats.EntryPoints[i]!.Transform.LocalPosition = new(halfWidth + FromDoor, 0, doors[i]);
    }
}
