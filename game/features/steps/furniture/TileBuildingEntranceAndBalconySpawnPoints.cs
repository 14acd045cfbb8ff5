/*
 * Each house number is matched to a building, then to the nearest wall that is long enough, and
 * gets an entrance just outside that wall. The entrance's place on the wall then fixes the middle
 * of the balcony columns, so the entrance must be calculated first. ProcessTile fills two lists
 * that FinalizeProcessing hands over, and clears them at its start so that nothing is carried from
 * one tile to the next. Both lists go to unresolved slots, from which the SpawnResolution steps
 * later drop what clips.
 */
using System.Numerics;

namespace Streethaul.Features;

/// <summary>
/// Creates an entrance for each house number, in the nearest wall of its building. Buildings of medium height also get balconies on that
/// wall. The tile's neighbour snapshot must contain both slots.
/// </summary>
public sealed class TileBuildingEntranceAndBalconySpawnPoints(FeatureSlot housenumberSlot, FeatureSlot buildingPolygonSlot) : TileStep
{
    readonly List<PolygonalSpawnPositionFeature> extendedEntranceFeatures = [], extendedDecorationFeatures = [];

    public override string StepTitle => "Building entrance and balcony creation";

    public override void ProcessTile(Tile tile, TileConfiguration configuration)
    {
        extendedEntranceFeatures.Clear();
        extendedDecorationFeatures.Clear();
        // The lists are already cleared here, so a tile without house numbers hands over nothing.
        if (tile.GetFeatures<HousenumberPoint>(housenumberSlot) is not { Count: > 0 } points)
            return;
        var buildings = new BuildingFinder(tile.neighborSnapshot!, buildingPolygonSlot);
        for (var i = 0; i < points.Count; i++)
        {
            var point = points[i].featureCenter;
            // The house number's index in its own slot is turned into its index in the snapshot,
            // so both must hold the points in the same order.
            var building = buildings.Find(point, tile.neighborSnapshot!.IndexOf(housenumberSlot, i));
            // The order matters: the last test also adds the entrance, so it must only run for a
            // building that has been found and has no marked exit.
            if (building is null or BuildingPolygon { ExitMarked: true }
                || !CalculateBuildingEntrancePosition(point, building, out var entrance, out var wall))
                continue;
            // The limit is tested per building and not per balcony, so the last building still
            // gets its full set and the total can end above the limit.
            if (extendedDecorationFeatures.Count <= BuildingConstants.balconiesPerTileLimit)
                CalculateBuildingBalconies(building, entrance, wall);
        }
    }

    /// <summary>Returns false if no wall is wide enough.</summary>
    public bool CalculateBuildingEntrancePosition(Vector3 housenumber, Polygon building, out Vector3 entrance, out int wall)
    {
        var walls = building.polygonWorldEdges;
        entrance = Vector3.Zero;
        wall = FindNearestWall(housenumber, walls);
        if (wall < 0)
            return false;
        ref readonly var edge = ref walls[wall];
        // The margin is a fraction of the wall's length. If the extent were 1 on a wall of 10, it
        // would be 0.1: a projection at 0.03 moves to 0.15 and one at 0.97 to 0.85, which keeps
        // the entrance off the corners.
        var margin = Math.Clamp(BuildingConstants.buildingEntrance_extends_x / edge.magnitude, 0, 1);
        var along = edge.GetPointPercentageOnEdge01(LineMath.ProjectPointOnEdgeAndClamp(edge, housenumber));
        if (along < margin)
            along = margin + 0.05f;
        else if (along > 1 - margin)
            along = 1 - margin - 0.05f;
        // The wall's left is taken as the outside. The entrance is pushed out that way and also
        // faces that way.
        entrance = edge.GetPointOnEdgePercentage(along)
            + edge.directionLeft * (BuildingConstants.buildingEntrance_extends_z + BuildingConstants.buildingEntraceOffset);
        extendedEntranceFeatures.Add(
            Place(building, SpawnClass.BuildingEntrance, BuildingConstants.buildingEntrance_Points, entrance, edge.directionLeft, 0));
        return true;
    }

