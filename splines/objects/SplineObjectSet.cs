namespace Streethaul.Splines;

/// <summary>All objects on a spline, including children of others, in the order in which they are processed.</summary>
sealed class SplineObjectSet
{
    readonly HashSet<SplineObject> known = [];
    public readonly List<SplineObject> All = [], Roots = [];

    public bool Contains(SplineObject so) => known.Contains(so);

    public bool Add(SplineObject so, Transform splineTransform, int index)
    {
        if (!known.Add(so))
            return false;
        if (so.Transform.Parent == splineTransform)
            Roots.Add(so);
        if (so.spreadFrame == -1)
            so.spreadFrame = SliceOf(so);
        if (index < 0)
            All.Add(so);
        else
            All.Insert(index, so);
        return true;
    }

    /// <summary>An object is processed in the same frame as the topmost of its parents.</summary>
    int SliceOf(SplineObject so)
    {
        var root = SplineObjectUtility.GetRootSplineObject(so)!;
        if (root.spreadFrame == -1)
            root.spreadFrame = All.Count;
        return root.spreadFrame;
    }

    public void MoveBehindParent(SplineObject so)
    {
        All.Remove(so);
        var parent = All.IndexOf(so.soParent!);
        All.Insert(parent < 0 ? All.Count : parent + 1, so);
    }

    public void Remove(SplineObject so)
    {
        if (!known.Remove(so))
            return;
        All.Remove(so);
        Roots.Remove(so);
    }

    public void Clear()
    {
        known.Clear();
        All.Clear();
        Roots.Clear();
    }
}
