namespace Streethaul.Splines.Examples;

/// <summary>A pipeline. While the player builds it, its last segment is a preview that follows the mouse.</summary>
public sealed class Pipeline
{
    /// <summary>An end of a pipeline to which another one can be connected.</summary>
    public enum SegmentType
    {
        NONE,

        /// <summary>The last point of the pipeline.</summary>
        FRONT,

        /// <summary>The first point of the pipeline.</summary>
        BACK,
    }

    const int mostCopies = 500;

    readonly PipelineHandler handler;
    readonly List<SplineObject> followers = [];
    readonly SplineObject firstHolder;
    Segment? cachedSegment;

    public Spline spline { get; }

    Segment Last => spline.GetSegmentAtIndex(spline.SegmentCount - 1);
    Segment Previous => spline.GetSegmentAtIndex(spline.SegmentCount - 2);

    public Pipeline(PipelineHandler handler, Vector3 point, int index)
    {
        this.handler = handler;
        var o = handler.Object.Scene.Create($"Pipeline ({index})");
        o.Transform.SetParent(handler.Transform);
        var ahead = Rotations.Look(Vector3.UnitZ);
        spline = SplineUtility.Create(o, point, 5, 5, ahead, point, 5, 5, ahead, Color.Clear);
        firstHolder = spline.CreateFollower(o.Scene.Create(handler.holderTemplate), handler.holderOffset, Quaternion.Identity);
        for (var end = 0; end < 2; end++)
        {
            followers.Add(spline.CreateFollower(o.Scene.Create(handler.coverTemplate), handler.coverOffset, Rotations.Yaw(180)));
            followers[end].AlignToEnd = end == 1;
        }
        foreach (var laid in handler.pipeObjects)
            spline.AddPopulation(PopulationOf(laid));
        spline.afterJobs += AfterJobs;
    }

    Population PopulationOf(PipeObject laid) =>
        new(handler.Object.Scene, laid.template, laid.deform, updateOverTime: handler.deformationInterval > 0, worldPositionStays: true)
        {
            FillMode = laid.fillMode, StartPadding = laid.offset.Z, XOffset = laid.offset.X, YOffset = laid.offset.Y,
            MaxInstances = mostCopies, SkipTangents = false,
        };

    /// <summary>Hides the covers at both ends while the pipeline has no length.</summary>
    public void AfterJobs()
    {
        var hasLength = spline.SegmentCount != 2 || !IsSame(AnchorOf(Last), AnchorOf(Previous));
        foreach (var follower in followers)
            follower.RenderMesh(hasLength);
    }

    static Vector3 AnchorOf(Segment segment) => segment.GetPosition(ControlHandle.ANCHOR, Space.World);
    static bool IsSame(Vector3 a, Vector3 b) => GeneralUtility.IsEqual(a, b, GeneralUtility.Tolerance);

    public SegmentType Hovering(Vector3 point)
    {
        var first = spline.GetSegmentAtIndex(0);
        if (first.LinkTarget == LinkTarget.NONE && IsSame(point, AnchorOf(first)))
            return SegmentType.BACK;
        return Last.LinkTarget == LinkTarget.NONE && IsSame(point, AnchorOf(Last)) ? SegmentType.FRONT : SegmentType.NONE;
    }

    // ---- building ----

    /// <summary>Moves the end of the preview to the point.</summary>
    public void UpdatePosition(Vector3 point)
    {
        if (spline.SegmentCount < 2)
            return;
        Last.SetAnchorPosition(point, Space.World);
        if (spline.SegmentCount == 2)
            SetStraightHandles(point);
        else
            SetCurvedHandles(point);
    }

    void SetStraightHandles(Vector3 point)
    {
        var start = AnchorOf(Previous);
        var back = (AnchorOf(Previous) - point).Normalized();
        SetHandles(Last, point - back, point + back);
        SetHandles(Previous, start - back, start + back);
    }

    /// <summary>
    /// Creates a smooth curve that begins in the direction of the previous piece. At its end, it has the direction of a line that leads to
    /// the new end from a point at three quarters of the old curve.
    /// </summary>
    void SetCurvedHandles(Vector3 point)
    {
        var start = AnchorOf(Previous);
        var length = Vector3.Distance(start, point);
        if (GeneralUtility.IsZero(length, GeneralUtility.Tolerance))
            length = 1;
        var arrival = (point - spline.GetPositionOnSegment(spline.SegmentCount - 1, 0.75f, Space.World)).Normalized();
        Previous.SetPosition(ControlHandle.TANGENT_A, start + Previous.GetDirection(Space.World) * 0.75f * length, Space.World);
        SetHandles(Last, point + arrival * 0.3f * length, point - arrival * 0.3f * length);
    }

    static void SetHandles(Segment segment, Vector3 tangentA, Vector3 tangentB)
    {
        segment.SetPosition(ControlHandle.TANGENT_A, tangentA, Space.World);
        segment.SetPosition(ControlHandle.TANGENT_B, tangentB, Space.World);
    }

    /// <summary>Makes the preview permanent, places a holder under its end, and adds a new preview.</summary>
    public void CreateSegment(Vector3 point)
    {
        UpdatePosition(point);
        var last = Last;
        spline.CreateStaticSegment(AnchorOf(last), last.GetPosition(ControlHandle.TANGENT_A, Space.World),
            last.GetPosition(ControlHandle.TANGENT_B, Space.World), Space.World);
        spline.RebuildCache();
        var offset = handler.holderOffset;
        var holder = spline.CreateFollower(
            handler.Object.Scene.Create(handler.holderTemplate),
            offset with { Z = spline.Length + offset.Z },
            Quaternion.Identity);
        if (spline.ContainsSplineObject(firstHolder))
            firstHolder.Transform.SetParent(null);
        spline.DeformSplineObjectsNow();
        holder.Enabled = false;
    }

    // ---- stopping and continuing the construction ----

    public void Disable()
    {
        if (spline.SegmentCount > 2)
        {
            cachedSegment = Last;
            spline.RemoveSegmentAt(spline.SegmentCount - 1);
        }
        StopUpdating();
    }

    public void Enable()
    {
        if (cachedSegment is not null)
        {
            spline.AddSegment(cachedSegment);
            cachedSegment = null;
            UpdatePosition(handler.GetIndicatorPosition());
            spline.DeformSplineObjectsNow();
        }
        spline.Enabled = true;
    }

    void StopUpdating()
    {
        spline.DeformSplineObjectsNow();
        spline.Enabled = false;
    }

    // ---- connecting with another pipeline ----

    /// <summary>Shows the last piece as a smooth connection to the free end of the other pipeline.</summary>
    public void PreviewLinking(Vector3 point, Pipeline other, SegmentType type)
    {
        Last.SetAnchorPosition(point, Space.World);
        if (type == SegmentType.NONE)
            return;
        var met = type == SegmentType.BACK ? other.spline.GetSegmentAtIndex(0) : other.Last;
        var position = AnchorOf(met);
        var handle = met.GetDirection(Space.World) * Math.Max(1, Vector3.Distance(AnchorOf(Previous), position) * 0.5f);
        if (type == SegmentType.BACK)
            SetHandles(Last, position + handle, position - handle);
        else
            SetHandles(Last, position - handle, position + handle);
    }

    public void LinkAndDisable(Pipeline other, SegmentType type)
    {
        if (type != SegmentType.NONE)
        {
            PreviewLinking(AnchorOf(Last), other, type);
            Last.LinkToSegment(AnchorOf(Last), forceLinkUnlinked: true);
        }
        StopUpdating();
    }
}
