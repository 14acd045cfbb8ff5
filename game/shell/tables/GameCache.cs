/*
 * Keeps one object for each kind of gain, created together with the GameCache and reused for as
 * long as it lives. Callers fetch the object with GetCache, fill or read it, and empty it with
 * Clear, since nothing here does that by itself.
 */
namespace Streethaul.Shell;

public enum ePlayerDataCache
{
    CollectMissionCache,
    CollectLevelCache,
    NewUnlockedCache,
}

/// <summary>What the player has received for an action, such as money or a new paint. It is kept until a screen has shown it.</summary>
public abstract class Cache
{
    public abstract void Clear();
}

public sealed class GameCache
{
    public readonly Dictionary<ePlayerDataCache, Cache> playerActionsCache = new()
    {
        [ePlayerDataCache.CollectMissionCache] = new MissionCollectCache(),
        [ePlayerDataCache.CollectLevelCache] = new LevelCollectCache(),
        [ePlayerDataCache.NewUnlockedCache] = new NewUnlockedCache(),
    };

    /// <summary>
    /// Returns null for a kind without an entry, and also if T isn't the class stored under the
    /// kind, for example LevelCollectCache with CollectMissionCache.
    /// </summary>
    public T? GetCache<T>(ePlayerDataCache kind) where T : Cache => playerActionsCache.GetValueOrDefault(kind) as T;
}

/// <summary>Rewards of a mission or a level.</summary>
public abstract class CollectCache : Cache
{
    public int gainedXP, gainedCash;
    public bool gainedLevel;
    public int newLevel;
    public readonly List<eGarageAction> newGarageActionUnlocked = [];
    public readonly List<eTruckPaint> newPaintUnlocked = [];

    public override void Clear()
    {
        gainedXP = 0;
        gainedCash = 0;
        gainedLevel = false;
        newLevel = 0;
        // The lists are emptied in place, so code that still holds one loses its entries and must
        // copy them before.
        newGarageActionUnlocked.Clear();
        newPaintUnlocked.Clear();
    }
}

public sealed class MissionCollectCache : CollectCache;

public sealed class LevelCollectCache : CollectCache
{
    public int oldLevel;
    public readonly List<eLocation> newLocationUnlocked = [];

    /// <summary>Resets all values except <see cref="oldLevel"/>.</summary>
    public override void Clear()
    {
        base.Clear();
        newLocationUnlocked.Clear();
    }
}

public sealed class NewUnlocked(eReward newUnlocked, int unlockedValue)
{
    public eReward newUnlocked = newUnlocked;
    public int UnlockedValue = unlockedValue;

    /// <summary>
    /// Count is no real reward and -1 is no value of the reward enums, so this default can't be
    /// mistaken for an unlock.
    /// </summary>
    public NewUnlocked() : this(eReward.Count, -1) { }
}

public sealed class NewUnlockedCache : Cache
{
    /// <summary>
    /// Unlocks come out in the order in which they were added, and duplicates are kept.
    /// </summary>
    public readonly Queue<NewUnlocked> unlocked = new();

    public void Add(eReward reward, int value) => unlocked.Enqueue(new NewUnlocked(reward, value));

    public override void Clear() => unlocked.Clear();
}
