using System.Numerics;

namespace Streethaul.Tiles;

/// <summary>
/// A debugging tool that looks in every loaded tile for a building that lies near a road and has room for a shape with these <see
/// cref="corners"/>. It shows the last tile's result.
/// </summary>
public sealed class TryEditorFit : SceneComponent
{
    public List<Vector3> corners = [];
    public TileFeatureIdentifier featureIdentifier;

    public void TryFit() =>
        TileData.ForAllTiles((Tile tile) =>
            featureIdentifier = Game_Tile.Tile_GetRandomBuildingFeatureWithCloseRoadNeighbors(tile, corners));
}
