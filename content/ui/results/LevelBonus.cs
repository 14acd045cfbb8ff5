using System.Globalization;

namespace Streethaul.Content;

/// <summary>Tells what money a new level has brought: the list below it only names what can be used.</summary>
sealed class LevelBonus : SceneComponent
{
    protected override void TurnedOn()
    {
        var cash = Game.Instance.gameCache.GetCache<LevelCollectCache>(ePlayerDataCache.CollectLevelCache)!.gainedCash;
        Get<Label>()!.Text = cash > 0 ? $"Bonus +{cash.ToString(CultureInfo.InvariantCulture)}" : "";
    }
}
