using System.Numerics;

namespace Streethaul.Splines;

/// <summary>The copies on one spline. Those that changed are placed once a frame, shared out over threads.</summary>
sealed class SplineInstances(Spline spline)
{
    readonly List<SplineInstance> all = [];
    readonly List<SplineInstance> changed = [];
    (Vector3 Position, Quaternion Rotation)[] places = [];
    int seenCacheVersion;

    public int Count => all.Count;
    public int HiddenCount => all.Count(static i => !i.IsMeshRendered);

    public void Add(SplineInstance instance) => all.Add(instance);
    public void Remove(SplineInstance instance) => all.Remove(instance);

    public void Process(int slice)
    {
        if (all.Count == 0 || spline.cache.Segments.Length < 2) return;
        for (var i = slice; i < all.Count; i += spline.FrameSpreading)
            if (all[i].Place.version != all[i].Place.processedVersion || seenCacheVersion != spline.RebuildCount) changed.Add(all[i]);
        if (slice == spline.FrameSpreading - 1) seenCacheVersion = spline.RebuildCount;
        if (changed.Count == 0) return;
        if (places.Length < changed.Count) places = new (Vector3, Quaternion)[changed.Count];
        JobRun.Start(PlaceRange, changed.Count, isWaitedFor: true).Complete();
        for (var i = 0; i < changed.Count; i++) changed[i].Show(places[i].Position, places[i].Rotation);
        changed.Clear();
    }

    void PlaceRange(int first, int last)
    {
        var curve = new CachedCurve(spline.cache, spline.Loop);
        for (var i = first; i < last; i++)
        {
            ref var place = ref changed[i].Place;
            var (point, _, up, forward) = PlacedPoint.Of(curve, place.SplinePosition, place.AlignToEnd, place.RotationMode, spline.instancingOptimizationFlags);
            places[i] = (point, Rotations.Look(forward, up) * place.SplineRotation);
            FindClosestSegment(curve, ref place);
            place.processedVersion = place.version;
        }
    }

    void FindClosestSegment(in CachedCurve curve, ref NativeSplineInstance place)
    {
        (place.closestSegmentIndex, place.closestSegmentZPosition) = (-1, 0);
        if (spline.instancingOptimizationFlags.HasFlag(SplineOptimizationFlags.DISABLE_LINK_CROSSINGS)) return;
        var (z, nearest) = (place.AlignToEnd ? curve.Length - place.SplinePosition.Z : place.SplinePosition.Z, float.MaxValue);
        for (var i = 0; i < curve.Segments.Length; i++)
        {
            var distance = MathF.Abs(curve.Segments[i].zPosition - z);
            if (distance >= nearest) continue;
            nearest = distance;
            (place.closestSegmentIndex, place.closestSegmentZPosition) = (i, curve.Segments[i].zPosition);
        }
    }
}
