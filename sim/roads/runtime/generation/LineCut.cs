namespace Streethaul.Sim.Roads.Runtime;

public static partial class RoadSceneUtils
{
    /// <summary>How far inside its far end a line is cut that is shorter than the cut.</summary>
    const float LeastRest = 0.1f;

    /// <summary>
    /// Finds the place at a distance from the start of a line, or from its end. The count tells how many whole segments lie before it.
    /// </summary>
    public static void CutLine(List<Vector3> points, bool inverseDirection, float distance,
        out Vector3 cornerPosition, out Quaternion cornerRotation, out int cutCount)
    {
        int last = points.Count - 1;
        int step = inverseDirection ? -1 : 1;
        int index = inverseDirection ? last : 0;
        float rest = distance;
        for (cutCount = 0; cutCount < last; cutCount++, index += step)
        {
            Vector3 way = points[index + step] - points[index];
            float length = way.Length();
            if (rest <= length)
            {
                cornerPosition = points[index] + way.Normalized() * rest;
                cornerRotation = GetNodeRotation(points, index, inverseDirection);
                return;
            }
            rest -= length;
        }
        cornerPosition = points[index] + (points[index - step] - points[index]).Normalized() * LeastRest;
        cornerRotation = GetNodeRotation(points, index, inverseDirection);
    }

    /// <summary>Looks back along the line, or forwards if inverse.</summary>
    public static Quaternion GetNodeRotation(List<Vector3> points, int index, bool inverse)
    {
        if (points.Count < 2)
            return Quaternion.Identity;
        Vector3 forward = index + 1 < points.Count ? points[index] - points[index + 1] : points[index - 1] - points[index];
        return MathUtilMethods.LookRotationSafe(inverse ? -forward : forward);
    }

    /// <summary>For the first or the last node of a line: looks out of it, or into it if inverse.</summary>
    public static Quaternion GetNodeRotation(List<Vector3> points, bool lastNode, bool inverse) =>
        GetNodeRotation(points, lastNode ? points.Count - 1 : 0, inverse ^ lastNode);
}
