using System.Numerics;

namespace Streethaul.Driving;

/// <summary>What the living city offers to whoever knows where the streets are. Set it as a service of the host.</summary>
public interface ITrafficRoads
{
    /// <summary>Roads can be taken in at all.</summary>
    bool IsReady { get; }

    /// <summary>Earlier roads are still being taken in: now nothing may be added or removed.</summary>
    bool InProgress { get; }

    /// <summary>
    /// What comes back stands for these roads. Reading the streets takes too long for a frame, so it is left to whoever builds the
    /// roads: any thread may ask for them, once.
    /// </summary>
    object CreateRoads(Func<TrafficStreets> streets);

    /// <summary>Removes the roads with all cars and people on them.</summary>
    void RemoveRoads(object roads);
}

/// <summary>
/// Hands the streets of the tile that the truck has entered to the traffic, and takes back those of the tile it left. With
/// a <see cref="reach"/> it does so for all tiles near the truck, so that traffic neither ends nor vanishes at a tile's
/// border. One change at a time: roads that are removed while others are being added would stay for good.
/// </summary>
public sealed class TrafficManager : SimulationBehavior
{
    /// <summary>
    /// A tile keeps its roads until it is this much farther away than those that get them, in metres, so that they don't come and go.
    /// </summary>
    const float Reluctance = 200;

    /// <summary>Tiles come and go slowly, and asking for their names in every frame would leave garbage.</summary>
    const float LookSeconds = 0.1f;

    readonly Dictionary<string, object> tileRoads = [];
    readonly HashSet<string> leaving = [];
    string? wanted;
    TileData? store;
    double looked = double.NegativeInfinity;

    /// <summary>Metres round the truck within which tiles have traffic; 0 leaves it to the tile that the truck is on.</summary>
    public float reach;

    /// <summary>Needed for a reach.</summary>
    public Transform? truck;

    static ITrafficRoads? Traffic => Host.Current?.Service<ITrafficRoads>();

    public static TrafficManager? instance => Host.Current?.Service<TrafficManager>() is { IsDestroyed: false } found ? found : null;

    protected override void Wake() => Host.SetService(this);

    protected override void FirstFrame()
    {
        store = TileData.Instance;
        store.onTileRemoved += ClearTileTraffic;
        PlayerTileStream.onOriginShift += BuildAnew;
    }

    protected override void Removed()
    {
        if (store is null)
            return;
        store.onTileRemoved -= ClearTileTraffic;
        PlayerTileStream.onOriginShift -= BuildAnew;
    }

    public override void Initialize(bool enabled) => Enabled = isOn = enabled;

    public override void Terminate(bool enabled) => ClearAllTraffic();

    /// <summary>Without a reach, traffic is only where the truck is.</summary>
    public void CreateTraffic(int tileX, int tileZ, string tileID)
    {
        if (!isOn || reach > 0)
            return;
        leaving.UnionWith(tileRoads.Keys);
        wanted = tileID;
    }

    void ClearTileTraffic(string[] tileIDs)
    {
        foreach (var id in tileIDs)
        {
            if (tileRoads.ContainsKey(id))
                leaving.Add(id);
            if (wanted == id)
                wanted = null;
        }
    }

    /// <summary>All roads lie where the scene's zero point was.</summary>
    void BuildAnew(Vector3 offset) => leaving.UnionWith(tileRoads.Keys);

    /// <summary>For the end of a drive: doesn't wait for anybody.</summary>
    public void ClearAllTraffic()
    {
        foreach (var roads in tileRoads.Values)
            Traffic?.RemoveRoads(roads);
        tileRoads.Clear();
        leaving.Clear();
        wanted = null;
        isOn = false;
    }

    protected override void EachFrame()
    {
        if (!isOn || Traffic is not { IsReady: true, InProgress: false } traffic)
            return;
        if (reach > 0 && Host.Time.Now - looked > LookSeconds)
            LookAround();
        if (leaving.Count > 0)
            RemoveOne(traffic);
        else if (wanted is not null && IsFurnished(wanted))
            Create(traffic, wanted);
    }

    /// <summary>Wants the nearest tile that has no roads yet, and lets far ones go.</summary>
    void LookAround()
    {
        looked = Host.Time.Now;
        wanted = null;
        var nearest = reach;
        foreach (var tile in TileData.ReadyTiles)
        {
            var distance = DistanceTo(tile);
            if (tileRoads.ContainsKey(tile.TileID))
            {
                if (distance > reach + Reluctance)
                    leaving.Add(tile.TileID);
                continue;
            }
            if (distance > nearest || !tile.IsFurnished)
                continue;
            nearest = distance;
            wanted = tile.TileID;
        }
    }

    /// <summary>Whether the roads of all tiles that lie so near have been handed over.</summary>
    public bool HasRoadsWithin(float distance)
    {
        foreach (var tile in TileData.ReadyTiles)
            if (!tileRoads.ContainsKey(tile.TileID) && DistanceTo(tile) < distance)
                return false;
        return true;
    }

    float DistanceTo(Tile tile)
    {
        var outside = Vector3.Abs(truck!.Position - tile.SceneTileCenter) - new Vector3(MappingConstants.HalfTileSize);
        return MathF.Max(0, MathF.Max(outside.X, outside.Z));
    }

    /// <summary>Only then is it known which signals stand. A tile that is gone doesn't hold anybody up.</summary>
    static bool IsFurnished(string tileID) => TileData.Instance.GetTileData(tileID) is not { IsFurnished: false };

    void RemoveOne(ITrafficRoads traffic)
    {
        var id = leaving.First();
        leaving.Remove(id);
        if (tileRoads.Remove(id, out var roads))
            traffic.RemoveRoads(roads);
    }

    void Create(ITrafficRoads traffic, string tileID)
    {
        wanted = null;
        if (TileData.Instance.GetTileData(tileID) is { } tile)
            tileRoads[tileID] = traffic.CreateRoads(() => StreetsOfTile.Of(tile));
    }
}
