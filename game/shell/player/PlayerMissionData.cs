namespace Streethaul.Shell;

public sealed class PlayerMissionData
{
    public const float RefreshSeconds = 7200;

    /// <summary>Index in <see cref="availableMissions"/>, or -1 for none.</summary>
    public int activeMissionIndex = -1;

    /// <summary>
    /// Whether the player has started a job, and has neither completed it nor given it up in the title menu. It stays true after a failed
    /// job.
    /// </summary>
    public bool missionUnderway;

    /// <summary>
    /// Whether new jobs are due, because the refresh timer is over or all jobs are done. They come when the garage shows its menu.
    /// </summary>
    public bool missionUpdatePending;
    public int totalNumberOfCompletedMissions, totalNumberOfFailedMissions, totalNumberOfStartedMissions;
    public Timer refreshTimer = new();
    public Timer locationChangeTimer = new();
    public List<Mission> availableMissions = [];
    public List<Mission> completedMissions = [];
    public List<eLocation> unlockedLocations = [];
    public eLocation currentLocation;

    /// <summary>Coordinates of the current location, in degrees.</summary>
    public double startingLatitude, startingLongitude;
    public GameTileID missionStartingTile;

    public PlayerMissionData() => refreshTimer.Start(RefreshSeconds);
}
