namespace Streethaul.Splines;

/// <summary>Links of a whole spline: found again when it starts, dropped when it goes.</summary>
static class SplineLinks
{
    /// <summary>Segments are stored with what they were linked to, not with whom.</summary>
    public static void EstablishLinks(this Spline spline)
    {
        foreach (var segment in spline.segments)
        {
            var place = segment.GetPosition(ControlHandle.ANCHOR, Space.World);
            if (segment.linkTarget == LinkTarget.ANCHOR && segment.LinkCount() == 0)
            {
                segment.LinkToSegment(place, forceLinkUnlinked: false);
                if (segment.LinkCount() <= 1)
                    segment.ClearLinks();
            }
            else if (segment is { linkTarget: LinkTarget.SPLINE_CONNECTOR, splineConnector: null } && !segment.LinkToConnector(place))
                segment.linkTarget = LinkTarget.NONE;
        }
    }

    public static void UnlinkSegments(this Spline spline)
    {
        foreach (var segment in spline.segments)
            if (segment.linkTarget != LinkTarget.NONE)
                segment.Unlink();
    }
}
