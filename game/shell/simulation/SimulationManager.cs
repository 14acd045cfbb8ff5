namespace Streethaul.Shell;

/// <summary>Holds the two ways to prepare the city for a job, and chooses one.</summary>
public sealed class SimulationManager : SceneComponent
{
    public enum MapSimulationType
    {
        /// <summary>Starts with the tiles round the truck, and loads others as it moves.</summary>
        Streaming,

        /// <summary>Loads every tile of the job before the drive.</summary>
        PreloadAll,
    }

    public MapSimulationType currentSimulationType;

    /// <summary>Only the simulation of the current type must be set.</summary>
    public Simulation? streamingSimulation, preloadedSimulation;

    public Simulation CurrentSimulation =>
        (currentSimulationType == MapSimulationType.PreloadAll ? preloadedSimulation : streamingSimulation)
        ?? throw new InvalidOperationException($"'{Object.Name}' has no simulation for {currentSimulationType}.");
}
