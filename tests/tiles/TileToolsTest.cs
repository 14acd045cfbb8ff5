using System.Numerics;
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
        tool.SetActive(false);
        tool.Add<TileDataSimpleParser>().Draw(city.Packed, 11442, 5472);
        using var tile = city.Open();
        var buildings = tile.Map(new BuildingsWithHolesMapping(BuildingPolygon.Slot));
        Assert.Equal(buildings.Count, tool.Transform.Children.Count);
        Assert.All(tool.Transform.Children, mesh => Assert.NotEmpty(mesh.Object.Get<MeshRenderer>()!.Mesh!.Triangles));
        Assert.Empty(host.LogLines.Errors);
    }

    [Fact]
    public void A_marker_knows_whether_it_stands_in_a_lake_or_on_its_island()
    {
        using var host = new Host();
        Vector3[] Square(float reach) => [new(-reach, 0, -reach), new(-reach, 0, reach), new(reach, 0, reach), new(reach, 0, -reach)];
        SceneObject marker = null!;
        TileFilterLinesWaterTest test = null!;
        host.Load("Tools", s => (marker, test) = (s.Create("Marker"), s.Create("Test").Add<TileFilterLinesWaterTest>()));
        var tile = TileBuild.File(11442, 5472);
        tile.AddFinalFeatures(LakePolygon.Slot, [new LakePolygon(new MapArea(Square(50), [[.. Square(10).Reverse()]], default), 0, SoftBorder.Default)]);
        test.point = marker;
        foreach (var (x, expected) in new[] { (0f, false), (30f, true), (60f, false) })
        {
            marker.Transform.Position = new(x, 0, 1);
            test.Test();
            Assert.Equal(expected, test.isContained);
        }
    }

    [Fact]
    public void Roads_and_motorways_know_where_their_pieces_go()
    {
        var line = new Line([new(0, 0, 0), new(0, 0, 10), new(0, 0, 30), new(0, 0, 40)], null, default);
        var (road, motorway) = (new Road(line, 7), new Motorway(line, 10));
        var pavement = road.CalculatePavement_Left();
        Assert.Equal([15, 19, 23, 27], pavement.Positions.Select(p => MathF.Round(p.Z)));
        Assert.Equal((new Vector3(-3.5f, 0, 12.5f), -Vector3.UnitZ), pavement.Start);
        Assert.All(road.CalculatePavement_Right().Directions, direction => Assert.Equal(-Vector3.UnitZ, direction));
        Assert.Equal([3, 7, 12], road.CalculateRoadMiddleLaneSeparatorPoints().Positions.Take(3).Select(p => MathF.Round(p.Z)));
        Assert.Equal((5.5f, 8), (road.rightLimitEdges[1].start.X, motorway.rightLimitEdges[1].start.X));
        Assert.Equal((4.7f, 5.9f), (motorway.rightBarriers.Positions[0].X, motorway.rightPavements.Positions[0].X));
    }

    [Fact]
    public void Polygons_in_flat_lists_get_closed_rings_and_a_box_shrinks_towards_its_rectangle()
    {
        static Vector3[] Square(float r) => [new(-r, 0, -r), new(-r, 0, r), new(r, 0, r), new(r, 0, -r)];
        var polygons = new TilePolygons(3);
        polygons.indexToPoint.AddRange(4, 0, 3);
        polygons.pointsFlatArray.AddRange([.. Square(1), .. Square(2)[..3]]);
        polygons.CreateEdges();
        Assert.Equal([2, 2, 2, 2, 4, 4, 6], polygons.polygonEdgesFlatArray.Select(edge => MathF.Round(edge.magnitude)));

        var house = new BuildingPolygon(new MapArea(Square(4), [], default), 3, 0, "");
        var placement = new BuildingPlacement(house, house, new SimplePolygon(Square(5)), shrinkAAbox: true);
        Assert.Equal(Square(3.75f), placement.axisAlignedBoundingRectangle.pointArray);
    }

    [Fact]
    public void Street_lines_come_back_from_their_file()
    {
        using var host = new Host();
        PackRoadData tool = null!;
        host.Load("Tools", s => tool = s.Create("Roads").Add<PackRoadData>());
        tool.folder = Directory.CreateTempSubdirectory().FullName;
        TileBuild.File(11442, 5472).AddFinalFeatures(Line.FinalizedSlot, [new Line([new(1, 0, 2), new(3, 0, 4.5f)], null, default)]);
        tool.Create();
        tool.Unload();
        tool.Load();
        Assert.Equal([2, 4.5f], tool.savedRoads!.allRoads.Single().roadZ);
        Directory.Delete(tool.folder, recursive: true);
    }
}
