using System.Numerics;

namespace Streethaul.Visual;

/// <summary>
/// PERF: the box that a feature's distance is measured to, kept beside the list of features. Thousands are measured every
/// frame, and asking each feature in turn would fetch all of them into the cache.
/// </summary>
readonly struct ProximityBox(Vector3 min, Vector3 max)
{
    public static ProximityBox Of(IProximityActor actor) => actor switch
    {
        SpawnPositionFeature s => new(s.position, s.position),
        Polygon p => Around(p.MeshBounds),
        Line l => Around(l.MeshBounds),
        EasyJunction j => Around(j.MeshBounds),
        MeshCluster c => Around(c.MeshBounds),
        SimpleBakedRoadLine r => Around(r.MeshBounds),
        RoadName n => new(n.featureCenter, n.featureCenter),
        _ => new(new Vector3(float.NaN), default),
    };

    static ProximityBox Around(Bounds b) => new(b.Min, b.Max);

    /// <summary>False for features that measure by themselves.</summary>
    public bool IsKnown => !float.IsNaN(min.X);

    public float DistanceSquared(Vector3 point) => Vector3.DistanceSquared(point, Vector3.Clamp(point, min, max));
}
