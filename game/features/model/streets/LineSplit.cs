using System.Numerics;

namespace Streethaul.Features;

/// <summary>A point at which a line is cut.</summary>
public sealed class LineSplit(Vector3 intersectionPoint, int segmentIndex, float sqrMangitudeToSegmentStart)
{
    public readonly Vector3 intersectionPoint = intersectionPoint;
    public readonly int segmentIndex = segmentIndex;
    public readonly float sqrMangitudeToSegmentStart = sqrMangitudeToSegmentStart;
}

/// <summary>The end of a line that is connected to a junction.</summary>
public enum RoadJunctionConnection
{
    Start,
    End,
    Bad,
}
