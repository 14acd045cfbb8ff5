namespace Streethaul.Shell;

public enum eResource
{
    Coins,
    Korvites,
    Count,
}

public enum ePlayerCondition
{
    Fit,
    Average,
    Tired,
}

public sealed class PlayerCoreData
{
    /// <summary>Whether the player has got the first truck, paint, location and jobs.</summary>
    public bool isInitialized;
    public bool careerStarted, qualityMessageSeen, testingIntroSeen;

    /// <summary>Time of the last save, as text.</summary>
    public string? lastSuspensionTime;
    public int qualityLevel;
}

public sealed class PlayerResourceData
{
    /// <summary>One amount per <see cref="eResource"/>.</summary>
    public List<int> resources = [0, 0];

    public int this[int resource]
    {
        get => resources[resource];
        set => resources[resource] = value;
    }
}

public sealed class PlayerTruckData
{
    public int currentTruckIndex;
    public List<Vaduv> ownedTrucks = [];
    public List<eTruckPaint> unlockedTruckPaints = [];
}

public sealed class PlayerTruckPartData
{
    /// <summary>Trucks refer to their parts by the index in this list.</summary>
    public List<TruckPart> ownedTruckParts = [];
}

public sealed class PlayerLevelData
{
    public int Level = 1;

    /// <summary>Sum of all XP since the start of the career.</summary>
    public int XPAmount;

    /// <summary>The level before the company rose to a new one, until the player has seen the screen of the new one. Then 0.</summary>
    public int LevelBeforeRise;
}

public sealed class PlayerConditionData
{
    public float fatigue;
    public ePlayerCondition currentCondition;
}

public sealed class PlayerStatsData;

public sealed class PlayerTutorialData
{
    public eTutorialStep currentTutorialStep;
}

public sealed class GarageOperation
{
    public bool unlockedState;
}

public sealed class PlayerGarageActionsData
{
    /// <summary>One entry per <see cref="eGarageAction"/>.</summary>
    public List<GarageOperation> garageOperations = [];
}
