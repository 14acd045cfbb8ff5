using System.Numerics;

namespace Streethaul.Driving;

/// <summary>Keeps flat ground under the player's tile and its eight neighbours, so that nothing falls before the city is built.</summary>
public sealed class GroundSpawning : PreSimulationBehavior
{
    const int Squares = 9;
    const float TileSize = 2 * MappingConstants.HalfTileSize;

    readonly List<Transform> squares = [];

    public Template groundSquare = null!;

    /// <summary>The drive's, while it is loaded.</summary>
    public static GroundSpawning? instance => Host.Current?.Service<GroundSpawning>() is { IsDestroyed: false } found ? found : null;

    protected override void Wake() => Host.SetService(this);

    public override void Run(Action onComplete)
    {
        for (var i = 0; i < Squares; i++) squares.Add(Object.Scene.Create(groundSquare, Object).Transform);
        PutAround(Vector3.Zero);
        onComplete();
    }

    public void SpawnGround(int currentTileX, int currentTileZ, string tileID)
    {
        if (squares.Count > 0 && TileData.Instance.GetTileData(tileID) is { } tile) PutAround(tile.SceneTileCenter);
    }

    void PutAround(Vector3 center)
    {
        for (var i = 0; i < Squares; i++) squares[i].Position = center + new Vector3(i % 3 - 1, 0, i / 3 - 1) * TileSize;
    }

    public override void Terminate()
    {
        foreach (var square in squares) square.Object.Destroy();
        squares.Clear();
    }
}
