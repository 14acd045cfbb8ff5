using Streethaul.Ui;

namespace Streethaul.Content;

/// <summary>
/// Hides the name of a crossing street if it is also the name of the truck's street.
/// Otherwise it would look as if the truck's own street lay to the side.
/// </summary>
sealed class HidesOwnStreetName : SceneComponent
{
    protected override void LateFrame()
    {
        var name = Object.GetInChildren<Label>().First().Text;
        // Without a drive the truck has no street, so the sign is shown.
        var isOwnStreet = Game.Instance is { Player: { } player } && name == player.playerCacheData.newStreetName;
        Get<CanvasGroup>()!.Alpha = isOwnStreet ? 0 : 1;
    }
}
