namespace Streethaul.Geometry;

/// <summary>
/// Marks the trapezoids that lie inside the figure. The search begins outside, and each crossed outline changes between outside and inside.
/// </summary>
sealed class TrapezoidInterior
{
    readonly GrowingArray<bool> visited = new();
    readonly GrowingArray<int> leftOf = new(), rightOf = new();
    readonly GrowingArray<(int trapezoid, bool inside)> open = new();

    public void Mark(GrowingArray<Trapezoid> trapezoids, int edgeCount, bool[]? innerEdges)
    {
        visited.Fill(trapezoids.Count, false);
        leftOf.Fill(edgeCount, -1);
        rightOf.Fill(edgeCount, -1);
        var outermost = -1;
        for (var i = 0; i < trapezoids.Count; i++)
        {
            ref readonly var trapezoid = ref trapezoids[i];
            if (trapezoid.leftEdge != -1)
                rightOf[trapezoid.leftEdge] = i;
            else if (outermost == -1)
                outermost = i;
            if (trapezoid.rightEdge != -1)
                leftOf[trapezoid.rightEdge] = i;
        }
        searchInterior(trapezoids, outermost, innerEdges);
    }

    void searchInterior(GrowingArray<Trapezoid> trapezoids, int start, bool[]? innerEdges)
    {
        open.Clear();
        open.Add((start, false));
        while (open.Count > 0)
        {
            var (index, inside) = open.RemoveLast();
            if (index == -1 || visited[index])
                continue;
            visited[index] = true;
            ref var trapezoid = ref trapezoids[index];
            trapezoid.interior = inside;

            // The entry that is added last is searched first, with everything that follows from it.
            if (trapezoid.rightEdge != -1)
                open.Add((rightOf[trapezoid.rightEdge], Across(trapezoid.rightEdge, inside, innerEdges)));
            if (trapezoid.leftEdge != -1)
                open.Add((leftOf[trapezoid.leftEdge], Across(trapezoid.leftEdge, inside, innerEdges)));
            open.Add((trapezoid.below.right, inside));
            open.Add((trapezoid.below.left, inside));
            open.Add((trapezoid.above.right, inside));
            open.Add((trapezoid.above.left, inside));
        }
    }

    static bool Across(int edge, bool inside, bool[]? innerEdges) => innerEdges is not null && innerEdges[edge] ? inside : !inside;
}
