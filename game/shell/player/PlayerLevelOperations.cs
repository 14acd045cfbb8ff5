namespace Streethaul.Shell;

/// <summary>Calculates the company's level from the XP, and pays the rewards of a new level.</summary>
public sealed class PlayerLevelOperations(Player player)
{
    public int Player_GetLevel() => player.levelData.Level;
    public int Player_GetXP() => player.levelData.XPAmount;
    public int Player_GetMaxLevel() => LevelData.LevelLookup is [.., var last] ? last.Level : 1;

    public LevelDefinition? XP_GetLevelDefinition(int level) => LevelData.Level_GetDefinition(level);

    /// <summary>
    /// XP needed from the start of the career up to a level. A level that doesn't exist needs no
    /// further XP, so this also works for the level after the last one.
    /// </summary>
    public int XP_GetLevelRequiredXPSum(int level)
    {
        var sum = 0;
        foreach (var definition in LevelData.LevelLookup)
            if (definition.Level >= 1 && definition.Level <= level)
                sum += definition.RequiredXP;
        return sum;
    }

    public int Player_GetCurrentLevelXPAmount() => XP_GetLevelRequiredXPSum(Player_GetLevel());
    public int Player_ToNextLevelTotalXP() => XP_GetLevelRequiredXPSum(Player_GetLevel() + 1);
    public int Player_GetTotalXPToNextLevel() => Player_ToNextLevelTotalXP() - Player_GetCurrentLevelXPAmount();

    public int XP_GetLevelFromXP(int xp)
    {
        var levels = Math.Max(LevelData.LevelLookup.Count, 1);
        for (var level = 1; level < levels; level++)
            if (XP_GetLevelRequiredXPSum(level) <= xp && xp < XP_GetLevelRequiredXPSum(level + 1))
                return level;
        return xp < 1 ? 1 : levels;
    }

    /// <summary>XP beyond the greatest number are lost, like money.</summary>
    public bool Player_AddXP(int amount) => Set_XP((int)Math.Min((long)player.levelData.XPAmount + amount, int.MaxValue));

    /// <summary>Returns true if the level has risen. The level never falls.</summary>
    public bool Set_XP(int value)
    {
        player.levelData.XPAmount = Math.Max(value, 0);
        var oldLevel = player.levelData.Level;
        var newLevel = XP_GetLevelFromXP(value);
        if (newLevel <= oldLevel)
            return false;
        Player_LevelUp(newLevel, oldLevel);
        return true;
    }

    /// <summary>Pays the rewards of the new level. If several levels were gained at once, those in between aren't paid.</summary>
    public void Player_LevelUp(int newLevel, int oldLevel)
    {
        player.levelData.Level = newLevel;
        if (player.levelData.LevelBeforeRise == 0)
            player.levelData.LevelBeforeRise = oldLevel;
        foreach (var reward in XP_GetLevelDefinition(newLevel)?.Rewards ?? [])
            Pay(reward);
        FillCollectCache();
    }

    void Pay(LevelReward reward)
    {
        if (reward.type is not (eReward.Cash or eReward.GarageOperationUnlock or eReward.Paint or eReward.Location))
            return;
        player.GeneralOperations.Player_AddReward(reward.type, reward.value);
        if (reward.type != eReward.Cash)
            Game.Instance.gameCache.GetCache<NewUnlockedCache>(ePlayerDataCache.NewUnlockedCache)!.Add(reward.type, reward.value);
    }

    /// <summary>
    /// Unlocks whatever the company's levels bring. A company that has reached one of them in another version of the game may lack
    /// something. Money isn't paid again.
    /// </summary>
    internal void UnlockWhatLevelsBring()
    {
        foreach (var level in LevelData.LevelLookup.FindAll(level => level.Level <= player.levelData.Level))
            foreach (var reward in level.Rewards)
                if (reward.type is eReward.GarageOperationUnlock or eReward.Paint or eReward.Location)
                    player.GeneralOperations.Player_AddReward(reward.type, reward.value);
    }

    /// <summary>
    /// Notes what the new level has brought, until its screen has shown it. The company remembers only that this screen is due, so it is
    /// noted again if the game was closed in between.
    /// </summary>
    internal void FillCollectCache()
    {
        var cache = Game.Instance.gameCache.GetCache<LevelCollectCache>(ePlayerDataCache.CollectLevelCache)!;
        cache.Clear();
        cache.oldLevel = player.levelData.LevelBeforeRise;
        cache.newLevel = player.levelData.Level;
        cache.gainedLevel = true;
        foreach (var reward in XP_GetLevelDefinition(cache.newLevel)?.Rewards ?? [])
            Note(reward, cache);
    }

    static void Note(LevelReward reward, LevelCollectCache cache)
    {
        switch (reward.type)
        {
            case eReward.Cash:
                cache.gainedCash += reward.value;
                break;
            case eReward.GarageOperationUnlock:
                cache.newGarageActionUnlocked.Add((eGarageAction)reward.value);
                break;
            case eReward.Paint:
                cache.newPaintUnlocked.Add((eTruckPaint)reward.value);
                break;
            case eReward.Location:
                cache.newLocationUnlocked.Add((eLocation)reward.value);
                break;
        }
    }
}
