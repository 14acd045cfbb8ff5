using Streethaul.Entities;
using Streethaul.Sim.Samples.Demos;

namespace Streethaul.Content.Samples;

/// <summary>
/// Creates cars that the traffic doesn't drive, from the templates that <see cref="VehicleCollectionBakerRef"/> has baked.
/// </summary>
static class PlainCar
{
    const float Lift = 0.5f; // metres above the ground; the cars then drop onto it

    public static Entity[] TemplatesFor(VehicleOwnerType owner, EntityManager entities) =>
    [
        .. entities.Query().All<TemplateContainer, TemplateContainerSort>().ToArray()
            .Where(template => entities.Read<TemplateContainerSort>(template).OwnerType == owner),
    ];

    public static Entity Spawn(Entity template, Vector3 place, Quaternion rotation, EntityManager entities)
    {
        var car = entities.Instantiate(entities.Read<TemplateContainer>(template).Entity);
        entities.Write<LocalTransform>(car) = LocalTransform.At(place + new Vector3(0, Lift, 0), rotation);
        return car;
    }
}
