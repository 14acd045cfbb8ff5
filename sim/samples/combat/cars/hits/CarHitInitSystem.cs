namespace Streethaul.Sim.Samples;

/// <summary>Stores the new mesh that shows a car's wobbling in the data of this car. Further hits then only prolong the wobbling.</summary>
[CreatedOnRequest]
[RunsIn<StructuralInitGroup>]
public sealed class CarHitInitSystem : EntitySystem
{
    Query created = null!;

    protected override void OnCreate()
    {
        created = Entities.Query().All<HitReactionInitComponent>();
        RunsOnlyWith(created);
    }

    protected override void OnUpdate()
    {
        foreach (var chunk in created)
        {
            var cars = chunk.Read<HitReactionInitComponent>();
            var isNew = chunk.Enabled<HitReactionInitComponent>();
            foreach (var i in chunk)
            {
                isNew[i] = false;
                // The car may have been removed in the meantime.
                if (Entities.Has<CarHitReactionData>(cars[i].VehicleEntity))
                    Entities.Write<CarHitReactionData>(cars[i].VehicleEntity).HitMeshEntity = chunk.Entities[i];
            }
        }
    }
}
