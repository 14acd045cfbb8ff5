using Streethaul.Sim.Traffic;

namespace Streethaul.Sim;

/// <summary>What decides which systems the traffic gets.</summary>
sealed record TrafficPlan(EntityWorld World, GeneralSettingDataSimulation Settings, TrafficCarSettingsConfig Cars)
{
    public bool HasRaycast { get; } = TrafficInitializer.HasRaycast(Cars);

    public void Create<TSystem, TGroup>(bool ignoreDuplicate = false) where TSystem : EntitySystem where TGroup : SystemGroup =>
        DefaultWorldUtils.CreateAndAddSystemUnmanaged<TSystem, TGroup>(World, ignoreDuplicate);
}
