namespace Streethaul.Sim.Samples.Demos;

public enum GameModeType
{
    /// <summary>Building.</summary>
    TileMode = 0,

    /// <summary>Sending people somewhere.</summary>
    PedestrianPathMode = 1,

    /// <summary>Sending cars somewhere.</summary>
    TrafficPathMode = 2,
}
