using System.Numerics;
using System.Text.Json;
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Sim.Samples.Demos.CustomRoads;
using Streethaul.Splines;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>Roads from files that were written or drawn by hand.</summary>
public class PackedRoadsTest
{
    readonly Host host = new() { Random = new SeededRandom(1), IsRepeatable = true };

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
    [InlineData("""{ "allRoads": [{ "roadX": [0, 9000, 0], "roadZ": [0, 0, 1] }] }""")]
    public void A_file_with_a_mistake_changes_nothing(string text)
    {
        PackRoadDataLoader loader = null!;
        host.Load("Roads", scene => loader = scene.Create("Loader").Add<PackRoadDataLoader>());
        loader.packedData = """{ "allRoads": [{ "roadX": [1, 2], "roadZ": [3, 4] }] }""";
        loader.Load();
        var roads = loader.savedRoads;
        Assert.Equal([3, 4], Assert.Single(roads!.allRoads).roadZ);

        loader.packedData = text;
        loader.Load();
        Assert.Same(roads, loader.savedRoads);
        Assert.Single(host.LogLines.Errors);

        // Without a city the loader waits.
        for (int i = 0; i < 5; i++)
            host.Step(0.02f);
        Assert.Single(host.LogLines.Errors);
    }

    [Theory]
    [InlineData(12, 1, true)]
    [InlineData(13, 1, false)]
    [InlineData(200, 100, true)]
    [InlineData(201, 100, false)]
    public void Too_many_roads_are_only_drawn_and_not_built(int count, int metresApart, bool areBuilt)
    {
        var roads = Enumerable.Range(0, count)
            .Select(i => $$"""{ "roadX": [{{(metresApart > 1 ? i * metresApart : 0)}}, {{i * metresApart}}], "roadZ": [0, 50] }""");
        var text = $$"""{ "allRoads": [{{string.Join(',', roads)}}] }""";
        Assert.Equal(count, AllRoads.Parse(text, areBuilt: false).allRoads.Count);
        if (areBuilt)
            Assert.Equal(count, AllRoads.Parse(text).allRoads.Count);
        else
            Assert.Throws<JsonException>(() => AllRoads.Parse(text));
    }

    /// <summary>A car that keeps right must drive from one road into another without a step to the side.</summary>
    [Fact]
    public void The_lanes_of_a_junction_continue_those_of_its_roads()
    {
        IntersectionRoad junction = null!;
        List<SplineRoad> roads = [];
        host.Load("Roads", scene =>
        {
            for (int i = 0; i < 3; i++)
            {
                Vector3 away = Vector3.Transform(Vector3.UnitZ, Rotations.Yaw(120 * i)), middle = new(100, 0, 100);
                var spline = scene.Create("Road").Add<Spline>();
                foreach (float distance in (ReadOnlySpan<float>)[20, 60])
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
        foreach (var road in roads)
            road.GenerateWaypoints();
        junction.GenerateWaypoints();

        Assert.Equal(roads, junction.nodes.Select(node => node.ConnectedRoad));
        Assert.All(roads.SelectMany(road => road.nodes).SelectMany(end => end.Paths), lane => Assert.Equal(5, lane.Waypoints.Count));
        Assert.All(junction.nodes, node => Assert.NotEmpty(node.Paths));
        foreach (var lane in junction.nodes.SelectMany(node => node.Paths))
        {
            Assert.Contains(
                roads,
                road => road.nodes[1].Paths.Exists(coming => Vector3.Distance(coming.Waypoints[^1], lane.Waypoints[0]) < 0.1f));
            Assert.Contains(
                roads,
                road => road.nodes[0].Paths.Exists(leaving => Vector3.Distance(leaving.Waypoints[0], lane.Waypoints[^1]) < 0.1f));
        }
    }
}
