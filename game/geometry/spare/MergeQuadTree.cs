using System.Numerics;

namespace Streethaul.Geometry;

/// <summary>Merges points that lie close together into one.</summary>
public static class MergeQuadTree
{
    /// <summary>
    /// Returns the merged points, and for each input point the index of its merged point. <paramref name="error"/> must be positive.
    /// </summary>
    public static (Vector2[] points, int[] indices) merge(Vector2[] vertices, float error)
    {
        if (vertices.Length == 0)
            return ([], []);
        var (low, high) = (vertices[0], vertices[0]);
        foreach (var v in vertices)
            (low, high) = (Vector2.Min(low, v), Vector2.Max(high, v));
        var root = new MergeQuadTreeData(low.X, high.X, low.Y, high.Y);
        for (var i = 0; i < vertices.Length; i++)
            if (!root.mergeIn(vertices[i], i, MathF.Max(error, float.Epsilon)))
                root.addPoint(vertices[i], i);
        return root.collect(vertices.Length);
    }

    /// <summary>A rectangle that either contains one merged point or is divided into two halves.</summary>
    public sealed class MergeQuadTreeData(float left, float right, float bottom, float top)
    {
        readonly bool splitVertical = right - left > top - bottom;
        List<int> indices = [];
        Vector2 point;
        MergeQuadTreeData? sub1, sub2;

        bool isFinal => sub1 is null;
        bool containsPoint => indices.Count > 0;
        float Low => splitVertical ? left : bottom;
        float High => splitVertical ? right : top;

        /// <summary>The border between the halves. If there is no number between the two limits, it is the upper one.</summary>
        float Middle => (Low + High) / 2 > Low ? (Low + High) / 2 : High;

        float Along(Vector2 p) => splitVertical ? p.X : p.Y;

        /// <summary>
        /// HACK: the tolerance is compared with a squared distance between points, but with a plain distance to the border between the
        /// halves.
        /// </summary>
        public bool mergeIn(Vector2 point, int index, float error)
        {
            if (!isFinal)
                return (Along(point) - error < Middle && sub1!.mergeIn(point, index, error))
                    || (Along(point) + error >= Middle && sub2!.mergeIn(point, index, error));
            if (!containsPoint || error <= Vector2.DistanceSquared(point, this.point))
                return false;
            indices.Add(index);
            return true;
        }

        public void addPoint(Vector2 point, int index) => Add(point, [index]);

        void Add(Vector2 newPoint, List<int> newIndices)
        {
            if (isFinal && !containsPoint)
            {
                point = newPoint;
                indices = newIndices;
                return;
            }
            if (isFinal)
            {
                sub1 = Part(Low, Middle < High ? Middle : Low);
                sub2 = Part(Middle, High);
                Half(point).Add(point, indices);
            }
            Half(newPoint).Add(newPoint, newIndices);
        }

        MergeQuadTreeData Part(float low, float high) => splitVertical ? new(low, high, bottom, top) : new(left, right, low, high);

        MergeQuadTreeData Half(Vector2 p) => Along(p) < Middle ? sub1! : sub2!;

        public (Vector2[] points, int[] indices) collect(int length)
        {
            var points = new List<Vector2>();
            var newIndices = new int[length];
            collect(points, newIndices);
            return ([.. points], newIndices);
        }

        void collect(List<Vector2> points, int[] newIndices)
        {
            sub1?.collect(points, newIndices);
            sub2?.collect(points, newIndices);
            if (!isFinal || !containsPoint)
                return;
            foreach (var index in indices)
                newIndices[index] = points.Count;
            points.Add(point);
        }

        public string print() => !isFinal ? $"({sub1!.print()},{sub2!.print()})" : containsPoint ? $"{point}" : "-";
    }
}
