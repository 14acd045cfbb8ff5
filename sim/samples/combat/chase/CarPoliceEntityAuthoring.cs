/*
 * Turns an entity into a police car by adding two tags and the car type after the base class's
 * components.
 */
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Samples;

/// <summary>
/// Carries no data; its presence alone marks the entity.
/// </summary>
public struct CarPoliceTag;

/// <summary>The template of a police car.</summary>
public sealed class CarPoliceEntityAuthoring : CarEntityAuthoringBase
{
    protected internal override void AddComponents(EntityManager entities, Entity car)
    {
        base.AddComponents(entities, car);
        entities.Add<CarPoliceTag>(car);

        // Traffic sees it.
        entities.Add<Traffic.TrafficCustomRaycastTargetTag>(car);
        entities.Add(car, new CarTypeComponent { CarType = CarType.Police });
    }
}
