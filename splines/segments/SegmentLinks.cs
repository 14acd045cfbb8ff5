using System.Numerics;

namespace Streethaul.Splines;

/// <summary>
/// Links segments of several splines. Either they have the same anchor position and refer to each other, or they belong to a connector.
/// </summary>
public static class SegmentLinks
{
    const float samePlace = 0.001f;

    public static int LinkCount(this Segment s) => s.links?.Count ?? 0;
    public static Segment GetLinkAtIndex(this Segment s, int index) => s.links![index];
    public static bool ContainsLink(this Segment s, Segment other) => s.links?.Contains(other) ?? false;

    /// <summary>
    /// Moves the other segment to the position of this one, and links both. Does nothing if one of them belongs to a connector.
    /// </summary>
    public static void AddSegmentLink(this Segment s, Segment other)
    {
        if (s.linkTarget == LinkTarget.SPLINE_CONNECTOR || other.linkTarget == LinkTarget.SPLINE_CONNECTOR)
            return;
        other.SetAnchorPosition(s.GetPosition(ControlHandle.ANCHOR, Space.World), Space.World);
        AddLink(other, s);
        AddLink(s, other);
    }

    /// <summary>The list of a linked segment begins with the segment itself.</summary>
    static void AddLink(Segment s, Segment other)
    {
        s.links ??= [];
        if (s.links.Count == 0)
            s.links.Add(s);
        if (!s.links.Contains(other))
            s.links.Add(other);
        s.linkTarget = LinkTarget.ANCHOR;
    }

    public static void RemoveSegmentLink(this Segment s, Segment other)
    {
        RemoveLink(s, other);
        RemoveLink(other, s);
    }

    static void RemoveLink(Segment s, Segment other)
    {
        if (s.links?.Remove(other) != true || s.links.Count > 1)
            return;
        s.ClearLinks();
    }

    internal static void ClearLinks(this Segment s)
    {
        s.links?.Clear();
        s.linkTarget = LinkTarget.NONE;
    }

    /// <summary>Moves the segment to the point and links it with all segments there. Returns false if there is no other segment.</summary>
    /// <param name="forceLinkUnlinked">If true, segments that had no link before are also linked.</param>
    public static bool LinkToSegment(this Segment s, Vector3 worldPoint, bool forceLinkUnlinked)
    {
        s.SetAnchorPosition(worldPoint, Space.World);
        s.splineParent!.CalculateControlpointBounds();
        var there = new List<Segment>();
        SplineUtility.GetSegmentsAtPointNoAlloc(there, HandleRegistry.GetSplinesUnsafe, worldPoint, samePlace);
        // Segments at its former place would pull it back.
        foreach (var former in s.links?.FindAll(other => !IsAt(other, worldPoint)) ?? [])
            s.RemoveSegmentLink(former);
        if (there.Count > 1)
            s.linkTarget = LinkTarget.ANCHOR;
        var linked = there.FindAll(other => forceLinkUnlinked || other.linkTarget == LinkTarget.ANCHOR);
        foreach (var other in linked)
        {
            other.links = [.. linked];
            other.linkTarget = LinkTarget.ANCHOR;
        }
        return there.Count > 1;
    }

    static bool IsAt(Segment s, Vector3 worldPoint) =>
        Vector3.Distance(s.GetPosition(ControlHandle.ANCHOR, Space.World), worldPoint) < samePlace;

    /// <summary>Moves the segment to the point and adds it to the nearest connector. Returns false if there is no connector.</summary>
    public static bool LinkToConnector(this Segment s, Vector3 worldPoint)
    {
        s.SetAnchorPosition(worldPoint, Space.World);
        if (SplineConnectorUtility.GetClosest(worldPoint, HandleRegistry.GetSplineConnectorsUnsafe) is not { } connector)
            return false;
        // Its former connector, or segments to which it was linked, would pull it back.
        if (s.splineConnector != connector || s.linkTarget == LinkTarget.ANCHOR)
            s.Unlink();
        connector.AddConnection(s);
        s.splineConnector = connector;
        s.linkTarget = LinkTarget.SPLINE_CONNECTOR;
        return true;
    }

    public static void Unlink(this Segment s)
    {
        s.linkTarget = LinkTarget.NONE;
        s.splineConnector?.RemoveConnection(s);
        s.splineConnector = null;
        if (s.links is null)
            return;
        foreach (var other in s.links)
        {
            if (other == s || other.links is null)
                continue;
            if (other.links.Count < 3)
                other.ClearLinks();
            else
                other.links.Remove(s);
        }
        s.links.Clear();
    }
}
