namespace Streethaul.Shell;

/// <summary>
/// Brings a loaded player in line with the game's tables: the file may be from a version with other trucks and jobs.
/// </summary>
sealed class LoadedPlayerRepair(Player player)
{
    public void Run()
    {
        FillTruckParts();
        foreach (var truck in player.truckData.ownedTrucks) FillTruck(truck);
        if (!player.missionData.refreshTimer.IsTicking) player.missionData.refreshTimer.Start(PlayerMissionData.RefreshSeconds);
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
