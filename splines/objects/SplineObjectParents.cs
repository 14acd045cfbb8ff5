using System.Numerics;

namespace Streethaul.Splines;

/// <summary>How an object finds its spline, and what happens when it moves to another place in the scene.</summary>
public static class SplineObjectParents
{
    /// <summary>Walks up this far at most, so that a wrongly nested scene does no harm.</summary>
    internal const int MostLevels = 25;

    /// <summary>The spline above. Only bent objects pass their spline down to what hangs under them.</summary>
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
            if (so.soParent is null)
            {
                so.soParent = oldParent;
                oldSpline.jobs.Arrivals.Detach(so, Detachment.FromSpline);
            }
            else if (oldParent is not null)
                oldSpline.jobs.Arrivals.Detach(so, Detachment.FromParent);
            return;
        }

        so.splineParent.AddSplineObject(so);
        if (so.soParent is not null)
            so.splineParent.objects.MoveBehindParent(so);
        if (oldSpline is not null)
            KeepPlaceOnSpline(so, oldParent);
        else
            so.splineParent.jobs.Arrivals.Attach(so);
        so.MarkVersionDirty();
    }

    static void KeepPlaceOnSpline(SplineObject so, SplineObject? oldParent)
    {
        var place = Vector3.Transform(so.localSplinePosition, SplineObjectUtility.GetCombinedParentMatrixs(oldParent, false));
        var turn = SplineObjectUtility.GetCombinedParentRotations(oldParent) * so.localSplineRotation;
        so.splinePosition = place;
        so.splineRotation = turn;
        so.assignedWorkerId = 0;
    }
}

/// <summary>What an object left.</summary>
enum Detachment
{
    FromSpline = 1,
    FromParent = 2,
}
