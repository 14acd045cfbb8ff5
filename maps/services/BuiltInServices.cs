namespace Streethaul.Maps;

/// <summary>
/// Stands in for the map-tile and the directions service of the cities that come with the game. It answers the same
/// addresses in the same form as real ones do, but without a network. Any thread may ask.
/// </summary>
public sealed class BuiltInServices
{
    readonly TileService tiles;
    readonly DirectionsService directions;

    /// <param name="folder">Holds a folder for each city; by default the one beside the program.</param>
    public BuiltInServices(string? folder = null)
    {
        folder ??= Path.Combine(AppContext.BaseDirectory, "cities");
        tiles = new(folder);
        directions = new(folder);
    }

    public ServiceAnswer Answer(Uri address) =>
        tiles.Answer(address.AbsolutePath) ??
        directions.Answer(address.AbsolutePath, address.Query) ??
        ServiceAnswer.Error(404, $"There is nothing at {address.AbsolutePath}");
}
