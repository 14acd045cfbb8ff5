using System.Numerics;
using static Streethaul.Geometry.Skeleton.EventPrediction;

namespace Streethaul.Geometry.Skeleton;

/// <summary>
/// Changes the moving outline when an event occurs. Events that are outdated, because the outline has changed, are ignored.
/// </summary>
static class EventHandling
{
    public static void Handle(in Event e, State state)
    {
        if (state.points[e.point].isMerged)
            return;
        if (e.type == EventType.Edge)
            Collapse(e.point, e.edge, e.distance, state);
        else if (e.type == EventType.Vertex)
            DivideAtCorner(e.point, e.edge, e.distance, state);
        else
            SplitSide(e.point, e.edge, e.distance, state);
    }

    /// <summary>The side between corners a and b has shrunk to nothing, so the two become one corner.</summary>
    static void Collapse(int a, int b, float distance, State state)
    {
        if (state.points[a].nextPoint != b || state.points[b].isMerged)
            return;
        var before = state.points[a].prevPoint;
        var after = state.points[b].nextPoint;
        var vertex = state.CreateVertex(a, b, distance);
        state.addToSkeleton(a, vertex);
        state.addToSkeleton(b, vertex);
        state.finish(state.points[a].edge);
        if (before == after)
        {
            CloseTriangle(b, after, vertex, distance, state);
            return;
        }
        var corner = state.CreatePoint(before, after, vertex);
        state.edges[state.points[b].edge].start = corner;
        EdgeEvent(distance, before, state);
        EdgeEvent(distance, corner, state);
    }

    static void CloseTriangle(int b, int last, int vertex, float distance, State state)
    {
        state.finish(state.points[b].edge);
        state.finish(state.points[last].edge);
        var position = state.GetVertex(last, distance);
        var lastVertex = state.points[last].vertex;
        if (state.IsFresh(lastVertex, distance)
            && Vector2.DistanceSquared(state.links.vertices[state.links.FindVertex(vertex)].vertex, position) < state.error)
            state.links.MergeVertices(vertex, lastVertex);
        state.addToSkeleton(last, vertex);
    }

    /// <summary>
    /// The corner reaches another corner, at which a side starts. The outline is divided there: each of the two new corners lies between a
    /// side of the first corner and a side of the other one.
    /// </summary>
    static void DivideAtCorner(int reflex, int edge, float distance, State state)
    {
        var other = state.edges[edge].start;
        if (other == -1)
            return;
        var vertex = state.CreateVertex(reflex, other, distance);
        state.addToSkeleton(reflex, vertex);
        state.addToSkeleton(other, vertex);
        Continue(other, reflex, vertex, distance, state);
        Continue(reflex, other, vertex, distance, state);
    }

    /// <summary>Creates a corner between the side that ended at one corner and the side that started at the other.</summary>
    static void Continue(int ending, int starting, int vertex, float distance, State state)
    {
        var before = state.points[ending].prevPoint;
        var corner = state.CreatePoint(before, state.points[starting].nextPoint, vertex);
        state.edges[state.points[starting].edge].start = corner;
        if (state.isReflex(corner))
            SplitEventReflex(distance, corner, state);
        EdgeEvent(distance, corner, state);
        EdgeEvent(distance, before, state);
    }

    /// <summary>The corner reaches the inside of a side, which divides the outline into two rings.</summary>
    static void SplitSide(int reflex, int edge, float distance, State state)
    {
        var position = state.GetVertex(reflex, distance);
        var start = FindPiece(edge, position, distance, state);
        if (start == -1)
            return;
        var before = state.points[reflex].prevPoint;
        var after = state.points[reflex].nextPoint;
        var end = state.points[start].nextPoint;
        if (start == reflex || start == after || end == reflex || state.points[end].nextPoint == reflex)
            return;

        var vertex = state.links.AddVertex(position, distance);
        state.addToSkeleton(reflex, vertex);
        var first = state.CreatePoint(start, after, vertex);
        var second = state.CreatePoint(before, end, vertex);
        state.points[second].edge = state.CreateEdgeSplit(state.points[start].edge, second);
        state.edges[state.points[reflex].edge].start = first;
        EdgeEvent(distance, first, state);
        EdgeEvent(distance, start, state);
        EdgeEvent(distance, second, state);
        EdgeEvent(distance, before, state);
    }

    /// <summary>
    /// A side may have been divided since the event was predicted. Returns the corner at which the piece that is hit starts, or -1 if there
    /// is none.
    /// </summary>
    static int FindPiece(int edge, Vector2 position, float distance, State state)
    {
        var direction = state.edges[edge].direction;
        var along = Vector2.Dot(position, direction) - state.error;
        for (; edge != -1; edge = state.edges[edge].splitNext)
        {
            var start = state.edges[edge].start;
            if (start != -1 && Vector2.Dot(state.GetVertex(state.points[start].nextPoint, distance), direction) >= along)
                return start;
        }
        return -1;
    }
}
