namespace Streethaul.Shell;

public sealed class LevelReward
{
    public eReward type;

    /// <summary>An amount, or the enum value of the garage action, paint or location that is unlocked.</summary>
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

    /// <summary>XP needed to rise from the level below to this one.</summary>
    public int RequiredXP;
    public LevelReward[] Rewards = [];

    public override string ToString() => $"Level: {Level} XP: {RequiredXP}";
}

public sealed class LevelData
{
    public List<LevelDefinition> Items = [];

    public static List<LevelDefinition> LevelLookup => DefinitionLookups.Current.Levels;

    public static LevelDefinition? Level_GetDefinition(int level) => LevelLookup.Find(l => l.Level == level);

    /// <summary>Returns the level that unlocks a paint, a city or a garage action, or null if no level does.</summary>
    public static int? Level_ThatUnlocks(eReward kind, int value) =>
        LevelLookup.Find(level => Array.Exists(level.Rewards, reward => reward.type == kind && reward.value == value))?.Level;

    public static bool Compare(LevelDefinition? a, LevelDefinition? b) => a == b || a?.Level == b?.Level;
}
