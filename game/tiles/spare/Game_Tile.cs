using System.Numerics;

namespace Streethaul.Tiles;

/// <summary>Identifies a building in a tile. If no building was found, only the tile is set.</summary>
public readonly record struct TileFeatureIdentifier(string tileID, long featureID, int appearanceID, Vector3 position);

/// <summary>Picks a building of a processed tile at random.</summary>
public static class Game_Tile
{
    /// <summary>The end isn't part of the range.</summary>
    public static bool IndexWithinRange(int index, int startIndex, int endIndex) => startIndex <= index && index < endIndex;

    public static TileFeatureIdentifier Tile_GetRandomBuildingFeature(Tile tile) => Pick(tile, static (_, _) => true);

    /// <summary>
    /// Picks a building of at least <paramref name="minArea"/> square metres. It finds none unless <see cref="Polygon.CalculateArea"/> was
    /// called for the buildings before.
    /// </summary>
    public static TileFeatureIdentifier Tile_GetRandomBuildingFeature(Tile tile, float minArea) =>
        Pick(tile, (building, _) => building.area >= minArea);

    /// <summary>
    /// Picks a building that has room for the square and a road beside it. The square is relative to the building's centre. The tile's
    /// neighbour snapshot must contain buildings and roads.
    /// </summary>
    public static TileFeatureIdentifier Tile_GetRandomBuildingFeatureWithCloseRoadNeighbors(Tile tile, List<Vector3> containedSquare) =>
        Pick(
            tile,
            (building, index) => BuildingContainsSquare(building, containedSquare) && Roads_HasRoadWithinDistance(
                tile.GetFeatureNeighbors<Road>(BuildingPolygon.Slot, Road.Slot, index),
                building.featureCenter,
                MappingConstants.warehouse_desiredRoadDistance));

    /// <summary>Starts at a random building, and returns the first one from there that passes.</summary>
    static TileFeatureIdentifier Pick(Tile tile, Func<BuildingPolygon, int, bool> passes)
    {
        var buildings = tile.GetFeatures<BuildingPolygon>(BuildingPolygon.Slot) ?? [];
        var start = buildings.Count > 0 ? Host.CurrentRandom.Next(buildings.Count) : 0;
        for (var i = 0; i < buildings.Count; i++)
        {
            var index = (start + i) % buildings.Count;
            var building = buildings[index];
            if (passes(building, index))
                return new(tile.TileID, building.id, building.appearanceIndex, building.featureCenter);
        }
        return new(tile.TileID, 0, 0, Vector3.Zero);
    }

    public static bool BuildingContainsSquare(BuildingPolygon building, List<Vector3> square) =>
        PolygonExtensions.PolygonContainsPoints(building, Spans.Of(square));

    public static bool Roads_HasRoadWithinDistance(List<Road> roads, Vector3 contextPoint, float desiredDistance) =>
        roads.Exists(road =>
            Array.Exists(
                road.edges,
                edge => Vector3.Distance(LineMath.ProjectPointOnEdgeAndClamp(edge, contextPoint), contextPoint) <= desiredDistance));
}
