/*
 * Queues the spawn commands in the order in which the base class later runs them, each one after
 * the previous has completed. Nothing executes in InitCommands itself, because the initializers
 * must run first.
 */
namespace Streethaul.Sim;

/// <summary>Spawns the city's pedestrians and cars, once its systems are created.</summary>
public class SimulationBootstrap : CityBootstrapBase
{
    protected override void InitCommands()
    {
        var world = DefaultWorldHolder.Of(Host);
        Commands.Clear();
        // A pure client leaves with an empty list, so RegisterPlayerSpawn isn't called there
        // either.
        if (!Singleplayer && !Server)
            return;
        Commands.Add(new LaunchPedestrianConversionCommand(world));
        Commands.Add(new LaunchTrafficConversionCommand(world));
        // Commands added by an override run after both conversion commands and before
        // SceneSectionLoadedCommand.
        RegisterPlayerSpawn();
        Commands.Add(new SceneSectionLoadedCommand(world, this));
        Commands.Add(new InitialNodeInitCommand(world, this));
        Commands.Add(new EnableSceneSystemsCommand(world));
        Commands.Add(new InitialGraphResolveCommand(world, this));
        Commands.Add(new PedestrianSpawnCommand(world));
        Commands.Add(new TrafficSpawnCommand(world));
        Commands.Add(new WaitForTrafficCommand(world, this));
        Commands.Add(new WaitForPedestrianCommand(world, this));
        Commands.Add(new PostSpawnPedestrianCommand(world));
    }

    /// <summary>Override this to add the commands that spawn the player.</summary>
    protected virtual void RegisterPlayerSpawn() { }
}
