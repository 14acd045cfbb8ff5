using System.Numerics;
using static Streethaul.Splines.GeneralUtility;

namespace Streethaul.Splines;

/// <summary>Tells whether a connector moved, turned, or got other offsets for the segments it holds since it was last asked.</summary>
public sealed class MonitorSplineConnector(SplineConnector connector)
{
    readonly Dictionary<Segment, (Vector3 Position, Vector3 Angles)> offsets = [];
    Vector3 position = connector.Transform.Position;
    Quaternion rotation = connector.Transform.Rotation;

    public bool PosChange()
    {
        var before = position;
        position = connector.Transform.Position;
        return !IsEqual(position, before, Tolerance);
    }

    public bool RotChange()
    {
        var before = rotation;
        rotation = connector.Transform.Rotation;
        return MonitorAngles.Differ(rotation, before);
    }

    /// <summary>A segment that was let go counts as a change, a new one does not.</summary>
    public bool SegmentOffsetChange()
    {
        if (offsets.Count < connector.ConnectionCount)
        {
            for (var i = 0; i < connector.ConnectionCount; i++)
                offsets.TryAdd(connector.GetConnectionAtIndex(i), OffsetsOf(connector.GetConnectionAtIndex(i)));
            return false;
        }
        if (offsets.Count == connector.ConnectionCount && !HasOtherOffsets())
            return false;
        UpdateOffsets();
        return true;
    }

    bool HasOtherOffsets()
    {
        foreach (var (segment, (place, angles)) in offsets)
            if (!IsEqual(place, segment.connectorPosOffset, Tolerance) || !IsEqual(angles, segment.connectorEulerOffset, Tolerance))
                return true;
        return false;
    }

    public void UpdateOffsets()
    {
        offsets.Clear();
        for (var i = 0; i < connector.ConnectionCount; i++)
            offsets[connector.GetConnectionAtIndex(i)] = OffsetsOf(connector.GetConnectionAtIndex(i));
    }

    static (Vector3, Vector3) OffsetsOf(Segment segment) => (segment.connectorPosOffset, segment.connectorEulerOffset);
}
