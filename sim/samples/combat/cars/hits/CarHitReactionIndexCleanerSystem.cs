namespace Streethaul.Sim.Samples;

/// <summary>Frees the slots of hit meshes that went before their time, as they do when their car disappears.</summary>
[CreatedOnRequest]
[RunsIn<CleanupGroup>]
public sealed class CarHitReactionIndexCleanerSystem : BeginSimulationSystemBase
{
    Query remains = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        remains = Entities.Query().All<CarHitReactionTakenIndex>().None<VehicleAnimatedHullTag>();
        RunsOnlyWith(remains);
        RunsOnlyWith<CarHitReactProviderSystem.Singleton>();
    }

    protected override void OnUpdate()
    {
        var taken = Entities.Singleton<CarHitReactProviderSystem.Singleton>().TakenIndexes;
        foreach (var chunk in remains)
            foreach (int i in chunk)
            {
                taken.Remove(chunk.Read<CarHitReactionTakenIndex>()[i].TakenIndex);
                GetCommandBuffer().Remove<CarHitReactionTakenIndex>(chunk.Entities[i]);
            }
    }
}
