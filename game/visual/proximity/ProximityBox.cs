using System.Numerics;

namespace Streethaul.Visual;

/// <summary>
/// PERF: the box to which a feature's distance is measured, stored next to the list of features. Thousands are measured in each frame,
/// and asking the features themselves would load all of them into the processor's cache.
/// </summary>
readonly struct ProximityBox(Vector3 min, Vector3 max)
{
    readonly Vector3 min = min, max = max;

    public static ProximityBox Of(IProximityActor actor) => actor switch
    {
        SpawnPositionFeature s => new(s.position, s.position),
        // An area's own box is centred on the mean of its points, which can leave a whole shore of a lake outside.
        Polygon p => Around(Bounds.Around(p.featureWorldPoints)),
        Line l => Around(l.MeshBounds),
        EasyJunction j => Around(j.MeshBounds),
        MeshCluster c => Around(c.MeshBounds),
        SimpleBakedRoadLine r => Around(r.MeshBounds),
        RoadName n => new(n.featureCenter, n.featureCenter),
        _ => new(new Vector3(float.NaN), default),
    };

    static ProximityBox Around(Bounds b) => new(b.Min, b.Max);

    /// <summary>The box around both. It is unknown if one of them is.</summary>
    public ProximityBox With(ProximityBox other) => new(Vector3.Min(min, other.min), Vector3.Max(max, other.max));

    /// <summary>False for features that must compute their distance themselves.</summary>
    public bool IsKnown => !float.IsNaN(min.X);

    public float DistanceSquared(Vector3 point) => Vector3.DistanceSquared(point, Vector3.Clamp(point, min, max));
}
