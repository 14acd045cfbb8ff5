namespace Streethaul.Content.Samples;

/// <summary>A town as it is saved.</summary>
/// <param name="HasQuarter">Whether the ready-made quarter is part of the town.</param>
sealed record TownRecord(IReadOnlyList<TownRecord.Tile> Tiles, bool HasQuarter)
{
    /// <param name="Kind">The name of its kind.</param>
    /// <param name="X">The westernmost cell that it covers.</param>
    /// <param name="Y">The southernmost cell that it covers.</param>
    /// <param name="Turns">Quarter turns to the right, from 0 to 3.</param>
    public sealed record Tile(string Kind, int X, int Y, int Turns);
}
