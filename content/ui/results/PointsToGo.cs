namespace Streethaul.Content;

/// <summary>
/// Shows how many experience points are missing to the next level. The line above it only shows how many the next level needs in all.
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
