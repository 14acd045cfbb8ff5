using System.Numerics;

namespace Streethaul.Geometry.Skeleton;

/// <summary>Moves the outline of a polygon inwards by moving all sides at the same speed and following the corners.</summary>
static class WavefrontInset
{
    [ThreadStatic] static State? reused;

    /// <summary>Returns null if the calculation doesn't end, or if corners move to infinity.</summary>
    public static Inset? Calculate(FlatPolygon polygon, float amount)
    {
        var state = reused ??= new State();
        state.Begin(polygon, amount);
        return Move(state) ? Collect(polygon, state) : null;
    }

    /// <summary>
    /// Handles all events. Their number is limited, because long parallel sides can cause the same events again and again.
    /// </summary>
    static bool Move(State state)
    {
        var count = state.points.Count;
        for (var i = 0; i < count; i++)
        {
            EventPrediction.EdgeEvent(0, i, state);
            if (state.isReflex(i))
                EventPrediction.SplitEventReflex(0, i, state);
        }
        for (var left = 4 * count + 200; state.Dequeue(out var e); left--)
        {
            if (left == 0)
                return false;
            EventHandling.Handle(e, state);
        }
        return true;
    }

    static Inset? Collect(FlatPolygon polygon, State state)
    {
        FinishMovingCorners(state);
        var links = state.links;
        var numbers = new int[links.vertices.Count];
        var count = 0;
        for (var i = 0; i < numbers.Length; i++)
        {
            var position = links.vertices[i].vertex;
            if (!float.IsFinite(position.X) || !float.IsFinite(position.Y))
                return null;
            if (links.FindVertex(i) == i)
                numbers[i] = count++;
        }

        var points = new Vector2[count];
        var distances = new float[count];
        var skeleton = new int[count][];
        for (var i = 0; i < numbers.Length; i++)
        {
            if (links.FindVertex(i) != i)
                continue;
            points[numbers[i]] = links.vertices[i].vertex;
            distances[numbers[i]] = links.vertices[i].distance;
            skeleton[numbers[i]] = links.LinksOf(i, numbers);
        }
        return new Inset(points, distances, CollectEdges(polygon, state, numbers), polygon.edgeStart.Length, skeleton);
    }

    /// <summary>Adds a vertex on the inner ring for every corner that hasn't stopped.</summary>
    static void FinishMovingCorners(State state)
    {
        for (var i = 0; i < state.points.Count; i++)
        {
            if (state.points[i].isMerged)
                continue;
            var from = state.links.FindVertex(state.points[i].vertex);
            if (state.links.vertices[from].distance > state.amount - state.error)
                continue;
            var end = state.links.AddVertex(state.GetVertex(i, state.amount), state.amount);
            state.links.Link(from, end);
            state.points[i].vertex = end;
        }
    }

    static (int, int)[] CollectEdges(FlatPolygon polygon, State state, int[] numbers)
    {
        var edges = new List<(int, int)>(2 * polygon.edgeStart.Length);
        for (var i = 0; i < polygon.edgeStart.Length; i++)
            edges.Add((Number(polygon.edgeStart[i]), Number(polygon.edgeEnd[i])));
        for (var i = 0; i < state.points.Count; i++)
            if (!state.points[i].isMerged)
                edges.Add((Number(state.points[i].vertex), Number(state.points[state.points[i].nextPoint].vertex)));
        return [.. edges];

        int Number(int vertex) => numbers[state.links.FindVertex(vertex)];
    }
}
