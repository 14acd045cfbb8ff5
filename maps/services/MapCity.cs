namespace Streethaul.Maps;

/// <summary>A place at which the player's garage can be. Latitude and longitude are in degrees.</summary>
public sealed record Place(string Name, double Latitude, double Longitude);

/// <summary>
/// A city that is part of the game: a rectangle of map tiles of zoom 14, and the places in it at which the player's garage can be. The
/// first one is the main place.
/// </summary>
public sealed record MapCity(string Name, int FirstColumn, int FirstRow, int LastColumn, int LastRow, params Place[] Places)
{
    public static readonly MapCity Astana = new("astana", 11436, 5464, 11451, 5479,
        new("Astana", 51.172455, 71.422119), new("Astana South-East", 51.144894, 71.466064));

    public static readonly MapCity Montevideo = new("montevideo", 5628, 9884, 5643, 9891,
        new Place("Montevideo", -34.876918, -56.173096));

    public static readonly IReadOnlyList<MapCity> All = [Astana, Montevideo];

    public bool Holds(int column, int row) => column >= FirstColumn && column <= LastColumn && row >= FirstRow && row <= LastRow;

    /// <summary>True if the tile or one of its eight neighbours belongs to the city.</summary>
    public bool IsNear(int column, int row) =>
        column >= FirstColumn - 1 && column <= LastColumn + 1 && row >= FirstRow - 1 && row <= LastRow + 1;
}
