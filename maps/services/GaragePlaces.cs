namespace Streethaul.Maps;

/// <summary>The three places at which the player's garage can be. They depend on the map service.</summary>
public static class GaragePlaces
{
    /// <summary>The places in the cities that are part of the game. The main places of all cities come first.</summary>
    public static readonly IReadOnlyList<Place> BuiltIn =
        [.. MapCity.All.SelectMany(c => c.Places.Select((place, i) => (place, i))).OrderBy(p => p.i).Select(p => p.place)];

    /// <summary>The places for a map service that covers the whole world.</summary>
    public static readonly IReadOnlyList<Place> Worldwide =
        [new("Copenhagen", 55.676098, 12.568337), new("Aarhus", 56.162939, 10.203921), new("Kalisz", 51.761089, 18.091110)];
}
