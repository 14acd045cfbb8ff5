using System.Numerics;

namespace Streethaul.Splines;

/// <summary>Finds the spline to which an object belongs, and handles a change of the object's parent.</summary>
public static class SplineObjectParents
{
    /// <summary>The most parents that are searched. It prevents an endless loop.</summary>
    internal const int MostLevels = 25;

    /// <summary>
    /// Searches the parents for a spline. The search ends at a spline object that isn't bent, because its children don't belong to the
    /// spline.
    /// </summary>
    public static Spline? TryFindSplineParent(this SplineObject so)
    {
        var above = so.Transform.Parent;
        for (var level = 0; above is not null && level < MostLevels; level++, above = above.Parent)
        {
            var spline = above.Object.Get<Spline>();
            if (spline is not null || above.Object.Get<SplineObject>() is { Type: not SplineObjectType.DEFORMATION })
                return spline;
        }
        return null;
    }

    public static void SyncParentData(this SplineObject so)
    {
        so.splineParent = so.TryFindSplineParent();
        so.soParent = so.Transform.Parent?.Object.Get<SplineObject>();
        if (so.soParent?.Type == SplineObjectType.FOLLOWER)
        {
            so.soParent = null;
            so.splineParent = null;
        }
    }

    public static bool IsAncestorOf(this SplineObject so, SplineObject other)
    {
        var above = other.soParent;
        for (var level = 0; above is not null && level < MostLevels; level++, above = above.soParent)
            if (above == so)
                return true;
        return false;
    }

    internal static void ChangeParent(this SplineObject so)
    {
        var oldParent = so.soParent;
        var oldSpline = so.splineParent;
        oldSpline?.RemoveSplineObject(so);
        so.SyncParentData();
        if (so.splineParent is null)
        {
            if (oldSpline is null)
                return;
            BaseWorker.ReleaseObject(so);
            if (so.soParent is null)
            {
                so.soParent = oldParent;
                oldSpline.jobs.ParentChanges.Detach(so, Detachment.FromSpline);
            }
            else if (oldParent is not null)
                oldSpline.jobs.ParentChanges.Detach(so, Detachment.FromParent);
            return;
        }

        so.splineParent.AddSplineObject(so);
        if (so.soParent is not null)
            so.splineParent.objects.MoveBehindParent(so);
        if (oldSpline is not null)
            KeepPlaceOnSpline(so, oldParent);
        else
            so.splineParent.jobs.ParentChanges.Attach(so);
        so.MarkVersionDirty();
    }

    static void KeepPlaceOnSpline(SplineObject so, SplineObject? oldParent)
    {
        var position = Vector3.Transform(so.localSplinePosition, SplineObjectUtility.GetCombinedParentMatrixs(oldParent, false));
        var rotation = SplineObjectUtility.GetCombinedParentRotations(oldParent) * so.localSplineRotation;
        so.splinePosition = position;
        so.splineRotation = rotation;
        so.assignedWorkerId = 0;
    }
}

/// <summary>What kind of parent an object has lost.</summary>
enum Detachment
{
    FromSpline = 1,
    FromParent = 2,
}
