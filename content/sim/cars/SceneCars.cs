/*
 * Extends the vehicle list and the car pool preset of CityCars by two entries. Models registers
 * the ids under which Preset authors its entities, so the two results belong together.
 */
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Content;

/// <summary>
/// The cars of a drive, and two more for <see cref="CarsScene"/>: one with a trailer, and one that slides instead of rolling on its wheels.
/// </summary>
static class SceneCars
{
    const string Towing = "PickupWithTrailer", Sliding = "SlidingSedan";

    public static VehicleDataCollection Models()
    {
        var models = CityCars.Models();
        models.AddData(Towing, Towing);
        models.AddData(Sliding, Sliding);
        return models;
    }

    public static TrafficCarPoolPreset Preset()
    {
        var preset = CityCars.Preset();
        var pickup = CarKinds.Of(CarModels.Pickup);
        var sedan = CarKinds.Of(CarModels.Sedan);
        preset.TemplateDatas.Add(new CarTemplatePair
        {
            Weight = 12,
            EntityTemplate = new Template(Towing, o =>
            {
                CityCars.Author(o, pickup, Towing);
                // The group follows from the length of the whole combination: the pickup's body
                // plus the 2.4 m box of the trailer. Author has to run first, because the
                // component must exist here.
                o.Get<TrafficCarEntityAuthoring>()!.trafficGroup =
                    CityCars.GroupOf(pickup.Model.Body.Bounds.Size.Z + TowedTrailer.Small.Length);
                TowedTrailer.Small.AuthorBodiless(o, pickup);
            }),
            HullTemplate = new Template(Towing, o =>
            {
                CarHull.Fill(o, pickup, pickup.PaintFor(4));
                // Comes after Fill, since the trailer's joint connects to the Body found on the
                // pickup's hull.
                TowedTrailer.Small.AddHull(o, pickup);
            }),
        });
        // Only the hull slides; the entity is authored like that of a usual sedan.
        preset.TemplateDatas.Add(new CarTemplatePair
        {
            Weight = 12,
            EntityTemplate = new Template(Sliding, o => CityCars.Author(o, sedan, Sliding)),
            HullTemplate = new Template(Sliding, o => CarHull.Fill(o, sedan, sedan.PaintFor(4), slides: true)),
        });
        return preset;
    }
}
