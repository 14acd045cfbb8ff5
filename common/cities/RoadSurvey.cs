/*
 * Measures how well the traffic's roads fit the streets drawn in a tile. Inspect builds one tile,
 * derives its roads and hands them to the checks for junctions, dead ends, lanes and walkways,
 * which add their findings to the public fields. These totals run on from call to call, so one
 * instance can survey many tiles and be read at the end. Lanes and walkways are sampled by Along,
 * and each sample counts as Step metres in a Share.
 */
using System.Diagnostics;
using System.Numerics;
using Streethaul.Content;
using Streethaul.Driving;
using Streethaul.Engine;
using Streethaul.Features;
using Streethaul.Sim.Roads.Runtime;
using Streethaul.Tiles;

namespace Streethaul.Common;

/// <summary>Builds the traffic's roads of tiles as the game does, and compares them with the streets that are drawn.</summary>
sealed class RoadSurvey
{
    /// <summary>
    /// A lane's middle lies halfway between the street's middle and the edge of the asphalt.
    /// </summary>
    const float HalfAsphalt = StreetPieces.HalfAsphalt, HalfWidth = StreetPieces.HalfWidth, LaneMiddle = HalfAsphalt / 2;

    const float CrosswalkFrom = 3.75f, CrosswalkTo = 5.75f; // metres from the middle of the junction

    /// <summary>Lines are measured at points this many metres apart.</summary>
    const float Step = 0.5f;
    const float Tolerance = 0.05f;

    /// <summary>A lane is out of place if it is this many metres beside the middle of its half of the drawn street.</summary>
    const float FarBeside = 0.5f;

    /// <summary>Walkways may overlap the asphalt by this many metres.</summary>
    const float OnKerb = 0.1f;

    /// <summary>A part of a whole, measured in metres or in pieces.</summary>
    public struct Share
    {
        public double Part, Whole;
        /// <summary>
        /// The lower limit of 1 avoids a division by zero, so an empty share is 0 percent.
        /// </summary>
        public readonly double Percent => 100 * Part / Math.Max(Whole, 1);

        public void Count(bool isPart, double size = 1)
        {
            Whole += size;
            if (isPart)
                Part += size;
        }
    }

    /// <summary>
    /// Share is a mutable struct, so these must stay plain fields. On a property or a readonly
    /// field, Count would change a copy.
    /// </summary>
    public Share WholeJunctions, CrosswalksOnPaint, LitCrosses;
    public Share LanesOffAsphalt, LanesOnTheWrongSide, LanesOutOfPlace;
    public Share WalksOnPavement, WalksOnAsphalt, WaitsOnAsphalt;
    public int Tiles, Errors, Segments, Paths, PedestrianNodes;
    public double LongestReading, LongestBuild;
    public readonly List<string> DeadEnds = [], BrokenJunctions = [];

    /// <summary>Why lanes are closed to cars, once for each closed lane.</summary>
    public readonly List<string> WhyClosed = [];

    /// <summary>Latitude and longitude of places where people walk or wait on the road, one for each piece of a walkway.</summary>
    public readonly List<Vector2d> PeopleOnAsphalt = [];
    public readonly BorderSurvey Borders = new();