    /// <summary>
    /// Returns the index of the wall, or -1 if each one is too short or there are none.
    /// </summary>
    static int FindNearestWall(Vector3 point, Edge[] walls)
    {
        var nearest = -1;
        var distance = float.MaxValue;
        for (var i = 0; i < walls.Length; i++)
        {
            if (walls[i].magnitude < 2 * BuildingConstants.buildingEntrance_extends_z)
                continue;
            // The projection is clamped to the wall's ends, so this is the distance to the wall
            // itself and not to its endless line.
            var found = Vector3.Distance(point, LineMath.ProjectPointOnEdgeAndClamp(walls[i], point));
            // At equal distances the later wall wins, for example when two walls both have their
            // shared corner as the nearest point.
            if (found <= distance)
            {
                nearest = i;
                distance = found;
            }
        }
        return nearest;
    }

    /// <summary>Places balconies in columns on both sides of the entrance, from the first floor up to the roof.</summary>
    public void CalculateBuildingBalconies(Polygon building, Vector3 entrance, int wall)
    {
        var height = building.renderHeight;
        // Both bounds are exclusive: a building exactly at a limit gets no balconies.
        if (!(height > BuildingConstants.buildingMinHeightForBalconies && height < BuildingConstants.buildingMaxHeightForBalconies))
            return;
        if (building is BuildingPolygon { IsHall: true })
            return;
        const float firstRow = BuildingConstants.buildingEntranceHeight + BuildingConstants.balconyRowSpacing;
        const float rowPitch = BuildingConstants.BalconyHeight + BuildingConstants.balconyRowSpacing;
        const float columnPitch = BuildingConstants.balconyColumnSpacing + BuildingConstants.balconySimple_extends_x;
        const float margin = BuildingConstants.balconySimple_extends_x * 0.5f;

        ref readonly var edge = ref building.polygonWorldEdges[wall];
        // The columns are centred on the entrance. With 3 columns, a pitch of 4 and the entrance
        // at 10, they stand at 6, 10 and 14.
        var firstColumn = edge.GetPointOnEdgeLength(entrance) - columnPitch * (BuildingConstants.balconyColumns - 1) * 0.5f;
        // The cast drops a partial row: 3.7 gives 3 rows. A building lower than the first row
        // gives zero or less, and the loop doesn't run.
        var rows = (int)((height - firstRow) / rowPitch);
        for (var row = 0; row < rows; row++)
            for (var column = 0; column < BuildingConstants.balconyColumns; column++)
            {
                var along = firstColumn + columnPitch * column;
                // A balcony must fit on the wall with its whole width. Only the column that sticks
                // out is left out, so the others stay where they are.
                if (along - margin < 0 || along + margin > edge.magnitude)
                    continue;
                var position = edge.GetPointOnEdge(along)
                    + edge.directionLeft * (BuildingConstants.balconySimple_extends_z + BuildingConstants.BalconyEdgeOffset);
                // The position is the same in each row and only the height differs.
                // TileBalconiesResolution compares these heights, so that balconies one above the
                // other don't drop each other.
                extendedDecorationFeatures.Add(Place(building, SpawnClass.SimpleBalcony, BuildingConstants.simpleBalcony_Points,
                    position, edge.directionLeft, firstRow + rowPitch * row));
            }
    }

    static PolygonalSpawnPositionFeature Place(
        Polygon house,
        SpawnClass spawnClass,
        Vector3[] footprint,
        Vector3 position,
        Vector3 facing,
        float height)
    {
        var look = Rotations.Look(facing);
        return new(position, look, spawnClass, Footprints.Place(footprint, position, look), Vector3.Zero, height) { House = house };
    }

    public override void FinalizeProcessing(Tile tile)
    {
        tile.AddFinalFeatures(PolygonalSpawnPositionFeature.UnresolvedRoadSideSlot, extendedEntranceFeatures);
        tile.AddFinalFeatures(PolygonalSpawnPositionFeature.UnresolvedBuildingDecorationSlot, extendedDecorationFeatures);
    }

    public override object Clone() => new TileBuildingEntranceAndBalconySpawnPoints(housenumberSlot, buildingPolygonSlot);
}
