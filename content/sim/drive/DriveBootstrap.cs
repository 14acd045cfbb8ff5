using System.Collections;
using Streethaul.Sim;

namespace Streethaul.Content;

/// <summary>Holds the first cars back until there are streets for them.</summary>
sealed class DriveBootstrap : SimulationBootstrap
{
    public MapRoads roads = null!;

    /// <summary>Metres within which all streets must be there.</summary>
    public float sight;

    /// <summary>The first cars are on the streets, and have their hulls.</summary>
    public bool CityLives => Progress == 1;

    protected override void InitCommands()
    {
        base.InitCommands();
        // The next steps wait for nodes too, but give up soon.
        Commands.Insert(0, new WaitForStreetsCommand(this));
    }
}

/// <summary>Waits for the streets round the truck. They take as long as the map does; nobody waits for this step but the first cars.</summary>
sealed class WaitForStreetsCommand(DriveBootstrap drive) : BootstrapRoutineCommandBase(drive)
{
    protected override IEnumerator InternalRoutine()
    {
        while (!AreComplete) yield return null;
    }

    bool AreComplete => drive.roads is { InProgress: false, Standing.Count: > 0 } && TrafficManager.instance?.HasRoadsWithin(drive.sight) != false;
}
