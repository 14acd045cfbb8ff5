namespace Streethaul.Content;

/// <summary>
/// The next level is named by all points since the start, while the bar counts from the last level: says how many are left.
/// </summary>
sealed class PointsToGo : SceneComponent
{
    protected override void TurnedOn()
    {
        var levels = Game.Instance.Player.Levels;
        var left = levels.Player_ToNextLevelTotalXP() - levels.Player_GetXP();
        Get<Label>()!.Text = left > 0 ? $"{left} more to go" : "";
    }
}
