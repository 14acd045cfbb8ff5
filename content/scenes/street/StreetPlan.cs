namespace Streethaul.Content;

/// <summary>Sides of a block: north is +z.</summary>
[Flags]
enum Sides { None = 0, North = 1, East = 2, South = 4, West = 8, All = 15 }

/// <summary>Ground between streets, from kerb to kerb.</summary>
/// <param name="Streets">Sides along which a street runs.</param>
/// <param name="Houses">Sides closed by a row of houses; the others are lawn.</param>
readonly record struct Block(Vector2 Min, Vector2 Max, Sides Streets, Sides Houses);

/// <summary>Where the streets run: three to the north, three to the east, and one that leads on out of town.</summary>
static class StreetPlan
{
    public const float HalfRoad = 7, Pavement = 4.5f, KerbHeight = 0.14f, KerbRadius = 5;

    /// <summary>Middle lines, chosen so that whole houses fit between them.</summary>
    public static readonly float[] NorthSouth = [-103, 0, 103], EastWest = [-113, 22, 221];

    /// <summary>Metres from a junction's middle.</summary>
    public const float CrossingMiddle = 13.55f;
    public const float RoadClosedAt = 236, OutskirtsEnd = 340, OutskirtsDepth = 32;

    public static readonly Block[] Blocks = [.. Inner(), .. Outer()];

    static IEnumerable<Block> Inner()
    {
        for (var column = 0; column < 2; column++)
        {
            yield return Between(column, 0, Sides.All & ~Sides.North);
            yield return Between(column, 1, Sides.All & ~Sides.South);
        }
    }

    static Block Between(int column, int row, Sides houses) => new(
        new(NorthSouth[column] + HalfRoad, EastWest[row] + HalfRoad),
        new(NorthSouth[column + 1] - HalfRoad, EastWest[row + 1] - HalfRoad), Sides.All, houses);

    /// <summary>Closes the view all round.</summary>
    static Block[] Outer()
    {
        var west = NorthSouth[0] - HalfRoad;
        var east = NorthSouth[2] + HalfRoad;
        var south = EastWest[0] - HalfRoad;
        var north = EastWest[2] + HalfRoad;
        return
        [
            new(new(west - OutskirtsDepth, south - OutskirtsDepth), new(west, OutskirtsEnd), Sides.East, Sides.East),
            new(new(east, south - OutskirtsDepth), new(east + OutskirtsDepth, OutskirtsEnd), Sides.West, Sides.West),
            new(new(west, south - OutskirtsDepth), new(east, south), Sides.North, Sides.North),
            new(new(west, north), new(-HalfRoad, OutskirtsEnd), Sides.South | Sides.East, Sides.South | Sides.East),
            new(new(HalfRoad, north), new(east, OutskirtsEnd), Sides.South | Sides.West, Sides.South | Sides.West),
        ];
    }
}
