using System.Numerics;
using System.Threading;

namespace Streethaul.Tiles;

public delegate void OnTilesRemoved(string[] identifiers);

/// <summary>
/// Stores all loaded map tiles under "column/row", with the state of each: ready, shown, or marked for removal. It also sets the floating
/// origin. Only the main thread may call it, except for the ready tiles and the origin, which workers may read. The static members don't
/// create a store, so that they can be used before the scene's own store wakes.
/// </summary>
public sealed class TileData : Singleton<TileData>
{
    readonly Dictionary<string, Tile> tileDataLookup = [];
    readonly Dictionary<string, bool> tileVisualizedMap = [];
    readonly HashSet<string> readyTiles = [];
    readonly Lock readyTilesLock = new();
    volatile Tile[] ready = [];
    readonly List<string> tilesMarkedForRemoval = [];

    public event OnTilesRemoved? onTileRemoved;

    public TileData() => dontDestroy = true;

    public static string GetIdentifier(int column, int row) => $"{column}/{row}";

    // ---- tiles ----

    public Tile? GetTileData(string identifier) => tileDataLookup.GetValueOrDefault(identifier);
    public bool HasTile(string identifier) => tileDataLookup.ContainsKey(identifier);
    public bool HasTile(GameTileID id) => HasTile(id.GetIdentifier());

    /// <summary>
    /// Stores a tile. If no reference point is set, the tile's centre becomes the reference point. Returns false if another tile was
    /// replaced. The new tile isn't ready, even if the replaced one was.
    /// </summary>
    public bool AddTileData(string identifier, Tile tile)
    {
        if (!IsReferencePointSet)
            SetReferencePoint(tile.tileCenter, identifier);
        var isNew = !tileDataLookup.ContainsKey(identifier);
        tileDataLookup[identifier] = tile;
        lock (readyTilesLock)
            if (readyTiles.Remove(identifier))
                ready = CollectReady();
        return isNew;
    }

    public static void ForAllTiles(Action<string> action)
    {
        if (!Exists)
            return;
        foreach (var identifier in Instance.tileDataLookup.Keys)
            action(identifier);
    }

    public static void ForAllTiles(Action<Tile> action) => ForAllTilesExcept(action, []);
    public static void ForAllTilesExcept(Action<Tile> action, string identifier) => ForAllTilesExcept(action, [identifier]);

    public static void ForAllTilesExcept(Action<Tile> action, List<string> identifiers)
    {
        if (!Exists)
            return;
        foreach (var (identifier, tile) in Instance.tileDataLookup)
            if (!identifiers.Contains(identifier))
                action(tile);
    }

    // ---- ready, and shown ----

    public void SetTileReady(string identifier)
    {
        lock (readyTilesLock)
            if (readyTiles.Add(identifier))
                ready = CollectReady();
    }

    public bool IsTileReady(string identifier)
    {
        lock (readyTilesLock)
            return readyTiles.Contains(identifier);
    }

    public Tile? GetReadyTileData(string identifier) => IsTileReady(identifier) ? GetTileData(identifier) : null;

    public static void ForAllReadyTiles(Action<Tile> action)
    {
        foreach (var tile in ReadyTiles)
            if (Instance.ready.Contains(tile)) // The action may have removed it.
                action(tile);
    }

    /// <summary>
    /// The tiles that are ready at this moment. The array never changes, because each change of the set creates a new one: so a loop over
    /// it is safe while tiles are added and removed.
    /// </summary>
    public static ReadOnlySpan<Tile> ReadyTiles => Exists ? Instance.ready : [];

    Tile[] CollectReady() => [.. readyTiles.Select(GetTileData).OfType<Tile>()];

    public void SetTileVisualizationState(string identifier, bool state) => tileVisualizedMap[identifier] = state;
    public bool HasTileVisualization(string identifier) => tileVisualizedMap.GetValueOrDefault(identifier);

    // ---- removal ----

    public void MarkTileDataForRemoval(string identifier)
    {
        if (!tilesMarkedForRemoval.Contains(identifier))
            tilesMarkedForRemoval.Add(identifier);
    }

    /// <summary>Does nothing when the tile to keep isn't stored.</summary>
    public void MarkAllTileDataForRemovalExcept(string identifier)
    {
        if (!HasTile(identifier))
            return;
        foreach (var other in tileDataLookup.Keys)
            if (other != identifier)
                MarkTileDataForRemoval(other);
    }

    protected override void EachFrame() => RemoveLatestMarked();

    /// <summary>
    /// Removes one tile. During a drive this is called once a frame, because removing a whole city at once would make a frame late.
    /// </summary>
    void RemoveLatestMarked()
    {
        if (tilesMarkedForRemoval.Count > 0)
            RemoveTileData(tilesMarkedForRemoval[^1]);
    }

    /// <summary>Raises <see cref="onTileRemoved"/> even if there is no such tile.</summary>
    public void RemoveTileData(string identifier)
    {
        GetTileData(identifier)?.Dispose();
        onTileRemoved?.Invoke([identifier]);
        tileDataLookup.Remove(identifier);
        lock (readyTilesLock)
            if (readyTiles.Remove(identifier))
                ready = CollectReady();
        tilesMarkedForRemoval.Remove(identifier);
        tileVisualizedMap.Remove(identifier);
    }

    /// <summary>
    /// Increases with each <see cref="ClearTileData"/>. A request that began at a lower number is outdated, and its tile is dropped.
    /// </summary>
    public int TimesCleared { get; private set; }

    public void ClearTileData()
    {
        TimesCleared++;
        foreach (var identifier in tileDataLookup.Keys)
            MarkTileDataForRemoval(identifier);
        while (tilesMarkedForRemoval.Count > 0)
            RemoveLatestMarked();
        ResetReferencePoint();
        tileVisualizedMap.Clear();
        lock (readyTilesLock)
        {
            readyTiles.Clear();
            ready = [];
        }
    }

    // ---- floating origin ----

    public static Vector3 ReferencePoint => FloatingOrigin.Current.Point;
    public static bool IsReferencePointSet => FloatingOrigin.Current.IsSet;
    public static string ReferenceTileID => FloatingOrigin.Current.TileId;

    /// <summary>Converts latitude and longitude to scene positions by the present reference point.</summary>
    public static SceneOrigin Origin => new(ReferencePoint);

    public static void SetReferencePoint(Vector3 point, string identifier) =>
        FloatingOrigin.Current = new FloatingOrigin(point, identifier, IsSet: true);

    /// <summary>
    /// Sets the reference point to the centre of a stored tile. <see cref="IsReferencePointSet"/> keeps its value.
    /// </summary>
    public static void SetTileAsReference(string identifier)
    {
        var tile = Instance.GetTileData(identifier) ?? throw new ArgumentException($"There is no tile {identifier}.");
        FloatingOrigin.Current = FloatingOrigin.Current with { Point = tile.tileCenter, TileId = identifier };
        tile.CreateTileFrame();
    }

    public static void ResetReferencePoint() =>
        FloatingOrigin.Current = FloatingOrigin.Current with { Point = Vector3.Zero, IsSet = false };

    /// <summary>Converts a world position to scene space. Returns zero while no reference point is set.</summary>
    public static Vector3 MapOffsetTilePoint(Vector3 point, Vector3 tileCenter) =>
        IsReferencePointSet ? point - ReferencePoint : Vector3.Zero;

    /// <summary>
    /// The offset from world to scene positions. To place features use <see cref="Origin"/>, which calculates in doubles.
    /// </summary>
    public static Vector3 Offset(Vector3 tileCenter) => -ReferencePoint * MappingConstants.scale;
}
