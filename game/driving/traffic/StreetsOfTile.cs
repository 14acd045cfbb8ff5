using System.Numerics;

namespace Streethaul.Driving;

/// <summary>Collects the streets of a tile as they are drawn, and the traffic lights that stand at them.</summary>
public static class StreetsOfTile
{
    public static TrafficStreets Of(Tile tile) => new(LinesOf(tile))
    {
        Square = new TileSquare(tile.SceneTileCenter, MappingConstants.HalfTileSize),
        SignalJunctions = SignalJunctionsOf(tile),
    };

    /// <summary>
    /// Joins the streets of several tiles to one network. They end at the outermost border, because no further tiles will follow.
    /// </summary>
    public static TrafficStreets Together(Tile[] tiles) =>
        new([.. tiles.SelectMany(LinesOf)]) { SignalJunctions = [.. tiles.SelectMany(SignalJunctionsOf)] };

    static List<List<Vector3>> LinesOf(Tile tile)
    {
        var roads = (tile.GetFeatures<Road>(Road.Slot) ?? []).FindAll(road => road.roadWaypointPoints is { Length: > 0 });
        var meetings = new StreetEndMeetings(tile, roads);
        var lines = roads.ConvertAll(road =>
        {
            var line = StreetMiddle.Of(road);
            meetings.ExtendToMeeting(road, RoadJunctionConnection.End, line);
            line.Reverse();
            meetings.ExtendToMeeting(road, RoadJunctionConnection.Start, line);
            line.Reverse();
            return line;
        });
        StreetsToBorder.Extend(lines, tile);
        return lines;
    }

    /// <summary>
    /// Lists the junctions that have all their traffic lights. A post may have been left out because something else needed its place. The
    /// other posts of that junction then only blink.
    /// </summary>
    static List<SignalJunction> SignalJunctionsOf(Tile tile)
    {
        var lightPositions = (tile.GetFeatures<SpawnPositionFeature>(PolygonalSpawnPositionFeature.ResolvedRoadSideSlot) ?? [])
            .Where(prop => prop is { spawnClass: SpawnClass.TrafficLight, IsSkipped: false }).Select(prop => prop.position).ToHashSet();
        return
        [
            .. from junction in tile.GetFeatures<EasyJunction>(EasyJunction.Slot) ?? []
               where junction.IsXJunction
               let posts = junction.junctionRoads.ConvertAll(road => PostAt(junction, road.roadDirection.Normalized()))
               where posts.TrueForAll(post => lightPositions.Contains(post.Position))
               select new SignalJunction(junction.intersectionPoint.OnGround(), posts),
        ];
    }

    static StreetSignalPost PostAt(EasyJunction junction, Vector3 arm) => new(TileRoadSpawnPoints.TrafficLightPosition(junction, arm), arm);
}
