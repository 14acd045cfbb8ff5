using System.Numerics;

namespace Streethaul.Features;

/// <summary>Changes the end of a line's spline so that it runs straight into its junction.</summary>
static class SplineAlignment
{
    const int KnotSize = 3;

    /// <param name="direction">The direction from the junction into the line.</param>
    /// <param name="point">The new end of the spline.</param>
    public static void Align(List<Vector3> spline, Vector3 direction, Vector3 point, RoadJunctionConnection connection)
    {
        var isEnd = connection == RoadJunctionConnection.End;
        var anchor = isEnd ? spline.Count - KnotSize : 0;
        var (inner, outer) = isEnd ? (anchor + 2, anchor + 1) : (anchor + 1, anchor + 2);
        var (farAnchor, farHandle) = isEnd ? (spline.Count - 6, spline.Count - 5) : (3, 5);
        var innerLength = Vector3.Distance(spline[anchor], spline[inner]);
        var outerLength = Vector3.Distance(spline[anchor], spline[outer]);

        // The curve at the junction would fold back on itself. So the old end point is removed, or the handles are shortened if the spline
        // has only one curve.
        if (innerLength * 1.2 > Vector3.Dot(direction, spline[farHandle] - point))
        {
            if (spline.Count > 2 * KnotSize)
            {
                spline.RemoveRange(anchor, KnotSize);
                if (isEnd)
                {
                    anchor -= KnotSize;
                    inner -= KnotSize;
                    outer -= KnotSize;
                }
            }
            else
            {
                spline[farHandle] = (spline[farAnchor] + spline[farHandle]) * 0.5f;
                innerLength *= 0.5f;
            }
        }
        spline[anchor] = point;
        spline[inner] = point + direction * innerLength;
        spline[outer] = point - direction * outerLength;
    }
}
