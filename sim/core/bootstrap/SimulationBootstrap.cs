namespace Streethaul.Sim;

/// <summary>Fills a city with life, once its systems are there.</summary>
public class SimulationBootstrap : CityBootstrapBase
{
    protected override void InitCommands()
    {
        var world = DefaultWorldHolder.Of(Host);
        Commands.Clear();
        if (!Singleplayer && !Server)
            return;
        Commands.Add(new LaunchPedestrianConversionCommand(world));
        Commands.Add(new LaunchTrafficConversionCommand(world));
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

    /// <summary>A place for steps that bring the player in.</summary>
    protected virtual void RegisterPlayerSpawn() { }
}
