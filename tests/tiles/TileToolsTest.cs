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
