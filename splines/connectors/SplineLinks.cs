namespace Streethaul.Splines;

/// <summary>Restores the links of a spline's segments when it starts, and removes them when it is destroyed.</summary>
static class SplineLinks
{
    /// <summary>
    /// Finds linked segments by their position. A stored scene contains only the kind of link, not the segment or connector to which it
    /// leads.
    /// </summary>
    public static void EstablishLinks(this Spline spline)
    {
        foreach (var segment in spline.segments)
        {
            var position = segment.GetPosition(ControlHandle.ANCHOR, Space.World);
            if (segment.linkTarget == LinkTarget.ANCHOR && segment.LinkCount() == 0)
            {
                segment.LinkToSegment(position, forceLinkUnlinked: false);
                if (segment.LinkCount() <= 1)
                    segment.ClearLinks();
            }
            else if (segment is { linkTarget: LinkTarget.SPLINE_CONNECTOR, splineConnector: null } && !segment.LinkToConnector(position))
                segment.linkTarget = LinkTarget.NONE;
        }
    }

    public static void UnlinkSegments(this Spline spline)
    {
        foreach (var segment in spline.segments)
            if (segment.linkTarget != LinkTarget.NONE && segment.splineParent == spline)
                segment.Unlink();
    }
}
