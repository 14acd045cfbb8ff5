using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim;

/// <summary>The settings that decide which pedestrian systems are created.</summary>
sealed record PedestrianPlan(EntityWorld World, GeneralSettingDataSimulation Settings, PedestrianSettingsConfig People)
{
    /// <summary>Whether cars are holes in the navigation mesh.</summary>
    public bool CarsAreObstacles { get; init; }

    /// <summary>Creates the system, and adds it to the group that its attribute names.</summary>
    public void Create<TSystem>(bool ignoreDuplicate = false) where TSystem : EntitySystem =>
        World.CreateAndAddSystemUnmanaged<TSystem>(ignoreDuplicate);
}
