using System.Numerics;

namespace Streethaul.Geometry.Skeleton;

/// <summary>A corner of the outline that moves inwards.</summary>
struct Point
{
    public int nextPoint, prevPoint;

    /// <summary>The side that starts at this corner.</summary>
    public int edge;

    /// <summary>The vertex at which the corner started to move.</summary>
    public int vertex;

    /// <summary>How far and in which direction the corner moves while the sides move by 1.</summary>
    public Vector2 bisector;

    /// <summary>True if the corner has stopped and is no longer part of the outline.</summary>
    public bool isMerged;
}

/// <summary>
/// A moving side of the polygon, or a piece of one. When a corner hits a side, it is divided into pieces, which form a linked list.
/// </summary>
struct Edge(int start, Vector2 direction)
{
    /// <summary>The corner at which the piece starts, or -1 if it has shrunk to nothing.</summary>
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
/// Something that happens when the outline has moved by a distance. For the type <c>Edge</c> two neighbouring corners meet, and <c>edge</c>
/// is the second of them. For the other types a corner reaches the start (<c>Vertex</c>) or the inside (<c>Split</c>) of another side.
/// </summary>
readonly record struct Event(EventType type, float distance, int point, int edge);
