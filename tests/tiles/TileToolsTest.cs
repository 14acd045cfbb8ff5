/*
 * Tries out the tools and geometry around tiles: the plain parser, feature counts, the water test,
 * stored street lines, and the shapes of streets, junctions and building plots. Components run in
 * a scene of a host and are called directly or stepped by a frame. Pure geometry needs no host and
 * is checked with small figures whose results can be worked out by hand. Where a tool reports
 * trouble in the log, the test reads it there.
 */
using System.Numerics;
using System.Text.Json;
using Streethaul.Engine;
using Streethaul.Features;
using Streethaul.Tiles;
using Xunit;

namespace Streethaul.Tests.Tiles;

public class TileToolsTest
{
    [Fact]
    public void The_plain_parser_draws_every_building_of_a_tile()
    {
        using var host = new Host();
        var city = CityTile.At(11442, 5472);
        SceneObject tool = null!;
        host.Load("Tools", s => tool = s.Create("Parser"));
        // The object is inactive before the parser is added, so the drawing comes from the direct
        // call of Draw.
        tool.SetActive(false);
        tool.Add<TileDataSimpleParser>().Draw(city.Packed, 11442, 5472);
        using var tile = city.Open();
        // The expected number comes from the mapping that the game uses to build tiles. The parser
        // has to create one child object for each of these buildings.
        var buildings = tile.Map(new BuildingsWithHolesMapping(BuildingPolygon.Slot));
        Assert.Equal(buildings.Count, tool.Transform.Children.Count);
        Assert.All(tool.Transform.Children, mesh => Assert.NotEmpty(mesh.Object.Get<MeshRenderer>()!.Mesh!.Triangles));
        Assert.Empty(host.LogLines.Errors);
    }

    [Fact]
    public void Buildings_are_counted_by_their_properties_and_heights_are_averaged()
    {
        using var map = JsonDocument.Parse("""
            [
              { "geometry": { "type": "Polygon" }, "properties": { "id": 1, "render_height": "10", "colour": "red" } },
              { "geometry": { "type": "Polygon" }, "properties": { "id": 2, "render_height": "21", "colour": "red" } }
            ]
            """);
        var counts = new BuildingsWithHolesMapping(BuildingPolygon.Slot).CountFeatures([.. map.RootElement.EnumerateArray()]);
        // Each property with its value forms a key, so "red" is counted twice. Heights are given
        // as text and averaged instead, and the fraction is cut off: (10 + 21) / 2 = 15.5 becomes
        // 15. The ids don't appear in the result.
        Assert.Equal(new() { ["\"colour\": \"red\""] = 2, ["avg_render_height"] = 15 }, counts);
    }

    [Fact]
    public void A_marker_knows_whether_it_is_in_a_lake_or_on_its_island()
    {
        using var host = new Host();
        Vector3[] Square(float reach) => [new(-reach, 0, -reach), new(-reach, 0, reach), new(reach, 0, reach), new(reach, 0, -reach)];
        SceneObject marker = null!;
        TileFilterLinesWaterTest test = null!;
        host.Load("Tools", s =>
        {
            marker = s.Create("Marker");
            test = s.Create("Test").Add<TileFilterLinesWaterTest>();
        });
        var tile = TileBuild.CreateTile(11442, 5472);
        // The lake reaches 50 from the centre, and its island reaches 10. The ring of the island
        // is reversed, so it runs against the outer ring.
        tile.AddFinalFeatures(
            LakePolygon.Slot,
            [new LakePolygon(new MapArea(Square(50), [[.. Square(10).Reverse()]], default), 0, SoftBorder.Default)]);
        test.point = marker;
        // At 0 the marker is on the island, at 30 in the water between 10 and 50, and at 60 beyond
        // the shore.
        foreach (var (x, expected) in new[] { (0f, false), (30f, true), (60f, false) })
        {
            marker.Transform.Position = new(x, 0, 1);
            test.Test();
            Assert.Equal(expected, test.isContained);
        }

        marker.Scene.Create("Eye").Add<Camera>();
        DebugDraw.IsOn = true;
        // Blue lines must be missing before the option is set, or finding them afterwards would
        // prove nothing.
        Assert.DoesNotContain(new Color(0, 0, 1).ToBytes(), DrawnColors());
        test.drawFilteringPolygonsLakes = true;
        Assert.Contains(new Color(0, 0, 1).ToBytes(), DrawnColors());

        // Steps a frame first, so that the lines reflect the current options, and then collects
        // the colours of the line vertices in the picture.
        List<uint> DrawnColors()
        {
            host.Step(0.02f);
            return [.. new PictureTaker().Take(host).Lines.Select(vertex => vertex.Color)];
        }
    }

    [Fact]
    public void Roads_and_motorways_know_the_positions_of_their_pieces()
    {
        // The three edges run along Z and are 10, 20 and 10 long. Edge 1 therefore reaches from 10
        // to 30.
        var line = new Line([new(0, 0, 0), new(0, 0, 10), new(0, 0, 30), new(0, 0, 40)], null, default);
        var road = new Road(line, 7);
        var motorway = new Motorway(line, 10);
        var pavement = road.CalculatePavement_Left();
        // All four pieces lie on the middle edge, four apart. They begin at 12.5, a little after
        // the bend point at 10, and half the road's width of 7 to the left, at -3.5.
        Assert.Equal([15, 19, 23, 27], pavement.Positions.Select(p => MathF.Round(p.Z)));
        Assert.Equal((new Vector3(-3.5f, 0, 12.5f), -Vector3.UnitZ), pavement.Start);
        Assert.All(road.CalculatePavement_Right().Directions, direction => Assert.Equal(-Vector3.UnitZ, direction));
        Assert.Equal([3, 7, 12], road.CalculateRoadMiddleLaneSeparatorPoints().Positions.Take(3).Select(p => MathF.Round(p.Z)));
        // Measured from the middle, the limit lies 2 beyond the road's half width of 3.5 and 3
        // beyond the motorway's half width of 5.
        Assert.Equal((5.5f, 8), (road.rightLimitEdges[1].start.X, motorway.rightLimitEdges[1].start.X));
        // With the half width of 5, the barrier stands 0.3 inside the edge and the pavement 0.9
        // outside it.
        Assert.Equal((4.7f, 5.9f), (motorway.rightBarriers.Positions[0].X, motorway.rightPavements.Positions[0].X));
    }

