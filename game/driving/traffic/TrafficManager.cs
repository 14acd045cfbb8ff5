using System.Numerics;

namespace Streethaul.Driving;

/// <summary>Builds the running city's roads from streets that the game knows. It is a service of the host.</summary>
public interface ITrafficRoads
{
    /// <summary>False until the city can accept roads.</summary>
    bool IsReady { get; }

    /// <summary>True while earlier roads are still being built. Meanwhile no roads may be added or removed.</summary>
    bool InProgress { get; }

    /// <summary>
    /// Starts to build roads, and returns a handle with which they can be removed. Reading the streets takes too long for a frame, so
    /// the caller passes a function, which is called once and possibly on another thread.
    /// </summary>
    object CreateRoads(Func<TrafficStreets> streets);

    /// <summary>Removes the roads together with all cars and people on them.</summary>
    void RemoveRoads(object roads);
}

/// <summary>
/// Gives the streets of the tile that the truck has entered to the traffic, and removes those of the tile that it has left. With
/// a <see cref="reach"/> it does so for all tiles near the truck, so that traffic doesn't end at a tile's border. It makes one
/// change at a time, because roads that are removed while others are being added would never disappear.
/// </summary>
public sealed class TrafficManager : SimulationBehavior
{
    /// <summary>
    /// Metres beyond the reach up to which a tile keeps its roads. Otherwise a truck at the edge of the reach would cause the same
    /// roads to be built and removed again and again.
    /// </summary>
    const float ExtraReach = 200;

    /// <summary>Seconds between two checks of the tiles. Tiles change rarely, and each check creates garbage.</summary>
    const float CheckSeconds = 0.1f;

    readonly Dictionary<string, object> tileRoads = [];
    readonly HashSet<string> toRemove = [];
    string? toCreate;
    TileData? store;
    double lastCheck = double.NegativeInfinity;

    /// <summary>Metres around the truck within which tiles have traffic. If it is 0, only the truck's own tile has traffic.</summary>
    public float reach;

    /// <summary>Must be set if there is a reach.</summary>
    public Transform? truck;

    static ITrafficRoads? Traffic => Host.Current?.Service<ITrafficRoads>();

    public static TrafficManager? instance => Host.Current?.Service<TrafficManager>() is { IsDestroyed: false } found ? found : null;

    protected override void Wake() => Host.SetService(this);

    protected override void FirstFrame()
    {
        store = TileData.Instance;
        store.onTileRemoved += ClearTileTraffic;
        PlayerTileStream.onOriginShift += RebuildAll;
    }

    protected override void Removed()
    {
        if (store is null)
            return;
        store.onTileRemoved -= ClearTileTraffic;
        PlayerTileStream.onOriginShift -= RebuildAll;
    }

    public override void Initialize(bool enabled) => Enabled = isOn = enabled;

    public override void Terminate(bool enabled) => ClearAllTraffic();

    /// <summary>Moves the traffic to the tile that the truck has entered. Does nothing if there is a reach.</summary>
    public void CreateTraffic(int tileX, int tileZ, string tileID)
    {
        if (!isOn || reach > 0)
            return;
        toRemove.UnionWith(tileRoads.Keys);
        toCreate = tileID;
    }

    void ClearTileTraffic(string[] tileIDs)
    {
        foreach (var id in tileIDs)
        {
            if (tileRoads.ContainsKey(id))
                toRemove.Add(id);
            if (toCreate == id)
                toCreate = null;
        }
    }

    /// <summary>The roads were built relative to the scene's old origin, so they must be removed and built again.</summary>
    void RebuildAll(Vector3 offset)
    {
        if (reach <= 0)
            toCreate ??= tileRoads.Keys.FirstOrDefault(id => !toRemove.Contains(id));
        toRemove.UnionWith(tileRoads.Keys);
    }

    /// <summary>Ends the traffic of a drive, without waiting for roads that are still being built.</summary>
    public void ClearAllTraffic()
    {
        foreach (var roads in tileRoads.Values)
            Traffic?.RemoveRoads(roads);
        tileRoads.Clear();
        toRemove.Clear();
        toCreate = null;
        isOn = false;
    }

    protected override void EachFrame()
    {
        if (!isOn || Traffic is not { IsReady: true, InProgress: false } traffic)
            return;
        if (reach > 0 && Host.Time.Now - lastCheck > CheckSeconds)
            ChooseTiles();
        if (toRemove.Count > 0)
            RemoveOne(traffic);
        else if (toCreate is not null && IsFurnished(toCreate))
            Create(traffic, toCreate);
    }

    /// <summary>Selects the nearest tile that needs roads, and marks the tiles that are too far away to keep their roads.</summary>
    void ChooseTiles()
    {
        lastCheck = Host.Time.Now;
        toCreate = null;
        var nearest = reach;
        foreach (var tile in TileData.ReadyTiles)
        {
            var distance = DistanceTo(tile);
            if (tileRoads.ContainsKey(tile.TileID))
            {
                if (distance > reach + ExtraReach)
                    toRemove.Add(tile.TileID);
                continue;
            }
            if (distance > nearest || !tile.IsFurnished)
                continue;
            nearest = distance;
            toCreate = tile.TileID;
        }
    }

    /// <summary>Whether the roads of all tiles within a distance have been given to the traffic.</summary>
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

    /// <summary>Only a furnished tile knows its traffic lights. A tile that was removed in the meantime isn't waited for.</summary>
    static bool IsFurnished(string tileID) => TileData.Instance.GetTileData(tileID) is not { IsFurnished: false };

    void RemoveOne(ITrafficRoads traffic)
    {
        var id = toRemove.First();
        toRemove.Remove(id);
        if (tileRoads.Remove(id, out var roads))
            traffic.RemoveRoads(roads);
    }

    void Create(ITrafficRoads traffic, string tileID)
    {
        toCreate = null;
        if (TileData.Instance.GetTileData(tileID) is { } tile)
            tileRoads[tileID] = traffic.CreateRoads(() => StreetsOfTile.Of(tile));
    }
}
