namespace Streethaul.Shell;

/// <summary>The screens' and missions' handle on the player's truck in the drive: its cameras and its gear lever.</summary>
public sealed class GameTruckGamePlayOperations(Game game)
{
    PlayerController? playerController;
    TruckCameraFunctions? truckCameras;
    PalloweCarController? carController;
    TruckVisualStateController? visualStateController;

    PlayerCacheData Cache => game.Player.playerCacheData;

    /// <summary>Called each time the drive becomes the active scene. What is gone with its scene counts as missing.</summary>
    public void Initialize()
    {
        playerController = game.Host.FindAll<PlayerController>(includeInactive: true).FirstOrDefault();
        if (playerController is null)
            return;
        truckCameras = playerController.GetPlayerBehavior<TruckCameraFunctions>(ePlayerBehaviors.CameraFunctions);
        visualStateController = playerController.GetPlayerBehavior<TruckVisualStateController>(ePlayerBehaviors.VisualStateController);
        carController = game.Host.FindAll<PalloweCarController>(includeInactive: true).FirstOrDefault();
        if (carController is { } car)
        {
            car.UseSimpleControlls = false;
            car.gearDirection = true;
        }
    }

    public void SwitchTruckCamera()
    {
        if (truckCameras.Exists())
            Show(truckCameras.ActivateNextCamera());
    }

    public void ForceTruckCameraMode(eTruckCameraMode mode)
    {
        if (!truckCameras.Exists())
            return;
        Cache.currentActiveCameraMode = eTruckCameraMode.None;
        truckCameras.ForceCameraMode(mode);
        Show(truckCameras.GetCurrentCameraMode());
    }

    void Show(eTruckCameraMode mode)
    {
        Cache.currentActiveCameraMode = mode;
        if (visualStateController.Exists())
            visualStateController.SwitchVisualState(mode);
    }

    public void DisableCameras() => ForceTruckCameraMode(eTruckCameraMode.None);

    /// <summary>One step of the lever, which walks reverse, neutral, drive and back again.</summary>
    public void BounceGears()
    {
        if (!carController.Exists())
            return;
        if (carController.currentGear == AutomaticGears.Reverse)
            carController.gearDirection = true;
        if (carController.currentGear == AutomaticGears.Drive)
            carController.gearDirection = false;
        if (carController.gearDirection)
            carController.OnUpShift();
        else
            carController.OnDownShift();
        if (carController.currentGear != AutomaticGears.Neutral)
            carController.gearDirection = carController.currentGear == AutomaticGears.Reverse;
    }

    /// <summary>0 reverse, 1 neutral, 2 drive.</summary>
    public int GetCurrentGear() => carController.Exists() ? (int)carController.currentGear + 1 : 0;
}
