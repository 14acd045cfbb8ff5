using System.Globalization;

namespace Streethaul.Content;

/// <summary>Shows the money that a new level has brought. The list below it only contains what was unlocked.</summary>
sealed class LevelBonus : SceneComponent
{
    protected override void TurnedOn()
    {
        var levels = Game.Instance.Player.Levels;
        var cash = (levels.XP_GetLevelDefinition(levels.Player_GetLevel())?.Rewards ?? [])
            .Where(static reward => reward.type == eReward.Cash)
            .Sum(static reward => reward.value);
        Get<Label>()!.Text = cash > 0 ? $"Bonus +{cash.ToString(CultureInfo.InvariantCulture)}" : "";
    }
}
