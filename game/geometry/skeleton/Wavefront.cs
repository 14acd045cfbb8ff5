using System.Numerics;

namespace Streethaul.Geometry.Skeleton;

/// <summary>A corner of the outline that moves inwards.</summary>
struct Point
{
    public int nextPoint, prevPoint;

    /// <summary>The piece of the wavefront that starts here.</summary>
    public int edge;

    /// <summary>Where the corner set off.</summary>
    public int vertex;

    /// <summary>The way it moves while the wavefront moves by 1.</summary>
    public Vector2 bisector;

    /// <summary>It has stopped and left the wavefront.</summary>
    public bool isMerged;
}

/// <summary>A piece of a moving side of the polygon. A side that is hit by a corner falls into pieces, which stay chained.</summary>
struct Edge(int start, Vector2 direction)
{
    /// <summary>-1 once the piece has shrunk to nothing.</summary>
    public int start = start;
    public int splitNext = -1, splitPrev = -1;
    public Vector2 direction = direction;
}

readonly record struct Vertex(Vector2 vertex, float distance);

enum EventType
{
    Vertex = 0,
    Edge = 1,
    Split = 2,
}

/// <summary>
/// Something that will happen when the wavefront has moved by a distance: two corners meet (the edge is the corner that
/// follows), or a corner hits the start or the inside of another side.
/// </summary>
readonly record struct Event(EventType type, float distance, int point, int edge);
