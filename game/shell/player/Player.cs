namespace Streethaul.Shell;

/// <summary>
/// All data about the player. The records are plain data. The operation objects have the methods that change them, and hold nothing that
/// must be saved.
/// </summary>
public sealed class Player
{
    /// <summary>Data that the drive, the garage and the screens exchange. It isn't saved.</summary>
    public PlayerCacheData playerCacheData = new();

    public PlayerCoreData playerCoreData = new();
    public PlayerResourceData resourceData = new();
    public PlayerTruckData truckData = new();
    public PlayerTruckPartData truckPartData = new();
    public PlayerLevelData levelData = new();
    public PlayerConditionData conditionData = new();
    public PlayerStatsData? statsData;
    public PlayerMissionData missionData = new();
    public PlayerTutorialData tutorialData = new();
    public PlayerGarageActionsData garageActionsData = new();

    public readonly PlayerResourceOperations Resources;
    public readonly PlayerTruckOperations Trucks;
    public readonly PlayerLevelOperations Levels;
    public readonly PlayerTruckPartOperations TruckParts;
    public readonly PlayerMissionOperations Missions;
    public readonly PlayerServerOperations ServerOperations;
    public readonly PlayerGeneralOperations GeneralOperations;
    public readonly PlayerTutorialOperations TutorialOperations;
    public readonly PlayerGarageActionsOperations GarageActionsOperations;

    public Player()
    {
        Resources = new PlayerResourceOperations(this);
        Trucks = new PlayerTruckOperations(this);
        TruckParts = new PlayerTruckPartOperations(this);
        Levels = new PlayerLevelOperations(this);
        Missions = new PlayerMissionOperations(this);
        ServerOperations = new PlayerServerOperations(this);
        GeneralOperations = new PlayerGeneralOperations(this);
        TutorialOperations = new PlayerTutorialOperations(this);
        GarageActionsOperations = new PlayerGarageActionsOperations(this);
    }

    /// <summary>Gives each garage action its entry, and sets what happens after the tutorial's steps. Called after every load.</summary>
    public void UpdateLists()
    {
        GarageActionsOperations.UpdateGarageActionsLists();
        TutorialOperations.UpdateTutorialLists();
    }
}
