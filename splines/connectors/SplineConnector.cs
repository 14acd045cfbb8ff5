using System.Numerics;

namespace Streethaul.Splines;

/// <summary>
/// Connects the ends of several splines: it keeps them at its own position and their handles along its forward axis, apart from the offsets
/// that each segment may have.
/// </summary>
public sealed class SplineConnector : SceneComponent
{
    readonly List<Segment> connections = [];

    /// <summary>Connectors are updated before splines, so that the splines use the moved ends in the same frame.</summary>
    public override int Order => 100;

    public MonitorSplineConnector Monitor { get; private set; } = null!;
    public int ConnectionCount => connections.Count;
    public Segment GetConnectionAtIndex(int index) => connections[index];
    public bool ContainsConnection(Segment segment) => connections.Contains(segment);
    public bool ContainsConnection(Spline spline) => connections.Exists(s => s.splineParent == spline);

    /// <summary>The angle in degrees: more than -180, and at most 180.</summary>
    public float GetZRotation => MonitorAngles.Of(Transform.Rotation).Z is var angle && angle > 180 ? angle - 360 : angle;

    protected override void TurnedOn() => Initalize();

    /// <summary>Only the first call has an effect.</summary>
    public void Initalize()
    {
        if (Monitor is not null)
            return;
        Monitor = new MonitorSplineConnector(this);
        HandleRegistry.AddSplineConnector(this);
    }

    public void AddConnection(Segment segment)
    {
        if (connections.Contains(segment))
            return;
        connections.Add(segment);
        Monitor.UpdateOffsets();
    }

    public void RemoveConnection(Segment segment)
    {
        connections.Remove(segment);
        Monitor.UpdateOffsets();
    }

    protected override void EachFrame()
    {
        // All three must be called, because each of them stores the new state. So this uses | and not ||.
        var hasChanged = Monitor.PosChange() | Monitor.RotChange() | Monitor.SegmentOffsetChange();
        for (var i = connections.Count - 1; i >= 0; i--)
        {
            if (connections[i].linkTarget != LinkTarget.SPLINE_CONNECTOR)
                connections.RemoveAt(i);
            else if (hasChanged)
                AlignSegment(connections[i]);
        }
    }

    /// <summary>Moves the segment to the connector, and adds the segment's own offsets. The handles keep their lengths.</summary>
    public void AlignSegment(Segment segment)
    {
        var before = segment.GetPosition(ControlHandle.ANCHOR, Space.World);
        var lengthA = Vector3.Distance(before, segment.GetPosition(ControlHandle.TANGENT_A, Space.World));
        var lengthB = Vector3.Distance(before, segment.GetPosition(ControlHandle.TANGENT_B, Space.World));
        var anchor = Transform.Position + segment.connectorPosOffset;
        segment.SetPosition(ControlHandle.ANCHOR, anchor, Space.World);

        var offset = segment.connectorEulerOffset;
        var turn = Transform.Rotation * Rotations.Euler(offset.X, offset.Y, offset.Z);
        var forward = Vector3.Transform(Vector3.UnitZ, turn);
        if (segment.IsStatic)
        {
            segment.ZRotation = -GeneralUtility.SignedAngle(
                Across(segment.localSpace.Up, forward), Across(Vector3.Transform(Vector3.UnitY, turn), forward), forward);
        }
        else
        {
            segment.Rotation = turn;
            segment.ZRotation = 0;
        }
        segment.SetPosition(ControlHandle.TANGENT_A, anchor + forward * lengthA, Space.World);
        segment.SetPosition(ControlHandle.TANGENT_B, anchor - forward * lengthB, Space.World);
    }

    static Vector3 Across(Vector3 v, Vector3 forward) => (v - forward * Vector3.Dot(v, forward)).Normalized();

    protected override void Removed()
    {
        HandleRegistry.RemoveSplineConnector(this);
        for (var i = connections.Count - 1; i >= 0; i--)
            connections[i].Unlink();
        connections.Clear();
    }
}
