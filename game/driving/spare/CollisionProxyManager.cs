/*
 * Keeps pooled proxies on the nearest tagged roadside objects. FirstFrame fills each pool, then
 * EachFrame starts UpdateProxies at intervals, which sorts the spawned objects in range into lists
 * by tag and moves each pool's proxies onto the closest ones. A pass spans several frames, so its
 * lists live in fields, and midProxyUpdate stops a second pass from refilling them while the first
 * still reads them.
 */
using System.Collections;
using System.Numerics;

namespace Streethaul.Driving;

/// <summary>A pool of copies of one template, which stand in for the nearest roadside objects with a certain tag.</summary>
public sealed class ProxyPool
{
    public string tag = "";
    public required Template proxyTemplate;
    public int poolSize;
    public List<Transform> proxies = [], closestCache = [];
}

/// <summary>Places a fixed number of proxies on the roadside objects nearest to the truck, about three times a second.</summary>
[Obsolete]
public sealed class CollisionProxyManager : SceneComponent
{
    public Transform player = null!;
    public FeatureProximityVisualizationManager featureProximityManager = null!;

    /// <summary>Seconds between two updates.</summary>
    public float updateInterval = 0.334f;

    /// <summary>Metres from the truck within which objects get a proxy.</summary>
    public float maxDistance = 30;
    public List<ProxyPool> pools = [];

    /// <summary>
    /// The lists are emptied and reused in each pass, but their keys stay. A tag with nothing in
    /// range can therefore have an empty list, which UpdateProxies treats like a missing one.
    /// </summary>
    readonly Dictionary<string, List<Transform>> candidatesByTag = [];
    float timer;
    bool midProxyUpdate;

    protected override void FirstFrame() => pools.ForEach(Fill);

    void Fill(ProxyPool pool)
    {
        for (var i = 0; i < pool.poolSize; i++)
        {
            var proxy = Object.Scene.Create(pool.proxyTemplate, Object);
            proxy.SetActive(false);
            pool.proxies.Add(proxy.Transform);
        }
    }

    protected override void EachFrame()
    {
        // The timer also runs during a pass, so the next one can start as soon as the flag is
        // cleared if the interval is over by then.
        timer += Host.Time.Delta;
        if (timer < updateInterval || midProxyUpdate)
            return;
        timer = 0;
        StartRoutine(UpdateProxies());
    }

    IEnumerator UpdateProxies()
    {
        midProxyUpdate = true;
        // Read once, so that all pools are measured from the same point although the player moves
        // on between the frames of a pass.
        var position = player.Position;
        CollectCandidates(position);
        yield return FrameEnd.Wait;
        foreach (var pool in pools)
        {
            if (!candidatesByTag.TryGetValue(pool.tag, out var candidates) || candidates.Count == 0)
            {
                DisableAll(pool);
                continue;
            }
            GetClosestTargets(candidates, position, pool.proxies.Count, pool.closestCache);
            // Proxies without a target get null and are hidden: with 5 proxies and 3 targets, the
            // last two.
            for (var i = 0; i < pool.proxies.Count; i++)
                PlaceProxy(pool.proxies[i], i < pool.closestCache.Count ? pool.closestCache[i] : null);
            yield return FrameEnd.Wait;
        }
        midProxyUpdate = false;
    }

    void CollectCandidates(Vector3 position)
    {
        foreach (var candidates in candidatesByTag.Values)
            candidates.Clear();
        foreach (var o in featureProximityManager.RoadSideVisualizer.GetSpawnedTransforms())
        {
            if (o.Object.IsDestroyed || Vector3.DistanceSquared(o.Position, position) > maxDistance * maxDistance)
                continue;
            if (!candidatesByTag.TryGetValue(o.Object.Tag, out var candidates))
                candidatesByTag[o.Object.Tag] = candidates = [];
            candidates.Add(o);
        }
    }

    static void PlaceProxy(Transform proxy, Transform? found)
    {
        proxy.Object.SetActive(found is not null);
        if (found is not null)
            proxy.Place(found.Position, found.Rotation);
    }

    public static void DisableAll(ProxyPool pool)
    {
        foreach (var proxy in pool.proxies)
            proxy.Object.SetActive(false);
    }

    /// <summary>The result isn't sorted. Of two equally distant objects the one that was found first is kept.</summary>
    public static void GetClosestTargets(IReadOnlyList<Transform> source, Vector3 playerPos, int targetAmount, List<Transform> result)
    {
        result.Clear();
        foreach (var candidate in source)
        {
            if (result.Count < targetAmount)
            {
                result.Add(candidate);
                continue;
            }
            // With no places to fill, the result is empty and the search below would have no first
            // entry to read.
            if (targetAmount <= 0)
                return;
            // The farthest entry gives way to a closer candidate. For two places and squared
            // distances 9, 25 and 16, the 25 is replaced by 16.
            var farthest = 0;
            for (var i = 1; i < result.Count; i++)
                if (Squared(result[i]) > Squared(result[farthest]))
                    farthest = i;
            if (Squared(result[farthest]) > Squared(candidate))
                result[farthest] = candidate;
        }

        float Squared(Transform t) => Vector3.DistanceSquared(t.Position, playerPos);
    }
}
