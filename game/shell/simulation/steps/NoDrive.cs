namespace Streethaul.Shell;

/// <summary>Returns to the garage with a message if a drive can't start.</summary>
static class NoDrive
{
    public const string NoMap = "The map of this place could not be loaded.", NoRoute = "The way to the pickup point could not be found.";
    public const string NoService = "The map service can't be reached.", UselessService = "The map service sends nothing that can be used.";

    public static void ReturnToGarage(string reason)
    {
        if (reason is NoMap or NoRoute && Game.Instance.Host.Web.IsUnreachable)
            reason = NoService;
        Log.Error($"[Simulation] {reason}");
        var player = Game.Instance.Player;
        player.missionData.missionUnderway = false;
        // Without a state, the garage wouldn't show its menu.
        player.playerCacheData.garageStateSwitch = true;
        player.playerCacheData.nextGarageState = GarageState.Idle;
        Game.Instance.Alert(reason);
        TruckSceneManager.Instance.FadeAndLoadScene(GameScene.Garage.ToString(), showLoadingHint: false);
    }
}
