using System.Numerics;
using Streethaul.Content;
using Streethaul.Driving;
using Streethaul.Engine;
using Streethaul.Sim.Roads.Runtime;
using Streethaul.Tests.Maps;
using Streethaul.Tiles;
using Xunit;

namespace Streethaul.Tests.Tiles;

public class TrafficRoadTest
{
    /// <summary>The report "./bench roads" checks every tile in this manner.</summary>
    [Fact]
    public void Cars_and_pedestrians_keep_to_the_streets_of_the_densest_tile()
    {
        var survey = new RoadSurvey();
        survey.Inspect(CityTile.Densest);
        Assert.Equal(0, survey.Errors);
        Assert.InRange(survey.WholeJunctions.Percent, 99, 100);
        Assert.InRange(survey.DeadEnds.Count, 0, 2);
        Assert.InRange(survey.LanesOffAsphalt.Percent, 0, 0.1);
        Assert.InRange(survey.LanesOnTheWrongSide.Percent, 0, 0.2);
        Assert.InRange(survey.WalksOnPavement.Percent, 98, 100);
        Assert.InRange(survey.WalksOnAsphalt.Percent, 0, 0.1);
        Assert.InRange(survey.WaitsOnAsphalt.Percent, 0, 0.5);
        Assert.InRange(survey.CrosswalksOnPaint.Percent, 98, 100);
        Assert.InRange(survey.LitCrosses.Percent, 30, 100);
    }

    /// <summary>
    /// At the first place two streets meet in a sharp bend, and cars used to knock
    /// pedestrians down there. At the second place pedestrians waited on another street.
    /// </summary>
    [Fact]
    public void Pedestrians_keep_to_the_pavement_where_streets_meet()
    {
        const float near = 30; // metres
        var tile = CityTile.At(11442, 5472);
        var survey = new RoadSurvey();
        survey.Inspect(tile);
        var origin = new SceneOrigin(SceneOrigin.TileCenter(tile.Column, tile.Row));
        foreach (var place in (Vector3[])[origin.ToScene(51.17173, 71.41330), origin.ToScene(51.17250, 71.42616)])
            Assert.DoesNotContain(survey.PeopleOnAsphalt, at => Vector3.Distance(origin.ToScene(at), place) < near);
    }

    /// <summary>
    /// Two streets lead into a third one from both sides, between two junctions of
    /// the tile. Cars used to cross each other's paths there without giving way.
    /// </summary>
    [Fact]
    public void Two_junctions_on_one_surface_become_one()
    {
        var tile = CityTile.At(11442, 5472);
        var roads = RoadsOf(tile);
        var place = new SceneOrigin(SceneOrigin.TileCenter(tile.Column, tile.Row)).ToScene(51.17367, 71.41880);
        var junction = Assert.Single(roads, road => !road.StraightRoad && Vector3.Distance(road.Position, place) < 10);
        Assert.Equal(4, junction.NodeCount);
        Assert.Equal(12, junction.AllPaths.Count);
    }

    /// <summary>Two slip roads lead to one junction. The end of one lies on the other, nine metres before the junction.</summary>
    [Fact]
    public void No_car_waits_at_the_end_of_a_slip_road_on_the_lane_of_another()
    {
        var roads = RoadsOf(CityTile.At(11442, 5472));
        Vector3[] ends = [new(446.5f, 0, 7.8f), new(454.2f, 0, 11.9f)];
        var lanes = from road in roads
                    where road.StraightRoad
                    from start in road.Nodes
                    from lane in LaneLinks.PathsFrom(start)
                    where Array.Exists(ends, end => Vector3.Distance(lane.Waypoints[^1], end) < 1)
                    select start;
        Assert.Equal(2, lanes.Count());
        Assert.Single(lanes, static start => start.WhyClosed is null);
    }

    static List<RuntimeSegmentCustom> RoadsOf(CityTile source)
    {
        using var host = new Host();
        TileData.SetReferencePoint(SceneOrigin.TileCenter(source.Column, source.Row), "");
        using var building = new TileAtOnce(source.Column, source.Row, source.Packed, CityRecords.Tiles);
        return StreetRoads.Build(StreetsOfTile.Of(building.Build()));
    }

    /// <summary>Lanes used to have too few points in a long bend, and left the asphalt where a street ends beside a junction.</summary>
    /// <summary>All nodes had the same chance to get a car, so the longest streets were nearly empty.</summary>
    [Fact]
    public void A_long_street_gets_more_cars_than_a_short_one()
    {
        Vector3 west = new(500, 0, 500), junction = new(660, 0, 500), east = new(710, 0, 500), north = new(660, 0, 600);
        var roads = StreetRoads.Build(new TrafficStreets([[west, junction], [junction, east], [junction, north]]));
        var chances = roads.Where(static road => road.StraightRoad)
            .OrderBy(static road => Vector3.Distance(road.Nodes[0].Position, road.Nodes[1].Position))
            .Select(static road => road.Nodes.Max(static node => node.ChanceToSpawn)).ToArray();
        Assert.Equal(3, chances.Length);
        Assert.InRange(chances[1] / chances[0], 1.8f, 3);
        Assert.InRange(chances[2] / chances[0], 3, 5);
    }

    [Fact]
    public void Lanes_follow_the_asphalt_where_it_bends()
    {
        var survey = new RoadSurvey();
        survey.Inspect(CityTile.At(11442, 5472));
        Assert.InRange(survey.LanesOutOfPlace.Percent, 0, 0.2);
    }

    /// <summary>
    /// A junction lies four metres from the border between two tiles, and two of its streets lead into the other tile.
    /// </summary>
    [Fact]
    public void Streets_lead_from_a_junction_at_a_border_into_the_next_tile()
    {
        var survey = new RoadSurvey();
        survey.Inspect(CityTile.At(5635, 9887));
        survey.Inspect(CityTile.At(5636, 9887));
        Assert.Empty(survey.Borders.FindLoose());
        Assert.InRange(survey.Borders.Crossings, 10, 100);
    }

    /// <summary>The report "./bench maps" uses a thousand broken tiles for the traffic of a drive.</summary>
    [Fact]
    public void A_broken_tile_still_has_roads_and_causes_few_log_lines()
    {
        var intact = CityTile.At(5634, 9885);
        for (var seed = 0; seed < 6; seed++)
        {
            using var host = new Host();
            using var broken = new TileAtOnce(
                intact.Column,
                intact.Row,
                BrokenTile.From(intact.Packed, new Random(seed)),
                CityRecords.Tiles);
            Assert.NotEmpty(StreetRoads.Build(StreetsOfTile.Of(broken.Build())));
            Assert.InRange(host.LogLines.Errors.Length + host.LogLines.Of(LogLevel.Warning).Length, 0, 1);
        }
    }
}
