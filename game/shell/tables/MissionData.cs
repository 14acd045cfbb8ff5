namespace Streethaul.Shell;

public sealed class MissionReward
{
    public eReward type;
    public int value;

    public override string ToString() => $"{type}: {value}";
}

/// <summary>A kind of delivery job. A <see cref="Mission"/> is a single job of that kind.</summary>
public sealed class MissionDefinition
{
    public string nameIdentifier = "";
    public int id;
    public int playerLevelRequirement;
    public eMissionDifficulty difficulty;
    public eCargoType cargoType;

    /// <summary>Share of the cash reward that a hard collision can cost.</summary>
    public float cargoCollisionPenaltyPercentage;
    public float minDistance_KM, maxDistance_KM;
    public int secondsToComplete;
    public bool isRepeatable;

    /// <summary>The locations in which the job is offered; empty for all.</summary>
    public eLocation[] locations = [];
    public MissionReward[] Rewards = [];

    public override string ToString() => $"ID: {id} Name: {nameIdentifier}";
}

public sealed class MissionData
{
    public List<MissionDefinition> Items = [];

    public static Dictionary<int, MissionDefinition> LookupByID => DefinitionLookups.Current.Missions;
    public static List<MissionDefinition>[] LookupByDifficulty => DefinitionLookups.Current.MissionsByDifficulty;
    public static Dictionary<int, List<MissionDefinition>> LookupByLevel => DefinitionLookups.Current.MissionsByLevel;

    public static MissionDefinition? Mission_GetDefinition(int id) => LookupByID.GetValueOrDefault(id);

    public static bool Compare(MissionDefinition? a, MissionDefinition? b) => a == b || a?.id == b?.id;
}
