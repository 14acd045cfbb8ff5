namespace Streethaul.Shell;

/// <summary>Pays the rewards of a job, and notes them for the result screen.</summary>
sealed class MissionPayment(Player player)
{
    public void Pay(Mission mission)
    {
        var cache = Game.Instance.gameCache.GetCache<MissionCollectCache>(ePlayerDataCache.CollectMissionCache)!;
        cache.Clear();
        foreach (var reward in mission.Data?.Rewards ?? [])
            Pay(reward.type, reward.value - player.Missions.Mission_GetRewardPenalty(mission, reward.type), cache);
    }

    void Pay(eReward kind, int value, MissionCollectCache cache)
    {
        switch (kind)
        {
            case eReward.Cash:
                cache.gainedCash += value;
                break;
            case eReward.XP:
                cache.gainedXP += value;
                break;
            case eReward.GarageOperationUnlock:
                cache.newGarageActionUnlocked.Add((eGarageAction)value);
                break;
            case eReward.Paint:
                cache.newPaintUnlocked.Add((eTruckPaint)value);
                break;
            default:
                return;
        }
        var levelBefore = player.levelData.Level;
        player.GeneralOperations.Player_AddReward(kind, value);
        if (player.levelData.Level > levelBefore)
        {
            cache.gainedLevel = true;
            cache.newLevel = player.levelData.Level;
        }
    }
}
