using System.Numerics;

namespace Streethaul.Shell;

/// <summary>
/// Keeps the map around the truck loaded: finds the tile under it, asks for the neighbours it heads to, and lets far tiles go.
/// </summary>
public sealed class PlayerTileStream : PlayerBehavior
{
    public delegate void OnOriginShift(Vector3 masterOffset);
    public delegate void NewTileEntered(int currentTileX, int currentTileY, string tileID);

    const float checkPeriod = 3, tileRemovalThresholdDistance = 2682.9f;

    public Transform playerTransform = null!;
    public float originShiftDistance = 5000;
    public int currentTileX = -1, currentTileY = -1;
    public string currentTileIdentifier = "";

    /// <summary>From the middle of the tile to the edge or corner that the truck is near; up when it is in no tile.</summary>
    public Vector3 currentPrincipalDirection = Vector3.UnitY;
    public bool initialized;

    readonly Stack<GameTileID> newTileStack = new();
    float t;

    public PlayerTileStream() => playerBehavior = ePlayerBehaviors.TileStreaming;

    /// <summary>The scene's zero point moved by this much: whoever keeps scene positions takes it off them.</summary>
    public static event OnOriginShift onOriginShift
    {
        add => TileStreamEvents.Current.OriginShift += value;
        remove => TileStreamEvents.Current.OriginShift -= value;
    }

    /// <summary>Its listeners are dropped together with the drive's scene.</summary>
    public static event NewTileEntered OnNewTileEntered
    {
        add => TileStreamEvents.Current.NewTile += value;
        remove => TileStreamEvents.Current.NewTile -= value;
    }

    Vector3 FlatPosition => playerTransform.Position.OnGround();

    public override void Toggle(bool on)
    {
        Enabled = isOn = on;
        if (initialized)
            return;
        initialized = true;
        t = checkPeriod;
    }

    protected override void EachFrame()
    {
        t += Host.Time.Delta;
        if (t <= checkPeriod)
            return;
        t = 0;
        Check();
    }

    void Check()
    {
        if (FindContainingTile(FlatPosition) is not { } tile)
        {
            SetCurrent(-1, -1);
            currentPrincipalDirection = Vector3.UnitY;
            return;
        }
        var isNew = (tile.canonicalTileIDX, tile.canonicalTileIDY) != (currentTileX, currentTileY);
        SetCurrent(tile.canonicalTileIDX, tile.canonicalTileIDY);
        LookAhead(tile, FlatPosition);
        if (isNew)
            TileStreamEvents.Current.NewTile?.Invoke(currentTileX, currentTileY, currentTileIdentifier);
        RequestOne();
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

    /// <summary>In the inner part of its tile the truck needs nothing and nothing is let go.</summary>
    void LookAhead(Tile tile, Vector3 position)
    {
        if (!tile.BoundaryFrame.IsPointWithinFrame(position))
            return;
        currentPrincipalDirection = tile.BoundaryFrame.GetPrincipalDirectionWithCornerRespect(position);
        var (dx, dz) = (AwayFromZero(currentPrincipalDirection.X), AwayFromZero(currentPrincipalDirection.Z));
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

    /// <summary>A direction that is nearly straight must not count as a corner through a rounding error.</summary>
    static int AwayFromZero(float value) => MathF.Abs(value) < 1e-4f ? 0 : MathF.Sign(value);

    /// <summary>Rows grow southwards.</summary>
    void Queue(int dx, int dz)
    {
        var (column, row) = (currentTileX + dx, currentTileY - dz);
        foreach (var tile in TileData.ReadyTiles)
            if ((tile.canonicalTileIDX, tile.canonicalTileIDY) == (column, row))
                return;
        var id = new GameTileID(MappingConstants.ZOOM_LEVEL, column, row);
        if (!TileData.Instance.HasTile(id) && !newTileStack.Contains(id))
            newTileStack.Push(id);
    }

    /// <summary>One a check. What the requester refuses for now stays for the next check.</summary>
    void RequestOne()
    {
        if (!newTileStack.TryPeek(out var id))
            return;
        var requester = TileDataRequester.Instance;
        if (requester.RequestTile(id, eTileRoutine.StandardVisualization) || TileData.Instance.HasTile(id)
            || requester.HasPendingRequest(id.GetIdentifier()))
            newTileStack.Pop();
    }

    // ---- the floating origin. No drive moves it: jobs are short enough, and a city that stands wouldn't follow. ----

    /// <summary>Only far from the zero point, well inside a tile, and while no tile has just been asked for.</summary>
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

    /// <summary>Lays the scene's zero point on the current tile.</summary>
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
