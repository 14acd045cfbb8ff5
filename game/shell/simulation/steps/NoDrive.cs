namespace Streethaul.Shell;

/// <summary>What happens when a drive can't begin: back to the garage, with the reason.</summary>
static class NoDrive
{
    public const string NoMap = "The map of this place could not be loaded.";

    public static void GoBack(string reason)
    {
        Log.Error($"[Simulation] {reason}");
        Game.Instance.Player.playerCacheData.overlayAlertMessage = reason;
        Game.Instance.uiOperations.UI_ShowElement(eUIType.OverlayAlert, false);
        TruckSceneManager.Instance.FadeAndLoadScene(GameScene.Garage.ToString(), showLoadingHint: false);
    }
}
