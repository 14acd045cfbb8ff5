namespace Streethaul.Tiles;

/// <summary>One map tile by zoom, column and row, with the text key under which <see cref="TileData"/> stores it.</summary>
public struct GameTileID(int z, int x, int y) : IEquatable<GameTileID>
{
    public int z = z, x = x, y = y;

    /// <summary>"column/row". Read it through <see cref="GetIdentifier"/>, because it is null in a default id.</summary>
    public string? identifier = Key(x, y);

    public readonly int Z => z;
    public readonly int X => x;
    public readonly int Y => y;

    public string GetIdentifier() => string.IsNullOrEmpty(identifier) ? identifier = Key(x, y) : identifier;

    public readonly GameTileID North => new(z, x, y - 1);
    public readonly GameTileID East => new(z, x + 1, y);
    public readonly GameTileID South => new(z, x, y + 1);
    public readonly GameTileID West => new(z, x - 1, y);
    public readonly GameTileID NorthEast => new(z, x + 1, y - 1);
    public readonly GameTileID SouthEast => new(z, x + 1, y + 1);
    public readonly GameTileID NorthWest => new(z, x - 1, y - 1);
    public readonly GameTileID SouthWest => new(z, x - 1, y + 1);

    public readonly bool Equals(GameTileID other) => z == other.z && x == other.x && y == other.y;
    public override readonly bool Equals(object? obj) => obj is GameTileID other && Equals(other);
    public override readonly int GetHashCode() => HashCode.Combine(z, x, y);
    public override readonly string ToString() => Key(x, y);

    static string Key(int x, int y) => $"{x}/{y}";
}
