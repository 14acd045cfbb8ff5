/*
 * Checks the way of hand-made roads from JSON text to lanes. The first test feeds the loader
 * broken files after a good one and expects the good roads to stay. The second probes which road
 * networks the parser refuses as too costly to build. The third skips files: it builds three
 * splines around a crossing, generates waypoints for the roads and then for the junction, and
 * compares where their lanes begin and end.
 */
using System.Numerics;
using System.Text.Json;
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Features;
using Streethaul.Sim.Samples.Demos.CustomRoads;
using Streethaul.Splines;
using Streethaul.Tests.Tiles;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>Roads from files that were written or drawn by hand.</summary>
public class PackedRoadsTest
{
    readonly Host host = new() { Random = new SeededRandom(1), IsRepeatable = true };

    /// <summary>
    /// The rows cover text that isn't JSON, nulls at several depths, coordinate lists of unequal
    /// length, a number too large for a float (1e39), a place too far out and a road of a single
    /// point.
    /// </summary>
    [Theory]
    [InlineData("roads")]
    [InlineData("null")]
    [InlineData("""{ "allRoads": null }""")]
    [InlineData("""{ "allRoads": [null] }""")]
    [InlineData("""{ "allRoads": [{ "roadX": [1, 2], "roadZ": [1] }] }""")]
    [InlineData("""{ "allRoads": [{ "roadX": [1, 2], "roadZ": null }] }""")]
    [InlineData("""{ "allRoads": [{ "roadX": [1, 1e39], "roadZ": [1, 2] }] }""")]
    [InlineData("""{ "allRoads": [{ "roadX": [1, 2], "roadZ": [1, -20001] }] }""")]
    [InlineData("""{ "allRoads": [{ "roadX": [1], "roadZ": [1] }] }""")]
    public void A_file_with_a_mistake_changes_nothing(string text)
    {
        PackRoadDataLoader loader = null!;
        host.Load("Roads", scene => loader = scene.Create("Loader").Add<PackRoadDataLoader>());
        // A good file comes first, so that there are roads which a bad one could wrongly replace.
        loader.packedData = """{ "allRoads": [{ "roadX": [1, 2], "roadZ": [3, 4] }] }""";
        loader.Load();
        var roads = loader.savedRoads;
        Assert.Equal([3, 4], Assert.Single(roads!.allRoads).roadZ);

        loader.packedData = text;
        loader.Load();
        // Comparing the reference shows that the old roads were kept, not emptied or rebuilt.
        Assert.Same(roads, loader.savedRoads);
        Assert.Single(host.LogLines.Errors);

        // Without a city the loader waits.
        for (var i = 0; i < 5; i++)
            host.Step(0.02f);
        Assert.Single(host.LogLines.Errors);
    }

    /// <summary>Files that take long to build are refused, but a file of a real map tile, however dense, is not.</summary>
    [Fact]
    public void Only_roads_that_take_long_to_build_are_refused()
    {
        var tile = CityTile.Densest.Build().GetFeatures<Line>(Line.FinalizedSlot)!;
        Assert.True(tile.Count > 500);
        // Read throws if the roads are refused, and an equal count shows that none were dropped.
        Assert.Equal(tile.Count, Read(tile.Select(line => (line.startPoint, line.endPoint))));

        // Twelve roads may share an end point, but thirteen may not.
        Assert.Equal(12, Read(Star(12, Vector3.Zero)));
        Assert.Throws<JsonException>(() => Read(Star(13, Vector3.Zero)));
        // Starting at -50, each line runs through the centre to the other side. All 30 cross
        // there, which makes 30 * 29 / 2 = 435 pairs.
        Assert.Throws<JsonException>(() => Read(Star(30, new(-50, 0, 0)))); // These lines cross without a point there.
        var random = new Random(1);
        var tangle = Enumerable.Range(0, 500).Select(_ => (Somewhere(), Somewhere())).ToArray();
        Assert.Throws<JsonException>(() => Read(tangle));
        // The same tangle is accepted when the roads are only read and not built, so the limit is
        // about the cost of building.
        Assert.Equal(500, Read(tangle, areBuilt: false));

        Vector3 Somewhere() => new(random.Next(1000), 0, random.Next(1000));
        // The directions spread over half a circle, 15 degrees apart for 12 roads. A full circle
        // would lay lines that pass through the centre on top of each other.
        static IEnumerable<(Vector3, Vector3)> Star(int roads, Vector3 from) => Enumerable.Range(0, roads)
            .Select(i => Rotations.Yaw(180 * i / roads))
            .Select(turn => (Vector3.Transform(from, turn), Vector3.Transform(new(50, 0, 0), turn)));
        // Sends the lines through real JSON, one road of two points for each, and returns how many
        // come back. A refusal surfaces as a JsonException.
        static int Read(IEnumerable<(Vector3 Start, Vector3 End)> lines, bool areBuilt = true)
        {
            var roads = lines.Select(line => new PackedRoad { roadX = [line.Start.X, line.End.X], roadZ = [line.Start.Z, line.End.Z] });
            return AllRoads.Parse(JsonSerializer.Serialize(new AllRoads { allRoads = [.. roads] }), areBuilt).allRoads.Count;
        }
    }