    public void Inspect(CityTile source)
    {
        using var host = new Host();
        // Has to come before building, because scene positions are relative to this point. Where
        // later uses the same origin to turn them back into coordinates.
        TileData.SetReferencePoint(SceneOrigin.TileCenter(source.Column, source.Row), "");
        using var building = new TileAtOnce(source.Column, source.Row, source.Packed, CityRecords.Tiles);
        var tile = building.Build();
        var start = Stopwatch.GetTimestamp();
        var streets = StreetsOfTile.Of(tile);
        LongestReading = Math.Max(LongestReading, Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        // A tile without streets still counts towards the longest reading, but not towards Tiles
        // or the other totals.
        if (streets.Lines.Count == 0)
            return;

        Tiles++;
        start = Stopwatch.GetTimestamp();
        var roads = StreetRoads.Build(streets);
        LongestBuild = Math.Max(LongestBuild, Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        Borders.Add(source, tile, roads);
        Segments += roads.Count;
        WhyClosed.AddRange(from road in roads from node in road.Nodes where node.WhyClosed is not null select node.WhyClosed);
        Paths += roads.Sum(road => road.AllPaths.Count);
        PedestrianNodes += roads.Sum(road => road.PedestrianNodes.Count);

        var drawn = new CentreLines();
        drawn.AddStreets(tile);
        var junctions = tile.GetFeatures<EasyJunction>(EasyJunction.Slot) ?? [];
        foreach (var junction in junctions)
            if (junction.IsTJunction || junction.IsXJunction)
                Inspect(junction, roads);
        FindDeadEnds(roads, junctions, tile);
        foreach (var road in roads)
        {
            InspectLanes(road, drawn);
            InspectWalks(road, drawn);
        }
        Errors += host.LogLines.Errors.Count();
    }

    // ---- junctions ----

    void Inspect(EasyJunction junction, List<RuntimeSegmentCustom> roads)
    {
        var middle = junction.intersectionPoint.OnGround();
        // The traffic's junction is recognised by its place and by having at least as many nodes
        // as the drawn one has roads.
        var crossroad = roads.Find(road => road.NodeCount >= junction.RoadCount && Vector3.Distance(road.Position, middle) < 3);
        // Whole means that each node leads to each other node. Several lanes between the same two
        // nodes count once, so 3 nodes need 6 different pairs and 4 nodes need 12.
        var isWhole = crossroad is not null
            && crossroad.AllPaths.Select(path => (Source(crossroad, path), path.ConnectedNodeIndex)).Distinct().Count()
                == crossroad.NodeCount * (crossroad.NodeCount - 1);
        WholeJunctions.Count(isWhole);
        if (!isWhole)
            BrokenJunctions.Add($"{junction.junctionType} at {Where(middle)}");
        // A cross without a matching crossroad counts as unlit, since the pattern fails on null.
        if (junction.IsXJunction)
            LitCrosses.Count(crossroad is { ForceDisableLight: false });
        if (crossroad is null)
            return;
        foreach (var node in crossroad.Nodes)
            CrosswalksOnPaint.Count(IsOnPaint(node, node.CrosswalkNodeLeft!, middle) && IsOnPaint(node, node.CrosswalkNodeRight!, middle));
    }

    /// <summary>
    /// A path doesn't name its starting node here, so the node that lists the path's index is
    /// searched for.
    /// </summary>
    static int Source(RuntimeSegmentCustom road, PathData path) =>
        road.Nodes.FindIndex(node => road.HasLocalPathIndex(node, path.LocalPathIndex));

    /// <summary>
    /// The dot product is the distance from the middle along the node's arm. An end 4.5 m out and 3
    /// m aside gives 4.5 and so lies on the paint.
    /// </summary>
    static bool IsOnPaint(TrafficNodeData node, PedestrianNodeData end, Vector3 middle) =>
        Vector3.Dot(end.Position - middle, node.Forward) is >= CrosswalkFrom and <= CrosswalkTo;

    /// <summary>Finds roads that end where the map's streets continue.</summary>
    void FindDeadEnds(List<RuntimeSegmentCustom> roads, List<EasyJunction> junctions, Tile tile)
    {
        const float samePlace = 0.1f, inJunction = 7, atBorder = 7;
        var ends = roads.SelectMany(road => road.Nodes).ToLookup(node => Cell(node.Position));
        foreach (var node in roads.Where(road => road.StraightRoad).SelectMany(road => road.Nodes))
        {
            // Near the border a street may go on in the next tile, so its ends aren't judged here.
            // The larger of both axes is the one closer to the border.
            var fromMiddle = Vector3.Abs(node.Position - tile.SceneTileCenter);
            if (MathF.Max(fromMiddle.X, fromMiddle.Z) > MappingConstants.HalfTileSize - atBorder)
                continue;
            // An end that meets a node of another road is connected.
            if (Around(node.Position)
                .Any(other => other.Owner != node.Owner && Vector3.Distance(other.Position, node.Position) < samePlace))
                continue;
            // Straight roads have two nodes, so 1 minus the index is the other one. On a road
            // shorter than 7 m, the neighbour joined to its far end is also near this end. It
            // mustn't count as a continuation, so nodes at the far end are ignored.
            var otherEnd = node.Owner!.Nodes[1 - node.LocalNodeIndex].Position;
            var goesOn = junctions.Exists(junction => Vector3.Distance(junction.intersectionPoint.OnGround(), node.Position) < inJunction)
                || Around(node.Position).Any(other => other.Owner != node.Owner && Vector3.Distance(other.Position, otherEnd) > samePlace);
            if (goesOn)
                DeadEnds.Add(Where(node.Position));
        }

        static (int, int) Cell(Vector3 place) => ((int)MathF.Floor(place.X / inJunction), (int)MathF.Floor(place.Z / inJunction));

        // Cells are as wide as the search radius, so the nine cells around a place hold all nodes
        // in reach. A lookup returns an empty sequence for unknown cells.
        IEnumerable<TrafficNodeData> Around(Vector3 place) =>
            from x in (float[])[-1, 0, 1]
            from z in (float[])[-1, 0, 1]
            from node in ends[Cell(place + new Vector3(x, 0, z) * inJunction)]
            where Vector3.Distance(node.Position, place) < inJunction
            select node;
    }

    // ---- lanes and walkways ----

    void InspectLanes(RuntimeSegmentCustom road, CentreLines drawn)
    {
        foreach (var path in road.AllPaths)
            foreach (var (point, direction) in Along(path.Waypoints))
            {
                LanesOffAsphalt.Count(drawn.DistanceTo(point, HalfAsphalt + 1) > HalfAsphalt + Tolerance, Step);
                // Inside junctions paths turn across the street, so sides are checked on straight
                // roads only.
                if (!road.StraightRoad)
                    continue;
                // Moving the point left by LaneMiddle puts a lane in the middle of the right half
                // exactly on the centre line, at distance 0. One in the middle of the left half
                // ends up 2 * LaneMiddle away, which exceeds the limit for the wrong side.
                var besideMiddle = drawn.DistanceTo(point + direction.LeftOnGround() * LaneMiddle, HalfAsphalt);
                LanesOnTheWrongSide.Count(besideMiddle > LaneMiddle, Step);
                LanesOutOfPlace.Count(besideMiddle > FarBeside, Step);
            }
    }

    void InspectWalks(RuntimeSegmentCustom road, CentreLines drawn)
    {
        foreach (var node in road.PedestrianNodes)
        {
            var onAsphalt = new List<Vector3>();
            // People wait at the crosswalk nodes of crossroads with lights, so there the node
            // itself is checked, not just the way to the next one.
            if (node.CrosswalkNode && road.LightCrossroad)
            {
                WaitsOnAsphalt.Count(IsAsphalt(node.Position));
                if (IsAsphalt(node.Position))
                    onAsphalt.Add(node.Position);
            }
            if (node.Next is { } next)
                foreach (var (point, _) in Along([node.Position, next.Position]))
                {
                    // The two counts aren't opposites: a point beyond the pavement's outer edge is
                    // on neither, and a narrow strip at the kerb isn't counted as either.
                    var fromMiddle = drawn.DistanceTo(point, HalfWidth + 1);
                    WalksOnPavement.Count(fromMiddle is > HalfAsphalt - Tolerance and < HalfWidth + Tolerance, Step);
                    WalksOnAsphalt.Count(IsAsphalt(point), Step);
                    if (IsAsphalt(point))
                        onAsphalt.Add(point);
                }
            // Keeps just the last point found, so a long stretch on the road gives one place to
            // look at.
            if (onAsphalt.Count > 0)
                PeopleOnAsphalt.Add(TileData.Origin.ToCoordinate(onAsphalt[^1]));
        }

        bool IsAsphalt(Vector3 point) => drawn.DistanceTo(point, HalfAsphalt) < HalfAsphalt - OnKerb;
    }

    /// <summary>
    /// Samples lie in the middle of their steps, so each stands for Step metres. A piece of 1.2 m
    /// is sampled at 0.25 and 0.75, and pieces of up to 0.25 m, including repeated points, give
    /// none.
    /// </summary>
    static IEnumerable<(Vector3 Point, Vector3 Direction)> Along(List<Vector3> line)
    {
        for (var i = 1; i < line.Count; i++)
        {
            var direction = (line[i] - line[i - 1]).Normalized();
            var length = Vector3.Distance(line[i - 1], line[i]);
            for (var at = Step / 2; at < length; at += Step)
                yield return (line[i - 1] + direction * at, direction);
        }
    }

    /// <summary>Returns "longitude,latitude", as the map tool takes them.</summary>
    static string Where(Vector3 point)
    {
        // In the coordinate, y is the longitude and x the latitude, hence the swapped order.
        var at = TileData.Origin.ToCoordinate(point);
        return $"{at.y:F5},{at.x:F5}";
    }
}
