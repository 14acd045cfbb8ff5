namespace Streethaul.Maps;

/// <summary>The three places between which a player's career moves.</summary>
public static class StartPlaces
{
    /// <summary>The main place of every city that comes with the game, then the further ones.</summary>
    public static readonly IReadOnlyList<Place> BuiltIn =
        [.. City.All.SelectMany(c => c.Places.Select((place, i) => (place, i))).OrderBy(p => p.i).Select(p => p.place)];

    /// <summary>For a map service that knows the whole world.</summary>
    public static readonly IReadOnlyList<Place> Worldwide =
        [new("Copenhagen", 55.676098, 12.568337), new("Aarhus", 56.162939, 10.203921), new("Kalisz", 51.761089, 18.091110)];
}
