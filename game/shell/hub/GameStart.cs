using System.Collections;

namespace Streethaul.Shell;

/// <summary>What happens once between the loading of the player and the first screen.</summary>
sealed class GameStart(Game game)
{
    const int FirstTruck = 1;
    const float AnalyticsWaitSeconds = 30;

    Player player = null!;

    public IEnumerator Run()
    {
        game.Player = player = game.saveLoadOperations.Game_LoadLocalPlayer();
        var repair = new LoadedPlayerRepair(player);
        repair.Run();
        var isNew = !player.playerCoreData.isInitialized;
        if (isNew) player.playerCoreData.qualityLevel = game.qualityOperations.GetDefaultQualityTier();
        if (isNew) GiveFirstThings();
        // Jobs that were still being prepared when the game was closed would stay hidden until the next renewal.
        else if (player.missionData.availableMissions.Exists(m => !m.IsValidated)) player.ServerOperations.Server_ValidateMissions(false);
        if (player.Trucks.Truck_GetActiveTruck() is null) player.Trucks.Truck_Add(FirstTruck);
        repair.FillTrucks();
        SimulateTimeAway();
        player.TutorialOperations.Tutorial_MarkStepAsComplete(eTutorialStep.GameStarted);
        game.StartRoutine(game.thirdPartyOperations.Initialize());
        if (isNew) game.StartRoutine(LogGameStarted());
        player.Missions.Mission_CollectActive();
        game.uiOperations.UI_ShowElement(eUIType.IntroHud, false);
        TellAboutSave();
        game.qualityOperations.Initialize();
        game.initialized = true;
        yield return null;
    }

    void GiveFirstThings()
    {
        player.Trucks.Truck_Add(FirstTruck);
        if (TruckData.Truck_GetDefinition(FirstTruck) is { } truck) player.GeneralOperations.Player_UnlockPaint(truck.defaultPaint);
        player.GeneralOperations.Player_UnlockLocation(eLocation.Copenhagen);
        player.GeneralOperations.Player_SetCurrentLocation(eLocation.Copenhagen);
        player.Trucks.SwitchActiveTruckByID(FirstTruck);
        player.Missions.Mission_ForceRefresh();
        player.playerCoreData.isInitialized = true;
    }

    /// <summary>The mission timers ran on while the game was closed. A clock that was set back counts as no time.</summary>
    void SimulateTimeAway()
    {
        if (!SaveTime.TryRead(player.playerCoreData.lastSuspensionTime, out var saved)) return;
        var seconds = (game.systemOperations.GetTime() - saved).TotalSeconds;
        if (seconds > 0) player.Missions.Mission_Update((float)seconds);
    }

    void TellAboutSave()
    {
        if (game.saveLoadOperations.Notice is not { } notice) return;
        game.saveLoadOperations.Notice = null;
        player.playerCacheData.overlayAlertMessage = notice;
        game.uiOperations.UI_ShowElement(eUIType.OverlayAlert, false);
    }

    IEnumerator LogGameStarted()
    {
        yield return game.helperOperations.WaitUntilWithTimeout(
            () => game.thirdPartyOperations.AnalyticsInitialized, null, AnalyticsWaitSeconds);
        game.loggingOperations.LogEvent(ePlayerEvent.Tutorial_GameStarted);
    }
}
