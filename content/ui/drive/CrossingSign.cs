using Streethaul.Ui;

namespace Streethaul.Content;

/// <summary>
/// Hides a name at the edge of the view while it is that of the truck's own street: it would read as if that street lay to the side.
/// </summary>
sealed class CrossingSign : SceneComponent
{
    protected override void LateFrame()
    {
        var isOwnStreet = Object.GetInChildren<Label>().First().Text == Game.Instance.Player.playerCacheData.newStreetName;
        Get<CanvasGroup>()!.Alpha = isOwnStreet ? 0 : 1;
    }
}
