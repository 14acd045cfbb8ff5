using Streethaul.Sim.Traffic;

namespace Streethaul.Sim;

/// <summary>What decides which systems the traffic gets.</summary>
sealed record TrafficPlan(EntityWorld World, GeneralSettingDataSimulation Settings, TrafficCarSettingsConfig Cars)
{
    public bool HasRaycast { get; } = TrafficInitializer.HasRaycast(Cars);

    /// <summary>Runs the system in the group that its own attribute names.</summary>
    public void Create<TSystem>(bool ignoreDuplicate = false) where TSystem : EntitySystem =>
        World.CreateAndAddSystemUnmanaged<TSystem>(ignoreDuplicate);
}
