using System.Numerics;

namespace Streethaul.Driving;

/// <summary>What the living city offers to whoever knows where the streets are. Set it as a service of the host.</summary>
public interface ITrafficRoads
{
    /// <summary>Roads can be taken in at all.</summary>
    bool IsReady { get; }

    /// <summary>Earlier roads are still being taken in: now nothing may be added or removed.</summary>
    bool InProgress { get; }

    /// <summary>Takes centre lines at height 0. What comes back stands for these roads.</summary>
    object CreateRoads(IReadOnlyList<List<Vector3>> lines);

    /// <summary>Removes the roads with all cars and people on them.</summary>
    void RemoveRoads(object roads);
}

/// <summary>
/// Hands the streets of the tile that the truck has entered to the traffic, and takes back those of the tile it left. One
/// change at a time: roads that are removed while others are being added would stay for good.
/// </summary>
public sealed class TrafficManager : SimulationBehavior
{
    readonly Dictionary<string, object> tileRoads = [];
    readonly HashSet<string> leaving = [];
    string? wanted;
    TileData? store;

    static ITrafficRoads? Traffic => Host.Current?.Service<ITrafficRoads>();

    public static TrafficManager? instance => Host.Current?.Service<TrafficManager>() is { IsDestroyed: false } found ? found : null;

    protected override void Wake() => Host.SetService(this);

    protected override void FirstFrame()
    {
        store = TileData.Instance;
        store.onTileRemoved += ClearTileTraffic;
    }

    protected override void Removed()
    {
        if (store is not null) store.onTileRemoved -= ClearTileTraffic;
    }

    public override void Initialize(bool enabled) => Enabled = isOn = enabled;

    public override void Terminate(bool enabled) => ClearAllTraffic();

    /// <summary>Traffic is only where the truck is.</summary>
    public void CreateTraffic(int tileX, int tileZ, string tileID)
    {
        if (!isOn) return;
        leaving.UnionWith(tileRoads.Keys);
        wanted = tileID;
    }

    void ClearTileTraffic(string[] tileIDs)
    {
        foreach (var id in tileIDs)
        {
            if (tileRoads.ContainsKey(id)) leaving.Add(id);
            if (wanted == id) wanted = null;
        }
    }

    /// <summary>For the end of a drive: doesn't wait for anybody.</summary>
    public void ClearAllTraffic()
    {
        foreach (var roads in tileRoads.Values) Traffic?.RemoveRoads(roads);
        tileRoads.Clear();
        leaving.Clear();
        (wanted, isOn) = (null, false);
    }

    protected override void EachFrame()
    {
        if (!isOn || Traffic is not { IsReady: true, InProgress: false } traffic) return;
        if (leaving.Count > 0) RemoveOne(traffic);
        else if (wanted is not null) Create(traffic, wanted);
    }

    void RemoveOne(ITrafficRoads traffic)
    {
        var id = leaving.First();
        leaving.Remove(id);
        if (tileRoads.Remove(id, out var roads)) traffic.RemoveRoads(roads);
    }

    void Create(ITrafficRoads traffic, string tileID)
    {
        wanted = null;
        var lines = LinesOf(TileData.Instance.GetTileData(tileID)).ToList();
        if (lines.Count > 0) tileRoads[tileID] = traffic.CreateRoads(lines);
    }

    internal static IEnumerable<List<Vector3>> LinesOf(Tile? tile) =>
        from road in tile?.GetFeatures<Road>(Road.Slot) ?? []
        where road.roadWaypointPoints?.Any() == true
        select road.roadWaypointPoints!.Select(p => p.OnGround()).ToList();
}
