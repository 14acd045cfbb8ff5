using Streethaul.Ui;

namespace Streethaul.Content;

/// <summary>
/// Hides a name at the edge of the view while it is that of the truck's own street: it would read as if that street lay to the side.
/// </summary>
sealed class CrossingSign : SceneComponent
{
    protected override void LateFrame()
    {
        var name = Object.GetInChildren<Label>().First().Text;
        // The sign can also be shown without a drive, and then no street is the truck's own.
        var isOwnStreet = Game.Instance is { Player: { } player } && name == player.playerCacheData.newStreetName;
        Get<CanvasGroup>()!.Alpha = isOwnStreet ? 0 : 1;
    }
}
