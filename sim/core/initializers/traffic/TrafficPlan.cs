using Streethaul.Sim.Traffic;

namespace Streethaul.Sim;

/// <summary>The settings that decide which traffic systems are created.</summary>
sealed record TrafficPlan(EntityWorld World, GeneralSettingDataSimulation Settings, TrafficCarSettingsConfig Cars)
{
    public bool HasRaycast { get; } = TrafficInitializer.HasRaycast(Cars);

    /// <summary>Creates the system, and adds it to the group that its attribute names.</summary>
    public void Create<TSystem>(bool ignoreDuplicate = false) where TSystem : EntitySystem =>
        World.CreateAndAddSystemUnmanaged<TSystem>(ignoreDuplicate);
}
