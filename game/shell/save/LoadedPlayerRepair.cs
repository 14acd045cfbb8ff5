namespace Streethaul.Shell;

/// <summary>
/// Adapts a loaded player to this version of the game. The file may be from a version with other trucks and jobs,
/// or have something else in place of a record.
/// </summary>
sealed class LoadedPlayerRepair(Player player)
{
    public void Run()
    {
        ReplaceMissingRecords();
        ReplaceMissingLists();
        DropUnknownMissions();
        DropUnknownTrucks();
        ResetUnknownProgress();
        player.UpdateLists();
    }

    /// <summary>
    /// Adds values that the trucks and parts of older files don't have. Called after a new player has got the first truck.
    /// </summary>
    public void FillTrucks()
    {
        FillTruckParts();
        foreach (var truck in player.truckData.ownedTrucks)
            FillTruck(truck);
    }

    void ReplaceMissingRecords()
    {
        ZVUtils.AllocIfNull(ref player.playerCoreData!);
        ZVUtils.AllocIfNull(ref player.resourceData!);
        ZVUtils.AllocIfNull(ref player.truckData!);
        ZVUtils.AllocIfNull(ref player.truckPartData!);
        ZVUtils.AllocIfNull(ref player.levelData!);
        ZVUtils.AllocIfNull(ref player.conditionData!);
        ZVUtils.AllocIfNull(ref player.missionData!);
        ZVUtils.AllocIfNull(ref player.tutorialData!);
        ZVUtils.AllocIfNull(ref player.garageActionsData!);
    }

    void ReplaceMissingLists()
    {
        player.resourceData.resources ??= [0, 0];
        player.truckData.ownedTrucks ??= [];
        player.truckData.unlockedTruckPaints ??= [];
        player.truckPartData.ownedTruckParts ??= [];
        player.garageActionsData.garageOperations ??= [];
        player.garageActionsData.garageOperations.RemoveAll(o => o is null);
        var missions = player.missionData;
        missions.availableMissions ??= [];
        missions.completedMissions ??= [];
        missions.unlockedLocations ??= [];
        missions.locationChangeTimer ??= new Timer();
        missions.refreshTimer ??= new Timer();
        Limit(missions.locationChangeTimer, Game_Static.LocationChangeCooldownSeconds);
        Limit(missions.refreshTimer, PlayerMissionData.RefreshSeconds);
        if (!missions.refreshTimer.IsTicking)
            missions.refreshTimer.Start(PlayerMissionData.RefreshSeconds);
    }

    /// <summary>Limits a timer. A damaged file may contain an infinite time, which would never be over.</summary>
    static void Limit(Timer timer, float max)
    {
        if (!(timer.Value <= max))
            timer.Value = max;
    }

    void DropUnknownMissions()
    {
        var data = player.missionData;
        var active = player.Missions.Mission_GetActive();
        data.availableMissions.RemoveAll(m => m?.Data is null);
        data.completedMissions.RemoveAll(m => m?.Data is null);
        data.activeMissionIndex = active is null ? -1 : data.availableMissions.IndexOf(active);
    }

    void DropUnknownTrucks()
    {
        var data = player.truckData;
        var active = data.ownedTrucks.ElementAtOrDefault(data.currentTruckIndex);
        data.ownedTrucks.RemoveAll(t => t?.Data is null);
        data.currentTruckIndex = active is null ? 0 : Math.Max(0, data.ownedTrucks.IndexOf(active));
        foreach (var truck in data.ownedTrucks)
        {
            truck.truckVariables ??= [];
            truck.equippedParts ??= [];
        }
        // Parts of unknown kinds stay in the list, because trucks refer to parts by their index.
        var parts = player.truckPartData.ownedTruckParts;
        for (var i = 0; i < parts.Count; i++)
            (parts[i] ??= new TruckPart()).truckPartVariables ??= [];
    }

    /// <summary>
    /// Replaces a level, a tutorial step, paints and cities that this version doesn't have, as the player couldn't go on with them.
    /// </summary>
    void ResetUnknownProgress()
    {
        player.levelData.Level = Math.Clamp(player.levelData.Level, 1, player.Levels.Player_GetMaxLevel());
        if (player.levelData.LevelBeforeRise < 0 || player.levelData.LevelBeforeRise >= player.levelData.Level)
            player.levelData.LevelBeforeRise = 0;
        ref var step = ref player.tutorialData.currentTutorialStep;
        if (!Enum.IsDefined(step) || step > eTutorialStep.Finished)
            step = eTutorialStep.Finished;
        player.truckData.unlockedTruckPaints.RemoveAll(paint => TruckPaintData.TruckPaint_GetDefinition(paint) is null);
        foreach (var truck in player.truckData.ownedTrucks)
            if (TruckPaintData.TruckPaint_GetDefinition(truck.currentEquippedPaint) is null)
                truck.currentEquippedPaint = truck.Data!.defaultPaint;
        var data = player.missionData;
        data.unlockedLocations.RemoveAll(place => LocationData.Location_GetDefinition(place) is null);
        if (data.unlockedLocations.Contains(data.currentLocation) || !player.playerCoreData.isInitialized)
            return;
        player.GeneralOperations.Player_UnlockLocation(eLocation.Copenhagen);
        player.GeneralOperations.Player_SetCurrentLocation(eLocation.Copenhagen);
        data.missionUpdatePending = true;
    }

    void FillTruckParts()
    {
        foreach (var part in player.truckPartData.ownedTruckParts)
            for (var i = part.truckPartVariables.Count; i < (int)eTruckPartVariable.Count; i++)
                part.truckPartVariables.Add(player.TruckParts.TruckPart_GetVariableDefault((eTruckPartVariable)i, part));
    }

    void FillTruck(Vaduv truck)
    {
        for (var i = truck.truckVariables.Count; i < (int)eTruckVariable.Count; i++)
            truck.truckVariables.Add(player.Trucks.Truck_GetVariableDefault((eTruckVariable)i, truck));
        for (var slot = truck.equippedParts.Count; slot < (int)eTruckPart.Count; slot++)
            truck.equippedParts.TryAdd((eTruckPart)slot, -1);
        player.Trucks.Truck_UpdateTruck(truck);
    }
}
