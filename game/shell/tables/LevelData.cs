namespace Streethaul.Shell;

public sealed class LevelReward
{
    public eReward type;

    /// <summary>An amount, or the number of the garage action, paint or location that is unlocked.</summary>
    public int value;

    public override string ToString() => type switch
    {
        eReward.GarageOperationUnlock => $"{type}: {(eGarageAction)value}",
        eReward.Paint => $"{type}: {(eTruckPaint)value}",
        eReward.Location => $"{type}: {(eLocation)value}",
        _ => $"{type}: {value}",
    };
}

public sealed class LevelDefinition
{
    public int Level;

    /// <summary>From the level below to this one, not in all.</summary>
    public int RequiredXP;
    public LevelReward[] Rewards = [];

    public override string ToString() => $"Level: {Level} XP: {RequiredXP}";
}

public sealed class LevelData
{
    public List<LevelDefinition> Items = [];

    public static List<LevelDefinition> LevelLookup => DefinitionLookups.Current.Levels;

    public static LevelDefinition? Level_GetDefinition(int level) => LevelLookup.Find(l => l.Level == level);

    /// <summary>The level that unlocks a paint or a city; none for what no level brings.</summary>
    public static int? Level_ThatBrings(eReward kind, int value) =>
        LevelLookup.Find(level => Array.Exists(level.Rewards, reward => reward.type == kind && reward.value == value))?.Level;

    public static bool Compare(LevelDefinition? a, LevelDefinition? b) => a == b || a?.Level == b?.Level;
}
