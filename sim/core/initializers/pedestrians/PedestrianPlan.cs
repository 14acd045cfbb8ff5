using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim;

/// <summary>What decides which systems the people get.</summary>
sealed record PedestrianPlan(EntityWorld World, GeneralSettingDataSimulation Settings, PedestrianSettingsConfig People)
{
    /// <summary>Cars cut themselves out of the navigation mesh.</summary>
    public bool CarsAreObstacles { get; init; }

    /// <summary>Runs the system in the group that its own attribute names.</summary>
    public void Create<TSystem>(bool ignoreDuplicate = false) where TSystem : EntitySystem =>
        World.CreateAndAddSystemUnmanaged<TSystem>(ignoreDuplicate);
}
