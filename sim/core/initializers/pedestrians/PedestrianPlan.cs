using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim;

/// <summary>What decides which systems the people get.</summary>
sealed record PedestrianPlan(EntityWorld World, GeneralSettingDataSimulation Settings, PedestrianSettingsConfig People)
{
    /// <summary>Cars cut themselves out of the navigation mesh.</summary>
    public bool CarsAreObstacles { get; init; }

    public void Create<TSystem, TGroup>(bool ignoreDuplicate = false) where TSystem : EntitySystem where TGroup : SystemGroup =>
        DefaultWorldUtils.CreateAndAddSystemUnmanaged<TSystem, TGroup>(World, ignoreDuplicate);
}
