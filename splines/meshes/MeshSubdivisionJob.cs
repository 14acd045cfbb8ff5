using System.Numerics;

namespace Streethaul.Splines;

/// <summary>
/// Subdivides a mesh by repeatedly halving its longest edges. At seams of the texture there are two vertices at the same position. Both
/// sides are divided at the same points, so that no gap appears.
/// </summary>
sealed class MeshSubdivisionJob(Mesh source, bool onlyZ)
{
    const int mostVertices = 262144;
    const float weldScale = 100000;

    readonly GrowingMesh mesh = new(source);
    int[] triangles = source.Triangles;

    /// <summary>The number of indexes in each sub-mesh. It is updated in every pass.</summary>
    readonly int[] subMeshMap = source.SubMeshes.Length > 0 ? [.. source.SubMeshes] : [source.Triangles.Length];

    /// <summary>An edge between two vertices. The lower index is always first, so that both directions are equal.</summary>
    readonly record struct Edge
    {
        public readonly int A, B;
        public Edge(int a, int b) => (A, B) = a < b ? (a, b) : (b, a);
    }

    /// <summary>The length of the longest edge before the last pass.</summary>
    public float LongestEdge { get; private set; }

    /// <summary>How many passes were made, if the next one would have made too many vertices. Otherwise -1.</summary>
    public int MostDivisions { get; private set; } = -1;

    public Mesh ToMesh() => mesh.ToMesh(triangles, subMeshMap.Length > 1 ? subMeshMap : []);

    public void Execute(int passes)
    {
        for (var pass = 0; pass < passes; pass++)
        {
            LongestEdge = 0;
            for (var i = 0; i < triangles.Length; i++)
                LongestEdge = Math.Max(LongestEdge, EdgeLength(triangles[i], triangles[Next(i)]));
            var welded = Weld();
            var split = ChooseEdges(welded);
            if (mesh.Count + CountReal(split, welded) > mostVertices)
            {
                MostDivisions = pass;
                return;
            }
            triangles = Split(split, welded);
        }
    }

    /// <summary>The index of the next corner in the same triangle.</summary>
    static int Next(int i) => i % 3 == 2 ? i - 2 : i + 1;

    float EdgeLength(int a, int b)
    {
        var edge = mesh.Positions[b] - mesh.Positions[a];
        return onlyZ ? MathF.Abs(edge.Z) : edge.Length();
    }

    /// <summary>Returns a number for each vertex. Vertices at the same position have the same number.</summary>
    int[] Weld()
    {
        var numbers = new Dictionary<(int, int, int), int>();
        var welded = new int[mesh.Count];
        for (var i = 0; i < welded.Length; i++)
        {
            var scaled = mesh.Positions[i] * weldScale;
            var cell = ((int)MathF.Round(scaled.X), (int)MathF.Round(scaled.Y), (int)MathF.Round(scaled.Z));
            if (!numbers.TryGetValue(cell, out welded[i]))
                numbers[cell] = welded[i] = numbers.Count;
        }
        return welded;
    }

    /// <summary>Chooses the longest edge of each triangle, if it has at least half the length of the longest edge in the mesh.</summary>
    HashSet<Edge> ChooseEdges(int[] welded)
    {
        var chosen = new HashSet<Edge>();
        for (var t = 0; t < triangles.Length; t += 3)
        {
            var a = triangles[t];
            var b = triangles[t + 1];
            var c = triangles[t + 2];
            var ab = EdgeLength(a, b);
            var bc = EdgeLength(b, c);
            var ca = EdgeLength(c, a);
            if (Math.Max(ab, Math.Max(bc, ca)) < LongestEdge * 0.5f)
                continue;
            var (from, to) = ca > ab && ca > bc ? (c, a) : bc > ab ? (b, c) : (a, b);
            chosen.Add(new Edge(welded[from], welded[to]));
        }
        return chosen;
    }

    int CountReal(HashSet<Edge> split, int[] welded)
    {
        var real = new HashSet<Edge>();
        for (var i = 0; i < triangles.Length; i++)
            if (split.Contains(new Edge(welded[triangles[i]], welded[triangles[Next(i)]])))
                real.Add(new Edge(triangles[i], triangles[Next(i)]));
        return real.Count;
    }

    int[] Split(HashSet<Edge> split, int[] welded)
    {
        var result = new List<int>(triangles.Length * 2);
        var midpoints = new Dictionary<Edge, int>();
        for (int part = 0, t = 0; part < subMeshMap.Length; part++)
        {
            var end = t + subMeshMap[part];
            var before = result.Count;
            for (; t < end; t += 3)
                SplitTriangle(triangles[t], triangles[t + 1], triangles[t + 2]);
            subMeshMap[part] = result.Count - before;
        }
        return [.. result];

        int? Middle(int a, int b)
        {
            if (!split.Contains(new Edge(welded[a], welded[b])))
                return null;
            if (!midpoints.TryGetValue(new Edge(a, b), out var middle))
                midpoints[new Edge(a, b)] = middle = mesh.AddMidpoint(a, b);
            return middle;
        }

        void SplitTriangle(int a, int b, int c)
        {
            switch (Middle(a, b), Middle(b, c), Middle(c, a))
            {
                case (null, null, null):
                    result.AddRange([a, b, c]);
                    break;
                case ({ } ab, null, null):
                    result.AddRange([a, ab, c, ab, b, c]);
                    break;
                case (null, { } bc, null):
                    result.AddRange([b, bc, a, bc, c, a]);
                    break;
                case (null, null, { } ca):
                    result.AddRange([c, ca, b, ca, a, b]);
                    break;
                case ({ } ab, { } bc, null):
                    result.AddRange([a, ab, c, ab, bc, c, ab, b, bc]);
                    break;
                case ({ } ab, null, { } ca):
                    result.AddRange([c, ca, b, ca, ab, b, ca, a, ab]);
                    break;
                case (null, { } bc, { } ca):
                    result.AddRange([b, bc, a, bc, ca, a, bc, c, ca]);
                    break;
                case ({ } ab, { } bc, { } ca):
                    result.AddRange([a, ab, ca, ab, b, bc, ca, bc, c, ab, bc, ca]);
                    break;
            }
        }
    }
}
