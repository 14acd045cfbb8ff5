namespace Streethaul.Maps;

/// <summary>
/// Replaces the web services for map tiles and directions in the cities that are part of the game, so that no network is needed. It answers
/// the same addresses in the same format as the real services. It may be called from any thread.
/// </summary>
public sealed class BuiltInServices
{
    readonly TileService tiles;
    readonly DirectionsService directions;

    /// <param name="folder">
    /// A folder that contains one folder for each city. By default it is the folder "cities" beside the program.
    /// </param>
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
