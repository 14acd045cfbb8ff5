using System.Numerics;
using System.Text.Json.Serialization;

namespace Streethaul.Splines;

/// <summary>
/// The line of one road: the coordinates of its points in metres, x to the east and z to the north. Both lists have the same length.
/// </summary>
public sealed class PackedRoad
{
    const float RelativeTolerance = 1e-6f;

    [JsonInclude]
    public List<float> roadX = [], roadZ = [];

    [JsonIgnore]
    public List<Vector3> Points => [.. roadX.Zip(roadZ, static (x, z) => new Vector3(x, 0, z))];

    [JsonIgnore]
    public float Length => Points.Zip(Points.Skip(1), Vector3.Distance).Sum();

    /// <summary>True if both roads have the same points, in the same or in reverse order.</summary>
    public bool IsSameAs(PackedRoad other) =>
        roadX.Count == other.roadX.Count && (RunsAlong(other, fromEnd: false) || RunsAlong(other, fromEnd: true));

    bool RunsAlong(PackedRoad other, bool fromEnd)
    {
        for (var i = 0; i < roadX.Count; i++)
        {
            var j = fromEnd ? roadX.Count - 1 - i : i;
            if (!AreSame(roadX[i], other.roadX[j]) || !AreSame(roadZ[i], other.roadZ[j]))
                return false;
        }
        return true;
    }

    static bool AreSame(float a, float b) =>
        MathF.Abs(a - b) < MathF.Max(RelativeTolerance * MathF.Max(MathF.Abs(a), MathF.Abs(b)), 8 * float.Epsilon);
}
