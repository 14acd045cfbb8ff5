namespace Streethaul.Shell;

public sealed class PlayerMissionData
{
    public const float RefreshSeconds = 7200;

    /// <summary>Into <see cref="availableMissions"/>; -1 for none.</summary>
    public int activeMissionIndex = -1;

    /// <summary>The player has confirmed a job and not yet completed it. A failed job leaves it set.</summary>
    public bool missionUnderway;

    /// <summary>The refresh timer ran out; the list is renewed at the next garage visit.</summary>
    public bool missionUpdatePending;
    public int totalNumberOfCompletedMissions, totalNumberOfFailedMissions, totalNumberOfStartedMissions;
    public Timer refreshTimer = new();
    public Timer locationChangeTimer = new();
    public List<Mission> availableMissions = [];
    public List<Mission> completedMissions = [];
    public List<eLocation> unlockedLocations = [];
    public eLocation currentLocation;

    /// <summary>Degrees, of the current location.</summary>
    public double startingLatitude, startingLongitude;
    public GameTileID missionStartingTile;

    public PlayerMissionData() => refreshTimer.Start(RefreshSeconds);
}
