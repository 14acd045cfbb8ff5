using System.Globalization;

namespace Streethaul.Content;

/// <summary>Shows the money that a new level has brought. The list below it only contains what was unlocked.</summary>
sealed class LevelBonus : SceneComponent
{
    protected override void TurnedOn()
    {
        var cash = Game.Instance.gameCache.GetCache<LevelCollectCache>(ePlayerDataCache.CollectLevelCache)!.gainedCash;
        Get<Label>()!.Text = cash > 0 ? $"Bonus +{cash.ToString(CultureInfo.InvariantCulture)}" : "";
    }
}
