namespace Streethaul.Splines.Examples;

/// <summary>How everything on linked splines changes over from one to another.</summary>
static class LinkTravel
{
    /// <summary>Takes an object that has just passed a link to one of the linked splines, picked by chance.</summary>
    /// <param name="links">Is filled anew.</param>
    public static void TakeLink(this SplineObject rider, Vector3 previousPosition, List<Segment> links, LinkFlags flags)
    {
        links.Clear();
        rider.SplineParent!.FindLinkCrossingsNonAlloc(links, rider.localSplinePosition, previousPosition, flags, out var from);
        if (links.Count > 0)
            rider.ChangeOver(from!, rider.Host.Random.Pick(links));
    }

    public static void ChangeOver(this SplineObject rider, Segment from, Segment to)
    {
        var z = rider.SplineParent!.CalculateLinkCrossingZPosition(rider.localSplinePosition, from, to);
        rider.Transform.SetParent(to.SplineParent!.Transform);
        rider.localSplinePosition.Z = z;
    }
}
