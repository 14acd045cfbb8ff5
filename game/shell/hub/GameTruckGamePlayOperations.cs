namespace Streethaul.Shell;

/// <summary>Lets screens and missions switch the cameras and the gears of the player's truck.</summary>
public sealed class GameTruckGamePlayOperations(Game game)
{
    PlayerController? playerController;
    TruckCameraFunctions? truckCameras;
    PalloweCarController? carController;
    TruckVisualStateController? visualStateController;

    PlayerCacheData Cache => game.Player.playerCacheData;

    /// <summary>
    /// Finds the truck each time the drive becomes the active scene. Once that scene is removed, the other methods do nothing.
    /// </summary>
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

    /// <summary>Moves the gear lever by one step, from reverse over neutral to drive and back again.</summary>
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

    /// <summary>Moves the gear lever all the way to a gear.</summary>
    public void ShiftTo(AutomaticGears gear)
    {
        if (!carController.Exists())
            return;
        while (carController.currentGear < gear)
            carController.OnUpShift();
        while (carController.currentGear > gear)
            carController.OnDownShift();
    }

    /// <summary>Returns 0 for reverse, 1 for neutral and 2 for drive. Also returns 0 if there is no truck.</summary>
    public int GetCurrentGear() => carController.Exists() ? (int)carController.currentGear + 1 : 0;
}
