using System.Collections;
using Streethaul.Sim;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Traffic;

namespace Streethaul.Content;

/// <summary>Starts the city of a drive. The first cars spawn only when there are streets for them.</summary>
sealed class DriveBootstrap : SimulationBootstrap
{
    public MapRoads roads = null!;
    public Transform truck = null!;

    /// <summary>Distance in metres within which all streets must exist before the first cars spawn.</summary>
    public float sight;

    /// <summary>Whether the first cars have spawned and have their hulls.</summary>
    public bool HasFirstCars => Progress == 1;

    protected override void InitCommands()
    {
        base.InitCommands();
        // This command waits as long as it takes. A later one waits for road nodes too, but only for a short time.
        Commands.Insert(0, new WaitForStreetsCommand(this));
        Commands.Add(new FillFirstStreetCommand(this));
    }
}

/// <summary>
/// Waits for the streets round the truck, for the ground below them, and for the truck itself. That takes as long as the map needs to load.
/// </summary>
sealed class WaitForStreetsCommand(DriveBootstrap drive) : BootstrapRoutineCommandBase(drive)
{
    protected override IEnumerator InternalRoutine()
    {
        while (!AreComplete || !HasGround || !KnowsTruck)
            yield return null;
        drive.roads.IsCovered = false;
    }

    /// <summary>
    /// On a prepared route, the streets exist before the truck. Cars that spawned then could stand where the truck will appear.
    /// </summary>
    bool KnowsTruck => drive.truck.Object.Get<ColliderLink>()?.HybridEntityRef is { HasEntity: true };

    bool HasGround =>
        PhysicsWorld.Of(drive.Host).Raycast(drive.truck.Position + Vector3.UnitY, -Vector3.UnitY, 5, out _, 1 << Layers.Ground);

    bool AreComplete =>
        drive.roads is { InProgress: false, AddedRoads.Count: > 0 } && TrafficManager.instance?.HasRoadsWithin(drive.sight) != false;
}

/// <summary>
/// Adds cars near the truck. A job may begin in a side street, where few cars spawn by chance. From then on, cars only come from afar.
/// </summary>
sealed class FillFirstStreetCommand(DriveBootstrap drive) : BootstrapRoutineCommandBase(drive)
{
    /// <summary>It is more than the street needs, because some cars leave it before the player sees it.</summary>
    const int LeastCars = 12;

    const int MostTries = 4;
    const float NearestCar = 30, FarthestCar = 100; // metres

    EntityWorld World => DefaultWorldHolder.Of(drive.Host);

    protected override IEnumerator InternalRoutine()
    {
        var spawner = World.GetOrCreate<TrafficSpawnerSystem>();
        spawner.KeepsFar = true;
        for (var i = 0; i < MostTries && spawner.InitialSpawned && LeastCars > CountCars(); i++)
        {
            yield return null; // cars know each other's positions only from the next frame on
            spawner.FillNear(drive.truck.Position, NearestCar, FarthestCar, LeastCars - CountCars());
        }
    }

    int CountCars()
    {
        var truck = drive.truck.Position;
        var count = 0;
        foreach (var chunk in World.Entities.Query().All<TrafficTag, LocalTransform>())
            foreach (var i in chunk)
                if (Vector3.Distance(chunk.Read<LocalTransform>()[i].Position, truck) < FarthestCar)
                    count++;
        return count;
    }
}
