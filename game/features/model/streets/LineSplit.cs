using System.Numerics;

namespace Streethaul.Features;

/// <summary>A point at which a line is cut.</summary>
public sealed class LineSplit(Vector3 intersectionPoint, int segmentIndex, float sqrMangitudeToSegmentStart)
{
    public readonly Vector3 intersectionPoint = intersectionPoint;
    public readonly int segmentIndex = segmentIndex;
    public readonly float sqrMangitudeToSegmentStart = sqrMangitudeToSegmentStart;
}

/// <summary>Which end of a line is connected to a junction. <c>Bad</c> if none is.</summary>
public enum RoadJunctionConnection
{
    Start,
    End,
    Bad,
}
