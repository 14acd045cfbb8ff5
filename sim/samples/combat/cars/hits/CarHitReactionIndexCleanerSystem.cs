namespace Streethaul.Sim.Samples;

/// <summary>Frees the slots of hit meshes that were destroyed while their car still wobbled, for example with the car.</summary>
[CreatedOnRequest]
[RunsIn<CleanupGroup>]
public sealed class CarHitReactionIndexCleanerSystem : CleanupSystem<CarHitReactionTakenIndex>
{
    protected override void OnCreate()
    {
        base.OnCreate();
        RunsOnlyWith<CarHitReactProviderSystem.Singleton>();
    }

    protected override Query Choose(Query holders) => holders.None<VehicleAnimatedHullTag>();

    protected override void Release(Entity holder, CarHitReactionTakenIndex slot) =>
        Entities.Singleton<CarHitReactProviderSystem.Singleton>().TakenIndexes.Remove(slot.TakenIndex);
}
