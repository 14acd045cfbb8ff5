using System.Numerics;

namespace Streethaul.Shell;

/// <summary>
/// Keeps the map round the truck loaded: finds the tile under the truck,
/// requests the neighbouring tiles ahead, and removes tiles that are far away.
/// </summary>
public sealed class PlayerTileStream : PreparedPlayerBehavior
{
    public delegate void OnOriginShift(Vector3 masterOffset);
    public delegate void NewTileEntered(int currentTileX, int currentTileY, string tileID);

    const float CheckSeconds = 3;

    /// <summary>
    /// Longest time in seconds until a tile that couldn't be loaded is requested again. All such tiles are under the truck or before it.
    /// </summary>
    const float longestWait = 8;

    /// <summary>A tile is removed when its middle is farther from the truck than this, in metres.</summary>
    const float tileRemovalThresholdDistance = 2682.9f;

    public Transform playerTransform = null!;
    public float originShiftDistance = 5000;
    public int currentTileX = -1, currentTileY = -1;
    public string currentTileIdentifier = "";

    /// <summary>
    /// Direction from the middle of the tile to the edge or corner near which the truck was last. It points up while the truck is in no
    /// tile.
    /// </summary>
    public Vector3 currentPrincipalDirection = Vector3.UnitY;

    /// <summary>Tiles that have to be requested. The one that was noted last is requested first.</summary>
    readonly Stack<GameTileID> newTileStack = new();

    /// <summary>
    /// Tiles that couldn't be loaded, with the time from which they may be requested again. Each wait is twice as long as the one before,
    /// up to <see cref="longestWait"/>.
    /// </summary>
    readonly Dictionary<string, (double Until, float Wait)> failedTiles = [];

    float sinceCheck;

    /// <summary>Whether the player knows that the map is missing where the truck is.</summary>
    bool isTold;

    public PlayerTileStream() => playerBehavior = ePlayerBehaviors.TileStreaming;

    /// <summary>
    /// Raised when the scene's origin was moved. Listeners that store scene positions must subtract the offset from them.
    /// </summary>
    public static event OnOriginShift onOriginShift
    {
        add => TileStreamEvents.Current.OriginShift += value;
        remove => TileStreamEvents.Current.OriginShift -= value;
    }

    /// <summary>Raised when the truck enters a tile. All listeners are removed together with the drive's scene.</summary>
    public static event NewTileEntered OnNewTileEntered
    {
        add => TileStreamEvents.Current.NewTile += value;
        remove => TileStreamEvents.Current.NewTile -= value;
    }

    Vector3 FlatPosition => playerTransform.Position.OnGround();

    protected override bool PreparesWhenOff => true;

    protected override void Prepare() => sinceCheck = CheckSeconds;

    protected override void EachFrame()
    {
        sinceCheck += Host.Time.Delta;
        if (sinceCheck <= CheckSeconds)
            return;
        sinceCheck = 0;
        Check();
    }

    void Check()
    {
        if (FindContainingTile(FlatPosition) is not { } tile)
        {
            SetCurrent(-1, -1);
            currentPrincipalDirection = Vector3.UnitY;
            QueueTileUnderTruck();
            RequestNextTile();
            return;
        }
        isTold = false;
        var isNew = (tile.canonicalTileIDX, tile.canonicalTileIDY) != (currentTileX, currentTileY);
        SetCurrent(tile.canonicalTileIDX, tile.canonicalTileIDY);
        UpdateNeighbours(tile, FlatPosition);
        if (isNew)
            TileStreamEvents.Current.NewTile?.Invoke(currentTileX, currentTileY, currentTileIdentifier);
        RequestNextTile();
    }

    internal static Tile? FindContainingTile(Vector3 position)
    {
        foreach (var tile in TileData.ReadyTiles)
            if (tile.BoundaryFrame.IsPointWithinEitherHoles(position))
                return tile;
        return null;
    }

    void SetCurrent(int column, int row)
    {
        if ((currentTileX, currentTileY) != (column, row))
            currentTileIdentifier = column < 0 ? "" : TileData.GetIdentifier(column, row);
        (currentTileX, currentTileY) = (column, row);
        Game.Instance.Player.playerCacheData.currentTileIdentifier = currentTileIdentifier;
    }

    /// <summary>
    /// Near the edge of a tile: notes which neighbouring tiles to load, and removes tiles that are
    /// far away. In the inner part of a tile there is nothing to do.
    /// </summary>
    void UpdateNeighbours(Tile tile, Vector3 position)
    {
        if (!tile.BoundaryFrame.IsPointWithinFrame(position))
            return;
        currentPrincipalDirection = tile.BoundaryFrame.GetPrincipalDirectionWithCornerRespect(position);
        var (dx, dz) = (SignWithoutRoundingError(currentPrincipalDirection.X), SignWithoutRoundingError(currentPrincipalDirection.Z));
        Queue(dx, dz);
        if (dx != 0 && dz != 0)
        {
            Queue(dx, 0);
            Queue(0, dz);
        }
        foreach (var other in TileData.ReadyTiles)
            if (Vector3.Distance(other.SceneTileCenter, position) > tileRemovalThresholdDistance)
                TileData.Instance.MarkTileDataForRemoval(other.TileID);
    }