    /// <summary>A car that keeps right must drive from one road into another without a step to the side.</summary>
    [Fact]
    public void The_lanes_of_a_junction_continue_those_of_its_roads()
    {
        IntersectionRoad junction = null!;
        List<SplineRoad> roads = [];
        host.Load("Roads", scene =>
        {
            for (var i = 0; i < 3; i++)
            {
                // The three roads leave the middle at 0, 120 and 240 degrees.
                Vector3 away = Vector3.Transform(Vector3.UnitZ, Rotations.Yaw(120 * i)), middle = new(100, 0, 100);
                var spline = scene.Create("Road").Add<Spline>();
                // Each road runs outwards from 20 to 60 units, so its first node is the one at the
                // junction. The handles lie 10 units to either side on the same line, which keeps
                // the road straight.
                foreach (var distance in (ReadOnlySpan<float>)[20, 60])
                    spline.AddSegment(
                        new Segment(
                            spline,
                            middle + away * distance,
                            middle + away * (distance + 10),
                            middle + away * (distance - 10),
                            Space.World));
                spline.RebuildCache();
                roads.Add(spline.Object.Add<SplineRoad>(r =>
                {
                    r.laneWidth = 3;
                    r.waypointInterval = 10;
                }));
            }
            junction = scene.Create("Crossing").Add<IntersectionRoad>(c =>
            {
                c.laneWidth = 3;
                c.sceneContainers = [.. roads.Select(r => r.splineContainer)];
                c.creatorTemplate = TownPieces.Template;
            });
        });
        // The objects' scale counts: the distance between waypoints stays the same.
        var scaled = roads[0].splineContainer.Transform;
        // Scaled by 4, the road is 160 units long instead of 40. At one waypoint per 10 units that
        // makes 160 / 10 + 1 = 17.
        scaled.LocalScale = new(4);
        roads[0].GenerateWaypoints();
        Assert.Equal(17, roads[0].nodes[0].Paths[0].Waypoints.Count);
        scaled.LocalScale = Vector3.One;

        // This pass also replaces the waypoints of the scaled road, so that all lanes now have 40
        // / 10 + 1 = 5.
        foreach (var road in roads)
            road.GenerateWaypoints();
        junction.GenerateWaypoints();

        Assert.Equal(roads, junction.nodes.Select(node => node.ConnectedRoad));
        Assert.All(roads.SelectMany(road => road.nodes).SelectMany(end => end.Paths), lane => Assert.Equal(5, lane.Waypoints.Count));
        Assert.All(junction.nodes, node => Assert.NotEmpty(node.Paths));
        foreach (var lane in junction.nodes.SelectMany(node => node.Paths))
        {
            // Lanes from a road's outer node end at the junction, so a junction lane must begin at
            // the last waypoint of one of them.
            Assert.Contains(
                roads,
                road => road.nodes[1].Paths.Exists(coming => Vector3.Distance(coming.Waypoints[^1], lane.Waypoints[0]) < 0.1f));
            // Lanes from the inner node lead away, so a junction lane must end at the first
            // waypoint of one of them.
            Assert.Contains(
                roads,
                road => road.nodes[0].Paths.Exists(leaving => Vector3.Distance(leaving.Waypoints[0], lane.Waypoints[^1]) < 0.1f));
        }
    }
}
