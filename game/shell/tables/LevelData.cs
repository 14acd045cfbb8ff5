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

    public static bool Compare(LevelDefinition? a, LevelDefinition? b) => a == b || a?.Level == b?.Level;
}
