/*
 * Polls a connector and compares it with stored values, which each check replaces on its own
 * schedule. Position and rotation start from the connector's state at construction, while the
 * segment offsets start empty and are filled by the first `SegmentOffsetChange` that finds
 * connections. That method also handles segments that come and go.
 */
using System.Numerics;
using static Streethaul.Splines.GeneralUtility;

namespace Streethaul.Splines;

/// <summary>Tells whether a connector's position, its rotation or the offsets of its segments have changed since the last call.</summary>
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

    /// <summary>Returns true also if a segment was removed, but not if one was added.</summary>
    public bool SegmentOffsetChange()
    {
        // With 2 stored and 3 connected segments, only the third is added. `TryAdd` keeps the old
        // values of the other two, so an offset edited at the same time is still found by the next
        // call.
        if (offsets.Count < connector.ConnectionCount)
        {
            for (var i = 0; i < connector.ConnectionCount; i++)
                offsets.TryAdd(connector.GetConnectionAtIndex(i), OffsetsOf(connector.GetConnectionAtIndex(i)));
            return false;
        }
        // A larger stored count means that a segment was removed, which skips the comparison and
        // rebuilds the table.
        if (offsets.Count == connector.ConnectionCount && !HasOtherOffsets())
            return false;
        UpdateOffsets();
        return true;
    }

    bool HasOtherOffsets()
    {
        foreach (var (segment, (offset, angles)) in offsets)
            if (!IsEqual(offset, segment.connectorPosOffset, Tolerance) || !IsEqual(angles, segment.connectorEulerOffset, Tolerance))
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
