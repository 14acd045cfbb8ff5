namespace Streethaul.Shell;

/// <summary>What happens when a drive can't begin: back to the garage, with the reason.</summary>
static class NoDrive
{
    public const string NoMap = "The map of this place could not be loaded.", NoRoute = "The way to the pickup point could not be found.";
    public const string NoService = "The map service can't be reached.", UselessService = "The map service sends nothing that can be used.";

    public static void GoBack(string reason)
    {
        if (reason is NoMap or NoRoute && Game.Instance.Host.Web.IsUnreachable)
            reason = NoService;
        Log.Error($"[Simulation] {reason}");
        var player = Game.Instance.Player;
        player.missionData.missionUnderway = false;
        // Without a state the garage would stay without its menu.
        player.playerCacheData.garageStateSwitch = true;
        player.playerCacheData.nextGarageState = GarageState.Idle;
        Game.Instance.Alert(reason);
        TruckSceneManager.Instance.FadeAndLoadScene(GameScene.Garage.ToString(), showLoadingHint: false);
    }
}