    [Fact]
    public void Polygons_in_flat_lists_get_closed_rings_and_a_box_shrinks_towards_its_rectangle()
    {
        static Vector3[] Square(float r) => [new(-r, 0, -r), new(-r, 0, r), new(r, 0, r), new(r, 0, -r)];
        var polygons = new TilePolygons(3);
        // These are the numbers of points of three polygons that follow each other in the flat
        // list. The second is empty and must yield no edge.
        polygons.indexToPoint.AddRange(4, 0, 3);
        polygons.pointsFlatArray.AddRange([.. Square(1), .. Square(2)[..3]]);
        polygons.CreateEdges();
        // The first square has four sides of 2. The other polygon has three corners of a larger
        // square: two sides of 4 and the closing diagonal of about 5.66, which rounds to 6.
        Assert.Equal([2, 2, 2, 2, 4, 4, 6], polygons.polygonEdgesFlatArray.Select(edge => MathF.Round(edge.magnitude)));

        var house = new BuildingPolygon(new MapArea(Square(4), [], default), 3, 0, "");
        var placement = new BuildingPlacement(house, house, new SimplePolygon(Square(5)), shrinkAAbox: true);
        Assert.Equal(Square(3.75f), placement.axisAlignedBoundingRectangle.pointArray);

        // The reversed square begins with the last corner, so adding that corner again closes the
        // ring. The buffer points keep the direction and the repeated corner but lie at 2 instead
        // of 4.
        Vector3[] counterClockwise = [.. Square(4).Reverse(), Square(4)[^1]];
        Assert.Equal([.. Square(2).Reverse(), Square(2)[^1]], new SimplePolygon(counterClockwise).bufferPoints);
    }

    [Fact]
    public void Street_lines_are_read_back_from_their_file()
    {
        using var host = new Host();
        PackRoadData tool = null!;
        host.Load("Tools", s => tool = s.Create("Roads").Add<PackRoadData>());
        tool.folder = Directory.CreateTempSubdirectory().FullName;
        var farAway = new Line([new(30_001, 0, 2), new(30_003, 0, 4.5f)], null, default);
        TileBuild.CreateTile(11442, 5472).AddFinalFeatures(Line.FinalizedSlot, [farAway]);
        tool.Create();
        // Unloading between writing and loading makes sure that the values checked below come from
        // the file and not from memory.
        tool.Unload();
        tool.Load();
        Assert.Equal([2, 4.5f], tool.savedRoads!.allRoads.Single().roadZ);
        Directory.Delete(tool.folder, recursive: true);
    }

    [Fact]
    public void Of_five_streets_at_a_junction_the_one_that_leads_nowhere_is_left_out()
    {
        using var host = new Host();
        // Streets 0 and 1 run in opposite directions along X, and 2 and 4 along Z. Street 3 leaves
        // diagonally and has no counterpart, so pruning removes it, and the others keep their
        // order and form a cross.
        var junction = new EasyJunction(
            0,
            Vector3.Zero,
            0,
            RoadJunctionConnection.Start,
            Vector3.UnitX,
            1,
            RoadJunctionConnection.Start,
            -Vector3.UnitX);
        junction.IncludeRoad(2, RoadJunctionConnection.Start, Vector3.UnitZ);
        junction.IncludeRoad(3, RoadJunctionConnection.Start, Vector3.Normalize(new(1, 0, 1)));
        junction.IncludeRoad(4, RoadJunctionConnection.Start, -Vector3.UnitZ);
        junction.PruneJunction();
        Assert.Equal([0, 1, 2, 4], junction.junctionRoads.Select(road => road.tileBlockIndex));
        Assert.True(junction.IsXJunction);
        junction.AssertCrossJunction();
        // AssertCrossJunction reports through the log, so its result is read here.
        Assert.Empty(host.LogLines.Errors);
    }

    /// <summary>Streets that only touch don't cross.</summary>
    [Theory]
    [InlineData(-10, 20, 10, 20, true)]
    [InlineData(0, 40, 10, 60, false)]
    [InlineData(5, 0, 5, 40, false)]
    public void A_street_knows_whether_another_crosses_it(float x1, float z1, float x2, float z2, bool crosses)
    {
        // The street has two edges, from 0 to 10 and from 10 to 40. A crossing at 20 is thus on
        // edge 1. The second case only touches the end at 40, and the third runs parallel at a
        // distance of 5.
        var street = new Line([new(0, 0, 0), new(0, 0, 10), new(0, 0, 40)], null, default);
        var (found, place, edge, _) = street.IntersectsLine(new Line([new(x1, 0, z1), new(x2, 0, z2)], null, default));
        // Without a crossing the place is zero and the edge -1. Zero is also a point of this
        // street, so the flag has to be checked before the place is used.
        Assert.Equal(crosses ? (true, new Vector3(0, 0, 20), 1) : (false, Vector3.Zero, -1), (found, place, edge));
    }
}
