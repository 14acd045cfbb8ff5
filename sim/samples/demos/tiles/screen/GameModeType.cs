namespace Streethaul.Sim.Samples.Demos;

public enum GameModeType
{
    /// <summary>The player builds roads.</summary>
    TileMode = 0,

    /// <summary>The player sends pedestrians to destinations.</summary>
    PedestrianPathMode = 1,

    /// <summary>The player sends cars to destinations.</summary>
    TrafficPathMode = 2,
}
