using System.Runtime.InteropServices;

namespace Streethaul.Sim;

/// <summary>A cell of the grid behind the spatial hash maps.</summary>
public readonly record struct HashCell(int X, int Y, int Z);

/// <summary>
/// Computes grid cells and hash keys of positions. All spatial hash maps (cars, pedestrians, nodes, paths) must take their keys from here.
/// A "cell radius" is the length of a cell's edge, in metres. Cells have a height too, but neighbours are searched only at the same height.
/// </summary>
public static class HashMapHelper
{
    public const float DEFAULT_CELL_RADIUS = 10;

    /// <summary>Directions to the neighbour cells: first the four sides, then the four corners.</summary>
    static readonly Vector3[] neighbours =
    [
        new(1, 0, 0), new(-1, 0, 0), new(0, 0, 1), new(0, 0, -1),
        new(-1, 0, 1), new(1, 0, 1), new(-1, 0, -1), new(1, 0, -1),
    ];

    public static HashCell GetHashPosition(Vector3 position, float cellRadius = DEFAULT_CELL_RADIUS) =>
        new(
            ToCell(MathF.Floor(position.X / cellRadius)),
            ToCell(MathF.Floor(position.Y / cellRadius)),
            ToCell(MathF.Floor(position.Z / cellRadius)));

    public static int GetHashMapPosition(Vector3 position, float cellRadius = DEFAULT_CELL_RADIUS) =>
        GetHashMapPositionWithCell(GetHashPosition(position, cellRadius));

    public static int GetHashMapPositionWithCell(HashCell cell) => unchecked((int)(
        (uint)cell.X * 0x4C7F6DD1 + (uint)cell.Y * 0x4822A3E9 + (uint)cell.Z * 0xAAC3C25D + 0xD21D0945));

    public static HashCell GetHashRoundPosition(Vector3 position, float cellRadius = DEFAULT_CELL_RADIUS) =>
        new(
            ToCell(MathF.Round(position.X / cellRadius)),
            ToCell(MathF.Round(position.Y / cellRadius)),
            ToCell(MathF.Round(position.Z / cellRadius)));

    /// <summary>Despite its name, it doesn't round: callers need the same key as from <see cref="GetHashMapPosition"/>.</summary>
    public static int GetHashMapRoundPosition(Vector3 position, float cellRadius = DEFAULT_CELL_RADIUS) =>
        GetHashMapPosition(position, cellRadius);

    /// <summary>The centre of the cell's floor.</summary>
    public static Vector3 GetCellPosition(Vector3 position, float cellRadius = DEFAULT_CELL_RADIUS)
    {
        var cell = GetHashPosition(position, cellRadius);
        return new Vector3(cell.X * cellRadius + cellRadius * 0.5f, cell.Y * cellRadius, cell.Z * cellRadius + cellRadius * 0.5f);
    }

    /// <summary>The keys of the cells at this position and <paramref name="offset"/> metres beside it, on its four sides.</summary>
    public static HashKeys GetHashMapPosition5Cells(Vector3 position, float cellRadius, float offset) =>
        KeysAround(position, cellRadius, offset, 4);

    /// <summary>The keys of the cells at this position and <paramref name="offset"/> metres beside it, on all eight sides.</summary>
    public static HashKeys GetHashMapPosition9Cells(Vector3 position, float cellRadius, float offset) =>
        KeysAround(position, cellRadius, offset, 8);

    public static HashKeys GetHashMapPosition9Cells(Vector3 position, float cellRadius = DEFAULT_CELL_RADIUS) =>
        GetHashMapPosition9Cells(position, cellRadius, cellRadius);

    /// <summary>Appends the keys to a list. The position's own key is appended even if the list has it already.</summary>
    public static void GetHashMapPosition5Cells(List<int> keys, Vector3 position, float cellRadius, float offset) =>
        AppendKeysAround(keys, position, cellRadius, offset, 4);
    public static void GetHashMapPosition9Cells(List<int> keys, Vector3 position, float cellRadius, float offset) =>
        AppendKeysAround(keys, position, cellRadius, offset, 8);

    public static void TryToAddKey(List<int> keys, int key)
    {
        if (!CollectionsMarshal.AsSpan(keys).Contains(key))
            keys.Add(key);
    }

    static HashKeys KeysAround(Vector3 position, float cellRadius, float offset, int count)
    {
        var keys = new HashKeys();
        keys.TryToAddKey(GetHashMapPosition(position, cellRadius));
        foreach (var direction in neighbours.AsSpan(0, count))
            keys.TryToAddKey(GetHashMapPosition(position + direction * offset, cellRadius));
        return keys;
    }

    static void AppendKeysAround(List<int> keys, Vector3 position, float cellRadius, float offset, int count)
    {
        keys.Add(GetHashMapPosition(position, cellRadius));
        foreach (var direction in neighbours.AsSpan(0, count))
            TryToAddKey(keys, GetHashMapPosition(position + direction * offset, cellRadius));
    }

    /// <summary>A plain cast turns positive infinity into int.MaxValue, but the keys are defined with int.MinValue.</summary>
    internal static int ToCell(float value) => float.IsPositiveInfinity(value) ? int.MinValue : (int)value;
}
