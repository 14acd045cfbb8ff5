namespace Streethaul.Splines.Examples;

/// <summary>Moves objects from one linked spline to another.</summary>
static class LinkTravel
{
    /// <summary>If the object has just passed a link, moves it to a random one of the linked splines.</summary>
    /// <param name="links">A list to be reused. Its old contents are cleared.</param>
    public static void FollowRandomLink(this SplineObject splineObject, Vector3 previousPosition, List<Segment> links, LinkFlags flags)
    {
        links.Clear();
        var position = splineObject.localSplinePosition;
        splineObject.SplineParent!.FindLinkCrossingsNonAlloc(links, position, previousPosition, flags, out var from);
        if (links.Count > 0)
            splineObject.MoveToSpline(from!, splineObject.Host.Random.Pick(links));
    }

    public static void MoveToSpline(this SplineObject splineObject, Segment from, Segment to)
    {
        var z = splineObject.SplineParent!.CalculateLinkCrossingZPosition(splineObject.localSplinePosition, from, to);
        splineObject.Transform.SetParent(to.SplineParent!.Transform);
        splineObject.localSplinePosition.Z = z;
    }
}
