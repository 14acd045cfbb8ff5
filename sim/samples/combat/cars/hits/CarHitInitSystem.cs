namespace Streethaul.Sim.Samples;

/// <summary>Tells a car of its new hit mesh, so that further hits only prolong the twitching.</summary>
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
            foreach (int i in chunk)
            {
                isNew[i] = false;
                // The car may have gone meanwhile.
                if (Entities.Has<CarHitReactionData>(cars[i].VehicleEntity))
                    Entities.Write<CarHitReactionData>(cars[i].VehicleEntity).HitMeshEntity = chunk.Entities[i];
            }
        }
    }
}
