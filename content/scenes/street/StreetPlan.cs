namespace Streethaul.Content;

/// <summary>Sides of a block: north is +z.</summary>
[Flags]
enum Sides { None = 0, North = 1, East = 2, South = 4, West = 8, All = 15 }

/// <summary>The ground between streets, from kerb to kerb.</summary>
/// <param name="Streets">Sides along which a street runs.</param>
/// <param name="Houses">Sides closed by a row of houses; the others are lawn.</param>
readonly record struct Block(Vector2 Min, Vector2 Max, Sides Streets, Sides Houses);

/// <summary>The course of the streets: three run north, three run east, and one leads out of town.</summary>
static class StreetPlan
{
    public const float HalfRoadWidth = 7, PavementWidth = 4.5f, KerbHeight = 0.14f, KerbRadius = 5;

    /// <summary>X of the streets that run north. Whole houses fit between them.</summary>
    public static readonly float[] StreetsNorthX = [-103, 0, 103];

    /// <summary>Z of the streets that run east. Whole houses fit between them.</summary>
    public static readonly float[] StreetsEastZ = [-113, 22, 221];

    /// <summary>Metres from the middle of a junction to the middle of a crosswalk.</summary>
    public const float CrosswalkDistance = 13.55f;
    public const float RoadClosedAt = 236, OutskirtsEnd = 340, OutskirtsDepth = 32;

    public static readonly Block[] Blocks = [.. Inner(), .. Outer()];

    static IEnumerable<Block> Inner()
    {
        for (var column = 0; column < 2; column++)
        {
            yield return InnerBlock(column, 0, Sides.All & ~Sides.North);
            yield return InnerBlock(column, 1, Sides.All & ~Sides.South);
        }
    }

    static Block InnerBlock(int column, int row, Sides houses) => new(
        new(StreetsNorthX[column] + HalfRoadWidth, StreetsEastZ[row] + HalfRoadWidth),
        new(StreetsNorthX[column + 1] - HalfRoadWidth, StreetsEastZ[row + 1] - HalfRoadWidth), Sides.All, houses);

    /// <summary>Blocks round the town, whose houses hide the horizon.</summary>
    static Block[] Outer()
    {
        var west = StreetsNorthX[0] - HalfRoadWidth;
        var east = StreetsNorthX[2] + HalfRoadWidth;
        var south = StreetsEastZ[0] - HalfRoadWidth;
        var north = StreetsEastZ[2] + HalfRoadWidth;
        return
        [
            new(new(west - OutskirtsDepth, south - OutskirtsDepth), new(west, OutskirtsEnd), Sides.East, Sides.East),
            new(new(east, south - OutskirtsDepth), new(east + OutskirtsDepth, OutskirtsEnd), Sides.West, Sides.West),
            new(new(west, south - OutskirtsDepth), new(east, south), Sides.North, Sides.North),
            new(new(west, north), new(-HalfRoadWidth, OutskirtsEnd), Sides.South | Sides.East, Sides.South | Sides.East),
            new(new(HalfRoadWidth, north), new(east, OutskirtsEnd), Sides.South | Sides.West, Sides.South | Sides.West),
        ];
    }
}
