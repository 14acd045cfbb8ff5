namespace Streethaul.Geometry.Skeleton;

/// <summary>
/// The vertices of the skeleton, and the links from each to the vertices to which its corners moved. Vertices can be merged; a union-find
/// structure tells which belong together. The links of a vertex form a linked list, so that the lists of merged vertices can be joined
/// quickly.
/// </summary>
sealed class VertexLinks
{
    public readonly GrowingArray<Vertex> vertices = new();
    readonly GrowingArray<int> parents = new(), firstLink = new(), lastLink = new();
    readonly GrowingArray<(int target, int next)> links = new();

    public void Clear()
    {
        vertices.Clear();
        parents.Clear();
        firstLink.Clear();
        lastLink.Clear();
        links.Clear();
    }

    public int AddVertex(System.Numerics.Vector2 position, float distance)
    {
        firstLink.Add(-1);
        lastLink.Add(-1);
        parents.Add(parents.Count);
        return vertices.Add(new Vertex(position, distance));
    }

    public int FindVertex(int index)
    {
        var root = index;
        while (parents[root] != root)
            root = parents[root];
        while (index != root)
        {
            var newIndex = parents[index];
            parents[index] = root;
            index = newIndex;
        }
        return root;
    }

    /// <summary>Merges the second vertex into the first, and returns the first.</summary>
    public int MergeVertices(int a, int b)
    {
        a = FindVertex(a);
        b = FindVertex(b);
        if (a == b)
            return a;
        parents[b] = a;
        if (firstLink[b] == -1)
            return a;
        if (firstLink[a] == -1)
            firstLink[a] = firstLink[b];
        else
            links[lastLink[a]].next = firstLink[b];
        lastLink[a] = lastLink[b];
        return a;
    }

    public void Link(int from, int to)
    {
        var link = links.Add((to, -1));
        if (firstLink[from] == -1)
            firstLink[from] = link;
        else
            links[lastLink[from]].next = link;
        lastLink[from] = link;
    }

    /// <summary>Returns the new numbers of the linked vertices, without repetitions, in the order in which the links were added.</summary>
    public int[] LinksOf(int vertex, ReadOnlySpan<int> newNumbers)
    {
        if (firstLink[vertex] == -1)
            return [];
        var targets = new List<int>(2);
        for (var link = firstLink[vertex]; link != -1; link = links[link].next)
        {
            var target = newNumbers[FindVertex(links[link].target)];
            if (!targets.Contains(target))
                targets.Add(target);
        }
        return [.. targets];
    }
}
