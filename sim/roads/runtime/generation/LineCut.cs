namespace Streethaul.Sim.Roads.Runtime;

public static partial class RoadSceneUtils
{
    /// <summary>What remains of a line that is shorter than the cut, in metres.</summary>
    const float LeastRest = 0.1f;

    /// <summary>
    /// Finds the position at this distance from the start of a line, or from its end. `cutCount` is the number of whole segments before
    /// this position.
    /// </summary>
    public static void CutLine(List<Vector3> points, bool inverseDirection, float distance,
        out Vector3 cornerPosition, out Quaternion cornerRotation, out int cutCount)
    {
        var last = points.Count - 1;
        var step = inverseDirection ? -1 : 1;
        var index = inverseDirection ? last : 0;
        var rest = distance;
        for (cutCount = 0; cutCount < last; cutCount++, index += step)
        {
            var segment = points[index + step] - points[index];
            var length = segment.Length();
            if (rest <= length)
            {
                cornerPosition = points[index] + segment.Normalized() * rest;
                cornerRotation = GetNodeRotation(points, index, inverseDirection);
                return;
            }
            rest -= length;
        }
        cornerPosition = points[index] + (points[index - step] - points[index]).Normalized() * LeastRest;
        cornerRotation = GetNodeRotation(points, index, inverseDirection);
    }

    /// <summary>The rotation that looks back along the line, or forwards if inverse.</summary>
    public static Quaternion GetNodeRotation(List<Vector3> points, int index, bool inverse)
    {
        if (points.Count < 2)
            return Quaternion.Identity;
        var forward = index + 1 < points.Count ? points[index] - points[index + 1] : points[index - 1] - points[index];
        return MathUtilMethods.LookRotationSafe(inverse ? -forward : forward);
    }

    /// <summary>For the first or the last node of a line, which looks out of the line, or into it if inverse.</summary>
    public static Quaternion GetNodeRotation(List<Vector3> points, bool lastNode, bool inverse) =>
        GetNodeRotation(points, lastNode ? points.Count - 1 : 0, inverse ^ lastNode);
}
