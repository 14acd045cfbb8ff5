namespace Streethaul.Shell;

/// <summary>The screens' and missions' handle on the player's truck in the drive.</summary>
public sealed class GameTruckGamePlayOperations(Game game)
{
    public void Initialize() { }

    public void SwitchTruckCamera() { }

    public void ForceTruckCameraMode(eTruckCameraMode mode) => game.Player.playerCacheData.currentActiveCameraMode = mode;

    public void BounceGears() { }

    /// <summary>0 reverse, 1 neutral, 2 drive.</summary>
    public int GetCurrentGear() => 0;
}
