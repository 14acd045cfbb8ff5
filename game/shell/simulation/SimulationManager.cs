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

    public Simulation? streamingSimulation; // must be set for Streaming
    public Simulation? preloadedSimulation; // must be set for PreloadAll

    public Simulation CurrentSimulation =>
        (currentSimulationType == MapSimulationType.PreloadAll ? preloadedSimulation : streamingSimulation)
        ?? throw new InvalidOperationException($"'{Object.Name}' has no simulation for {currentSimulationType}.");
}
