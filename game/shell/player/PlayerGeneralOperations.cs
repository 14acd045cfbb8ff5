/*
 * Turns a reward, given as a type and a number, into a change of the player's data, and keeps the
 * current city. Player_AddReward passes money, XP and garage actions to the player's other
 * operation objects and handles paints and cities here. Player_ChangeLocation is the guarded way
 * to move: it checks the conditions, lets Player_SetCurrentLocation do the move, then starts the
 * timers, renews the jobs and requests a save.
 */
using Streethaul.VectorTiles;

namespace Streethaul.Shell;

/// <summary>Pays rewards, unlocks paints and cities, and moves the player to another city.</summary>
public sealed class PlayerGeneralOperations(Player player)
{
    /// <summary>
    /// The meaning of value depends on the type: an amount for money and XP, otherwise the number
    /// of an enum member. A value of 3 thus adds 3 coins for Cash, but unlocks the paint numbered 3
    /// for Paint.
    /// </summary>
    public void Player_AddReward(eReward rewardType, int value)
    {
        switch (rewardType)
        {
            case eReward.Cash:
                player.Resources.Resource_Increase(eResource.Coins, value);
                break;
            case eReward.Korvites:
                player.Resources.Resource_Increase(eResource.Korvites, value);
                break;
            case eReward.XP:
                // XP can raise the level, whose rewards come back through this method. That ends
                // there, because a level pays no XP.
                player.Levels.Player_AddXP(value);
                break;
            case eReward.GarageOperationUnlock:
                player.GarageActionsOperations.UnlockGarageAction((eGarageAction)value);
                break;
            case eReward.Paint:
                Player_UnlockPaint((eTruckPaint)value);
                break;
            case eReward.Location:
                Player_UnlockLocation((eLocation)value);
                break;
            case eReward.TruckParts or eReward.Trucks:
                break;
            default:
                throw new ArgumentOutOfRangeException(nameof(rewardType), rewardType, null);
        }
    }

    public void Player_UnlockPaint(eTruckPaint paint)
    {
        // Keeps the list free of duplicates, since the rewards of levels already reached can be
        // granted again.
        if (!Player_HasUnlockedPaint(paint))
            player.truckData.unlockedTruckPaints.Add(paint);
    }

    public bool Player_HasUnlockedPaint(eTruckPaint paint) => player.truckData.unlockedTruckPaints.Contains(paint);

    public void Player_UnlockLocation(eLocation location)
    {
        if (!Player_HasUnlockedLocation(location))
            player.missionData.unlockedLocations.Add(location);
    }

    public bool Player_HasUnlockedLocation(eLocation location) => player.missionData.unlockedLocations.Contains(location);

    public eLocation Player_GetCurrentLocation() => player.missionData.currentLocation;

    public bool Player_CanChangeLocation() => !player.missionData.locationChangeTimer.IsTicking;

    /// <summary>In seconds; 0 if the player can move now.</summary>
    public float Player_GetLocationChangeTimeLeft() =>
        player.missionData.locationChangeTimer is { IsTicking: true } timer ? timer.Value : 0;

    /// <summary>Moves the player without a waiting time and without new jobs.</summary>
    public void Player_SetCurrentLocation(eLocation location)
    {
        // A locked or undefined city leaves the player's data as it was.
        if (!Player_HasUnlockedLocation(location) || LocationData.Location_GetDefinition(location) is not { } definition)
            return;
        var data = player.missionData;
        // City, coordinates and starting tile describe one place, so they must change together.
        data.currentLocation = location;
        (data.startingLatitude, data.startingLongitude) = (definition.latitude, definition.longitude);
        var (column, row) = WebMercator.TileAt(definition.latitude, definition.longitude);
        data.missionStartingTile = new GameTileID(WebMercator.Zoom, column, row);
        TileData.ResetReferencePoint();
    }

    /// <summary>
    /// Moves the player because he has asked for it. This brings new jobs at once, and the next such move isn't possible for 12 hours.
    /// </summary>
    public bool Player_ChangeLocation(eLocation location)
    {
        var data = player.missionData;
        // Checked before anything changes, so a refused move starts no waiting time and keeps the
        // jobs.
        if (!Player_CanChangeLocation() || location == data.currentLocation || !Player_HasUnlockedLocation(location))
            return false;
        Player_SetCurrentLocation(location);
        data.locationChangeTimer.Start(Game_Static.LocationChangeCooldownSeconds);
        // The jobs are renewed below, so an older request must not renew them again in the garage.
        data.missionUpdatePending = false;
        data.refreshTimer.Start(PlayerMissionData.RefreshSeconds);
        player.Missions.Mission_RefreshMissions();
        Game.Instance.SaveAfterFrame();
        return true;
    }
}
