using System.Numerics;

namespace Streethaul.Tiles;

/// <summary>Looks in every loaded tile for a building beside a road that has room for some corners. The last tile's answer stays.</summary>
public sealed class TryEditorFit : SceneComponent
{
    public List<Vector3> corners = [];
    public TileFeatureIdentifier featureIdentifier;

    public void TryFit() =>
        TileData.ForAllTiles((Tile tile) =>
            featureIdentifier = Game_Tile.Tile_GetRandomBuildingFeatureWithCloseRoadNeighbors(tile, corners));
}
