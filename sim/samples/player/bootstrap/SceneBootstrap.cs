/*
 * Queues two start-up routines, one that spawns the player and one that warps the camera to him,
 * each wrapped in its own command. Construct must have supplied the spawner before
 * RegisterPlayerSpawn runs.
 */
using System.Collections;

namespace Streethaul.Sim.Samples;

/// <summary>Starts the city, and spawns the player.</summary>
public sealed class SceneBootstrap : SimulationBootstrap
{
    IPlayerSpawnerService playerSpawnerService = null!;
    CameraController? cameraController;

    public CitySettingsInitializerBase citySettingsInitializer = null!;

    public void Construct(IPlayerSpawnerService playerSpawnerService, CameraController? cameraController)
    {
        this.playerSpawnerService = playerSpawnerService;
        this.cameraController = cameraController;
    }

    protected override void RegisterPlayerSpawn()
    {
        // The pattern also fails for null, so missing settings queue nothing, just like
        // BuiltInSolution switched off.
        if (citySettingsInitializer.GetSettings<GeneralSettingData>() is not { BuiltInSolution: true })
            return;
        // The spawn comes first, because WarpCamera has nothing to move until a rig is active, and
        // the controller picks its rig when the player's actor changes.
        Commands.Add(new PlayerSpawnCommand(playerSpawnerService, this));
        if (cameraController is not null)
            Commands.Add(new WarpCameraCommand(cameraController, this));
    }
}

public sealed class PlayerSpawnCommand(IPlayerSpawnerService playerSpawner, SceneComponent source) : BootstrapRoutineCommandBase(source)
{
    protected override IEnumerator InternalRoutine()
    {
        playerSpawner.Initialize();
        yield return playerSpawner.Spawn();
    }
}

public sealed class WarpCameraCommand(CameraController cameraController, SceneComponent source) : BootstrapRoutineCommandBase(source)
{
    protected override IEnumerator InternalRoutine()
    {
        yield return cameraController.WarpCamera();
    }
}
