using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim;

/// <summary>What decides which systems the people get.</summary>
sealed record PedestrianPlan(EntityWorld World, GeneralSettingDataSimulation Settings, PedestrianSettingsConfig People)
{
    public void Create<TSystem, TGroup>(bool ignoreDuplicate = false) where TSystem : EntitySystem where TGroup : SystemGroup =>
        DefaultWorldUtils.CreateAndAddSystemUnmanaged<TSystem, TGroup>(World, ignoreDuplicate);
}
