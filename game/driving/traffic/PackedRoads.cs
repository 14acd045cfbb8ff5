/*
 * Loads road centre lines from a JSON file, checking once that each x has its z, so that a road
 * can then be turned into points or compared with another in either direction.
 */
using System.Numerics;
using System.Text.Json;

namespace Streethaul.Driving;

/// <summary>Centre lines of roads as they stand in a file.</summary>
public sealed class AllRoads
{
    /// <summary>
    /// The road data are public fields, which the serializer skips by default.
    /// </summary>
    static readonly JsonSerializerOptions plain = new() { IncludeFields = true };

    public List<PackedRoad> allRoads = [];

    /// <summary>None when the file is damaged.</summary>
    public static AllRoads? Read(string file)
    {
        try
        {
            var read = JsonSerializer.Deserialize<AllRoads>(File.ReadAllText(file), plain);
            // One road that is null or has a null list or lists of unequal length rejects the
            // whole file; an empty list of roads is accepted.
            return read?.allRoads?.TrueForAll(static road => road is { roadX: { } x, roadZ: { } z } && x.Length == z.Length) == true
                ? read
                : null;
        }
        catch (Exception e) when (e is JsonException or IOException)
        {
            return null;
        }
    }
}

/// <summary>Metres; both lists are equally long.</summary>
public sealed class PackedRoad
{
    const float RelativeTolerance = 1e-6f;

    public float[] roadX = [], roadZ = [];

    public List<Vector3> Points => [.. roadX.Zip(roadZ, static (x, z) => new Vector3(x, 0, z))];

    /// <summary>Also when one of them is stored from its other end.</summary>
    public bool IsSameAs(PackedRoad other) =>
        roadX.Length == other.roadX.Length && (RunsAlong(other, fromEnd: false) || RunsAlong(other, fromEnd: true));

    bool RunsAlong(PackedRoad other, bool fromEnd)
    {
        for (var i = 0; i < roadX.Length; i++)
        {
            var j = fromEnd ? roadX.Length - 1 - i : i;
            if (!AreSame(roadX[i], other.roadX[j]) || !AreSame(roadZ[i], other.roadZ[j]))
                return false;
        }
        return true;
    }

    /// <summary>
    /// The tolerance grows with the values: around 1000 m, it is about 0.001 m. The tiny floor lets
    /// 0 equal 0, because the strict comparison would fail against a tolerance of 0.
    /// </summary>
    static bool AreSame(float a, float b) =>
        MathF.Abs(a - b) < MathF.Max(RelativeTolerance * MathF.Max(MathF.Abs(a), MathF.Abs(b)), 8 * float.Epsilon);
}
