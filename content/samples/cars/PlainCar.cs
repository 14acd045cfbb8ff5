using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Samples.Demos;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Content.Samples;

/// <summary>
/// Creates cars that the traffic doesn't drive, from the templates that <see cref="VehicleCollectionBakerRef"/> has baked.
/// </summary>
static class PlainCar
{
    const float Lift = 0.5f; // metres above the ground; the cars then drop onto it

    /// <summary>Roughly the size of all cars.</summary>
    static readonly BoundsComponent bounds = new() { Center = new(0, 0.7f, 0), Extents = new(0.9f, 0.7f, 2.2f) };

    public static Entity[] TemplatesFor(VehicleOwnerType owner, EntityManager entities) =>
    [
        .. entities.Query().All<TemplateContainer, TemplateContainerSort>().ToArray()
            .Where(template => entities.Read<TemplateContainerSort>(template).OwnerType == owner),
    ];

    public static Entity Spawn(Entity template, Vector3 place, Quaternion rotation, EntityManager entities)
    {
        var car = entities.Instantiate(entities.Read<TemplateContainer>(template).Entity);
        entities.Write<LocalTransform>(car) = LocalTransform.At(place + new Vector3(0, Lift, 0), rotation);
        // The car belongs to no lane. With these components, the traffic sees it all the same: it stops behind the car, and passes it if it
        // was left in the road.
        entities.Add<CarTag>(car);
        entities.Add(car, bounds);
        entities.SetEnabled<TrafficCustomRaycastTargetTag>(car, true);
        return car;
    }
}
