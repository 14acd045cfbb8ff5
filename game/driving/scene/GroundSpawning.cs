using System.Numerics;

namespace Streethaul.Driving;

/// <summary>Keeps flat ground under the player's tile and its eight neighbours.</summary>
public sealed class GroundSpawning : PreSimulationBehavior
{
    /// <summary>One square of ground: the identifier of its tile, and its column and row relative to the player's tile.</summary>
    public readonly record struct TileGroundInfo(string id, int xOffset, int zOffset);

    const float TileSize = 2 * MappingConstants.HalfTileSize;
    const int Squares = 9, MostMeshes = 18;

    public VisualizationConfiguration configuration = null!;

    readonly List<TileGroundInfo> newSurroundingGrid = [], currentGrid = [], newGridTilesRequired = [];
    readonly Dictionary<string, SceneObject> tileGeneratedGround = [];
    GroundGridVisualization? groundFactory;
    MyMeshPool? meshPool;

    public bool isInitialized => groundFactory is not null;

    /// <summary>The instance of the running drive; null while none is loaded.</summary>
    public static GroundSpawning? instance => Host.Current?.Service<GroundSpawning>() is { IsDestroyed: false } found ? found : null;

    protected override void Wake() => Host.SetService(this);
    protected override void Removed() => Terminate();

    public override void Run(Action onComplete)
    {
        meshPool = new MyMeshPool(Squares, MostMeshes);
        groundFactory = new GroundGridVisualization(meshPool);
        for (var i = 0; i < Squares; i++)
            groundFactory.CreateGround(Vector3.Zero, MappingConstants.HalfTileSize, Object, configuration);
        onComplete();
    }

    /// <summary>Does nothing if the tile isn't in the store any more.</summary>
    public void SpawnGround(int currentTileX, int currentTileZ, string tileID)
    {
        if (groundFactory is null || TileData.Instance.GetTileData(tileID) is not { } tile)
            return;
        ListGridAround(currentTileX, currentTileZ);
        ReturnOldGround(groundFactory);
        newGridTilesRequired.Clear();
        foreach (var square in newSurroundingGrid)
            if (!currentGrid.Contains(square))
                newGridTilesRequired.Add(square);
        currentGrid.Clear();
        currentGrid.AddRange(newSurroundingGrid);
        foreach (var square in newGridTilesRequired)
            PlaceGround(groundFactory, square, tile.SceneTileCenter);
    }

    void ListGridAround(int column, int row)
    {
        newSurroundingGrid.Clear();
        for (var x = -1; x <= 1; x++)
            for (var z = -1; z <= 1; z++)
                newSurroundingGrid.Add(new(TileData.GetIdentifier(column + x, row + z), x, z));
    }

    void ReturnOldGround(GroundGridVisualization factory)
    {
        foreach (var square in currentGrid)
            if (!newSurroundingGrid.Contains(square) && tileGeneratedGround.Remove(square.id, out var ground))
                factory.ReturnGround(ground);
    }

    /// <summary>Rows are numbered from north to south, so a higher row lies at a lower z.</summary>
    void PlaceGround(GroundGridVisualization factory, TileGroundInfo square, Vector3 center)
    {
        if (factory.GetAvailableGround() is not { } ground)
            return;
        ground.Transform.Position = new(
            center.X + square.xOffset * TileSize,
            ground.Transform.Position.Y,
            center.Z - square.zOffset * TileSize);
        tileGeneratedGround[square.id] = ground;
    }

    public override void Terminate()
    {
        groundFactory?.Release();
        meshPool?.Dispose();
        groundFactory = null;
        meshPool = null;
    }
}