    /// <summary>
    /// Returns the sign of a value. Values that differ from 0 only by rounding give 0, or a straight direction would count as a corner.
    /// </summary>
    static int SignWithoutRoundingError(float value) => MathF.Abs(value) < 1e-4f ? 0 : MathF.Sign(value);

    /// <summary>Notes a neighbouring tile for loading. Rows are counted from north to south.</summary>
    void Queue(int dx, int dz)
    {
        var (column, row) = (currentTileX + dx, currentTileY - dz);
        foreach (var tile in TileData.ReadyTiles)
            if ((tile.canonicalTileIDX, tile.canonicalTileIDY) == (column, row))
                return;
        Queue(new GameTileID(MappingConstants.ZOOM_LEVEL, column, row));
    }

    /// <summary>
    /// Notes the tile under the truck for loading. It is missing if the truck was faster than the map service, or if the service has
    /// failed. Without this, only neighbours of loaded tiles would be requested, and the city would never come back.
    /// </summary>
    void QueueTileUnderTruck()
    {
        var id = RouteTiles.TileAt(TileData.Origin.ToCoordinate(FlatPosition));
        Queue(id);
        // It was requested in vain while it still lay ahead.
        if (failedTiles.ContainsKey(id.GetIdentifier()))
            TellIfMapIsMissing();
    }

    void Queue(GameTileID id)
    {
        if (TileData.Instance.HasTile(id))
            failedTiles.Remove(id.GetIdentifier());
        else if (failedTiles.GetValueOrDefault(id.GetIdentifier()).Until <= Host.Time.Now && !newTileStack.Contains(id))
            newTileStack.Push(id);
    }

    /// <summary>
    /// Requests one tile at each check, and passes over those that are already on their way. If the requester refuses it for now, the next
    /// check tries again.
    /// </summary>
    void RequestNextTile()
    {
        var requester = TileDataRequester.Instance;
        while (newTileStack.TryPeek(out var id))
        {
            var isRequested = requester.RequestTile(id, eTileRoutine.StandardVisualization, onFailed: WaitLonger);
            if (!isRequested && !TileData.Instance.HasTile(id) && !requester.HasPendingRequest(id.GetIdentifier()))
                return;
            newTileStack.Pop();
            if (isRequested)
                return;
        }
    }

    void WaitLonger(string tile)
    {
        if (IsDestroyed)
            return;
        var wait = MathF.Min(2 * MathF.Max(failedTiles.GetValueOrDefault(tile).Wait, CheckSeconds), longestWait);
        failedTiles[tile] = (Host.Time.Now + wait, wait);
        TellIfMapIsMissing();
    }

    /// <summary>
    /// Tells the player once why there is no city round the truck. While the truck is still on a tile, the missing one may yet come in
    /// time.
    /// </summary>
    void TellIfMapIsMissing()
    {
        if (isTold || currentTileX >= 0)
            return;
        isTold = true;
        Notices.Of(Host).Say(NoDrive.NoMap);
    }

    // ---- the floating origin. Drives don't use it, as jobs are short enough and the finished city wouldn't be moved along. ----

    /// <summary>Moves the origin, if the truck is far from it and well inside a tile, and if no tile has just been requested.</summary>
    public void CheckOriginShift()
    {
        if (TileData.ReferenceTileID == currentTileIdentifier || playerTransform.Position.Length() <= originShiftDistance)
            return;
        if (FindContainingTile(FlatPosition) is not { } tile || !tile.BoundaryFrame.IsPointWithinInnerHole(FlatPosition))
            return;
        SetCurrent(tile.canonicalTileIDX, tile.canonicalTileIDY);
        if (!TileDataRequester.Instance.onCooldown)
            ShiftOrigin();
    }

    /// <summary>Moves the scene's origin to the current tile.</summary>
    public void ShiftOrigin()
    {
        if (TileData.Instance.GetReadyTileData(currentTileIdentifier) is not { } tile)
            return;
        var masterOffset = tile.tileCenter - TileData.ReferencePoint;
        playerTransform.Position -= masterOffset;
        TileData.SetTileAsReference(currentTileIdentifier);
        TileStreamEvents.Current.OriginShift?.Invoke(masterOffset);
        PhysicsWorld.Of(Host).Sync();
    }

    protected override void Removed() => TileStreamEvents.Current.NewTile = null;
}
