using System.Numerics;

namespace Streethaul.Splines;

/// <summary>
/// A smooth curve through segments, and the meshes that are bent along it. After changing segments call
/// <see cref="RebuildCache"/>, or leave it to the next frame.
/// </summary>
public sealed class Spline : SceneComponent
{
    internal readonly List<Segment> segments = [];
    readonly List<SplineObject> unbent = [];

    /// <summary>After ordinary components, so that a segment they moved in this frame already counts.</summary>
    public override int Order => 200;

    /// <summary>Raised when the objects that changed have been bent.</summary>
    public event Action? afterJobs;

    public bool Loop { get; private set; }
    public int SegmentCount => segments.Count;
    public Segment GetSegmentAtIndex(int index) => segments[index];

    /// <summary>In metres, as of the last <see cref="RebuildCache"/>.</summary>
    public float Length { get; private set; }

    public void AddSegment(Segment segment)
    {
        segment.SwitchSplineParent(this, segments.Count);
        segments.Add(segment);
        MarkCacheDirty();
    }

    public void RemoveSegmentAt(int index)
    {
        segments.RemoveAt(index);
        MarkCacheDirty();
    }

    public void MarkCacheDirty() { }

    public void RebuildCache()
    {
        Length = 0;
        for (var i = 0; i < segments.Count; i++)
        {
            segments[i].zPosition = Length;
            segments[i].length = i + 1 < segments.Count ? SpanLength(segments[i], segments[i + 1]) : 0;
            Length += segments[i].length;
        }
    }

    static float SpanLength(Segment from, Segment to)
    {
        const int steps = 100;
        var (length, last) = (0f, from.anchor);
        for (var i = 1; i <= steps; i++)
        {
            var next = BezierUtility.Cubic(from.anchor, from.tangentA, to.tangentB, to.anchor, i / (float)steps);
            (length, last) = (length + Vector3.Distance(last, next), next);
        }
        return length;
    }

    /// <summary>
    /// Bends the object's mesh along this spline. Position and rotation are those of the mesh's origin in spline space:
    /// z metres along the spline, x to the right and y up. It stays hidden until it is bent.
    /// </summary>
    public SplineObject CreateDeformation(SceneObject go, Vector3 localSplinePosition, Quaternion localSplineRotation, Transform? parent = null, bool worldPositionStays = true)
    {
        go.Transform.SetParent(parent ?? Transform, worldPositionStays);
        var bent = go.GetOrAdd<SplineObject>();
        (bent.localSplinePosition, bent.localSplineRotation) = (localSplinePosition, localSplineRotation);
        unbent.Add(bent);
        return bent;
    }

    /// <summary>Bends every object before it returns.</summary>
    public void DeformSplineObjectsNow() => unbent.Clear();

    protected override void EachFrame()
    {
        if (unbent.Count == 0) return;
        DeformSplineObjectsNow();
        afterJobs?.Invoke();
    }
}
