using System.Collections;
using Streethaul.Sim;
using Streethaul.Sim.Hybrid;

namespace Streethaul.Content;

/// <summary>Holds the first cars back until there are streets for them.</summary>
sealed class DriveBootstrap : SimulationBootstrap
{
    public MapRoads roads = null!;
    public Transform truck = null!;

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

/// <summary>
/// Waits for the streets round the truck, for the ground below them, and for the truck itself.
/// They take as long as the map does; nobody waits for this step but the first cars.
/// </summary>
sealed class WaitForStreetsCommand(DriveBootstrap drive) : BootstrapRoutineCommandBase(drive)
{
    protected override IEnumerator InternalRoutine()
    {
        while (!AreComplete || !HasGround || !KnowsTruck)
            yield return null;
        drive.roads.IsCovered = false;
    }

    /// <summary>A prepared route has its streets before its truck, and cars would be put where that is about to stand.</summary>
    bool KnowsTruck => drive.truck.Object.Get<ColliderLink>()?.HybridEntityRef is { HasEntity: true };

    bool HasGround =>
        PhysicsWorld.Of(drive.Host).Raycast(drive.truck.Position + Vector3.UnitY, -Vector3.UnitY, 5, out _, 1 << Layers.Ground);

    bool AreComplete =>
        drive.roads is { InProgress: false, Standing.Count: > 0 } && TrafficManager.instance?.HasRoadsWithin(drive.sight) != false;
}
