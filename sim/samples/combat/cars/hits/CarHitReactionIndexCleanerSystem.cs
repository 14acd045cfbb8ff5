namespace Streethaul.Sim.Samples;

/// <summary>Frees the slots of hit meshes that went before their time, as they do when their car disappears.</summary>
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

    protected override void GiveBack(Entity holder, CarHitReactionTakenIndex slot) =>
        Entities.Singleton<CarHitReactProviderSystem.Singleton>().TakenIndexes.Remove(slot.TakenIndex);
}
