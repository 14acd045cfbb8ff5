/*
 * Calculates at which inset distance the corners of the shrinking outline will collide, and queues
 * an event for each collision up to state.amount. EventHandling calls this again for the corners
 * it creates and their neighbours. Queued events aren't withdrawn when the outline changes, so the
 * handler has to recognise outdated ones.
 */
using System.Numerics;

namespace Streethaul.Geometry.Skeleton;

/// <summary>Predicts when a corner of the moving outline reaches the next corner or another side.</summary>
static class EventPrediction
{
    /// <summary>Predicts when the side that starts at the point has shrunk to nothing.</summary>
    public static void EdgeEvent(float distance, int point, State state)
    {
        if (state.points[point].isMerged)
            return;
        var next = state.points[point].nextPoint;
        var a = state.points[point].bisector;
        var b = state.points[next].bisector;
        var divisor = GeneralGeometry.cross(a, b);
        // Corners with nearly parallel bisectors don't meet, and the division below would fail.
        if (MathF.Abs(divisor) < state.error)
            return;
        var offset = state.GetVertex(next, distance) - state.GetVertex(point, distance);
        // Solves for the distance at which both corners coincide. Corners at (0, 0) and (4, 0)
        // with bisectors (1, 1) and (-1, 1) give 4 / 2, so they meet 2 later.
        var meeting = GeneralGeometry.cross(offset, a) / divisor + distance;
        if (distance - state.error <= meeting && meeting <= state.amount)
            state.Enqueue(new Event(EventType.Edge, meeting, point, next));
    }

    public static void SplitEventReflex(float distance, int index, State state)
    {
        var count = state.points.Count;
        for (var other = 0; other < count; other++)
            SplitEvent(distance, index, other, state);
    }

    /// <summary>Predicts when the reflex corner, which points into the area, reaches the side that starts at the other point.</summary>
    static void SplitEvent(float distance, int reflex, int start, State state)
    {
        ref readonly var r = ref state.points[reflex];
        ref readonly var s = ref state.points[start];
        // Skips the reflex corner's own two sides and, with the check below, the next side beyond
        // each of them.
        if (r.isMerged || reflex == start || s.isMerged || r.nextPoint == start || s.nextPoint == reflex)
            return;
        var end = s.nextPoint;
        if (state.points[end].nextPoint == reflex)
            return;

        var side = state.edges[s.edge].direction;
        var approach = GeneralGeometry.cross(r.bisector, side);
        if (approach > 0)
            return;
        var offset = state.GetVertex(reflex, distance) - state.GetVertex(start, distance);
        // The side itself advances by 1 per unit of distance, hence the -1. As approach is at most
        // 0 here, the divisor is at most -1. A cross product of -6 with approach -1 gives a hit 3
        // later.
        var hit = GeneralGeometry.cross(side, offset) / (approach - 1) + distance;
        if (distance - state.error > hit || hit > state.amount)
            return;

        // The side changes its length as it moves, so the corner is compared with its extent at
        // the moment of the hit.
        var sideStart = state.GetVertex(start, hit);
        var along = Vector2.Dot(side, state.GetVertex(reflex, hit) - sideStart);
        var length = Vector2.Dot(side, state.GetVertex(end, hit) - sideStart);
        if (along < -state.error || along > length + state.error || length < state.error)
            return;
        // DivideAtCorner finds the other corner as the start of the given edge, so a hit there
        // passes s.edge. A hit at the far end names the side that begins there.
        if (along <= state.error)
            state.Enqueue(new Event(EventType.Vertex, hit, reflex, s.edge));
        else
            state.Enqueue(new Event(EventType.Split, hit, reflex, along >= length - state.error ? state.points[end].edge : s.edge));
    }
}
