using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Samples;

public struct CarPoliceTag;

/// <summary>Marks an authored object as the template of a police car.</summary>
public sealed class CarPoliceEntityAuthoring : CarEntityAuthoringBase
{
    protected internal override void AddComponents(EntityManager entities, Entity car)
    {
        base.AddComponents(entities, car);
        entities.Add<CarPoliceTag>(car);

        // Cars of the traffic find it by their raycasts.
        entities.Add<Traffic.TrafficCustomRaycastTargetTag>(car);
        entities.Add(car, new CarTypeComponent { CarType = CarType.Police });
    }
}
