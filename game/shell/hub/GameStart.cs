using System.Collections;

namespace Streethaul.Shell;

/// <summary>What happens once between the loading of the player and the first screen.</summary>
sealed class GameStart(Game game, Player player)
{
    const int FirstTruck = 1;
    const float AnalyticsWaitSeconds = 30;

    public IEnumerator Run()
    {
        var repair = new LoadedPlayerRepair(player);
        repair.Run();
        var isNew = !player.playerCoreData.isInitialized;
        if (isNew)
            player.playerCoreData.qualityLevel = game.qualityOperations.GetDefaultQualityTier();
        if (isNew)
            GiveFirstThings();
        // Jobs that were still being prepared when the game was closed would stay hidden until the next renewal.
        else if (player.missionData.availableMissions.Exists(m => !m.IsValidated))
            player.ServerOperations.Server_ValidateMissions(false);
        if (player.Trucks.Truck_GetActiveTruck() is null)
            player.Trucks.Truck_Add(FirstTruck);
        repair.FillTrucks();
        SimulateTimeAway();
        player.TutorialOperations.Tutorial_MarkStepAsComplete(eTutorialStep.GameStarted);
        game.StartRoutine(game.thirdPartyOperations.Initialize());
        if (isNew)
            game.StartRoutine(LogGameStarted());
        PayLastJob();
        game.uiOperations.UI_ShowElement(eUIType.IntroHud, false);
        game.qualityOperations.Initialize();
        game.initialized = true;
        // The runtime compiles much of what a first save needs. Under the title
        // nobody notices, after the first delivery it would cost a frame.
        GameSaveLoadOperations.Internal_SaveGame_ToBytes(player);
        yield return null;
    }

    void GiveFirstThings()
    {
        player.Trucks.Truck_Add(FirstTruck);
        if (TruckData.Truck_GetDefinition(FirstTruck) is { } truck)
            player.GeneralOperations.Player_UnlockPaint(truck.defaultPaint);
        var city = game.Assets.locationData.FirstLocation;
        player.GeneralOperations.Player_UnlockLocation(city);
        player.GeneralOperations.Player_SetCurrentLocation(city);
        player.Trucks.SwitchActiveTruckByID(FirstTruck);
        player.Missions.Mission_ForceRefresh();
        player.playerCoreData.isInitialized = true;
    }

    /// <summary>The mission timers ran on while the game was closed. A clock that was set back counts as no time.</summary>
    void SimulateTimeAway()
    {
        if (!SaveTime.TryRead(player.playerCoreData.lastSuspensionTime, out var saved))
            return;
        var seconds = (game.systemOperations.GetTime() - saved).TotalSeconds;
        if (seconds > 0)
            player.Missions.Mission_Update((float)seconds);
    }

    /// <summary>
    /// The game was closed on a job's result. The tutorial would wait in vain for the screen that tells of the new level.
    /// </summary>
    void PayLastJob()
    {
        player.Missions.Mission_CollectActive();
        if (player.levelData.Level > 1)
            player.TutorialOperations.Tutorial_CompleteIfCurrent(eTutorialStep.FirstCompanyLevelUp);
    }

    IEnumerator LogGameStarted()
    {
        yield return game.helperOperations.WaitUntilWithTimeout(
            () => game.thirdPartyOperations.AnalyticsInitialized, null, AnalyticsWaitSeconds);
        game.loggingOperations.LogEvent(ePlayerEvent.Tutorial_GameStarted);
    }
}
