using System.Numerics;
using System.Text.Json;
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Features;
using Streethaul.Geometry;
using Streethaul.Tests.Tiles;
using Streethaul.Tests.Visual;
using Streethaul.Tiles;
using Xunit;

namespace Streethaul.Tests.Features;

public class AreaTest
{
    static readonly int[][]
        clockwise = [[0, 0], [0, 40], [40, 40], [40, 0], [0, 0]],
        courtyard = [[10, 10], [30, 10], [30, 30], [10, 30], [10, 10]],
        farther = [[60, 0], [60, 40], [100, 40], [100, 0], [60, 0]],
        pond = [[15, 15], [15, 25], [25, 25], [25, 15], [15, 15]];

    /// <summary>Maps one feature whose rings are given in hundred-thousandths of a degree, about a metre each.</summary>
    static List<Feature> Map(IMapping mapping, string layer, string kind, string type, params int[][][] rings)
    {
        var lists = string.Join(
            ",",
            rings.Select(ring =>
                $"[{string.Join(",", ring.Select(p => FormattableString.Invariant($"[{p[0] / 1e5 + 71},{p[1] / 1e5 + 1}]")))}]"));
        var coordinates = type == "Polygon" ? $"[{lists}]" : $"[[{lists}]]";
        var json =
            $$$"""{"geometry":{"type":"{{{type}}}","coordinates":{{{coordinates}}}},"properties":{"id":7,"lyr":"{{{layer}}}",{{{kind}}}}}""";
        using var host = new Host();
        using var document = JsonDocument.Parse(json);
        var tile = new Tile(11423, 8146, SceneOrigin.TileCenter(11423, 8146));
        TileData.Instance.AddTileData(tile.TileID, tile);
        return mapping.IsRelevantFeature(document.RootElement) ? [.. mapping.CollectFeatures([document.RootElement], tile)] : [];
    }

    static int[] HoleCounts(List<Feature> areas) => [.. areas.Select(a => ((Polygon)a).GetHoleWorldPoints().Length)];

    [Fact]
    public void Buildings_keep_their_courtyards_and_reach_up_to_a_whole_floor()
    {
        var buildings = Map(
            new BuildingsWithHolesMapping(BuildingPolygon.Slot),
            "building",
            """ "render_height":"25","colour":"#ff0000" """,
            "MultiPolygon",
            clockwise,
            courtyard,
            farther);
        Assert.Equal([1, 0], HoleCounts(buildings));
        var first = (BuildingPolygon)buildings[0];
        Assert.Equal(
            (27, 0, new Color(1, 0, 0), 8),
            (first.renderHeight, first.appearanceIndex, first.color, first.polygonWorldEdges.Length));
        Assert.Equal(27, first.polygonMeshInfo_LOD0!.vertices!.Max(v => v.Y));
        Assert.True(Vector3.Distance(first.featureCenter, first.GetHoleWorldPoints()[0].Aggregate((a, b) => a + b) / 4) < 0.1f);
        Assert.Empty(Map(new BuildingsWithHolesMapping(BuildingPolygon.Slot), "building", """ "x":"" """, "Polygon", courtyard));
    }

    [Fact]
    public void Ready_made_buildings_are_placed_in_a_row_along_the_walls_of_a_large_one()
    {
        Vector3[] ring = [new(0, 0, 0), new(0, 0, 25), new(40, 0, 25), new(40, 0, 0)];
        var building = new BuildingPolygon(new MapArea([.. ring], [], default), 9, 0, "");
        building.CalculateSkylineArchetypes(
            [new() { id = 3, longEdge = 50, shortEdge = 1 }, new() { id = 7, longEdge = 10, shortEdge = 5 }]);
        var places = building.packedArchetypesPositions;
        Assert.Equal(
            [new(2.55f, 0, 5.05f), new(2.6f, 0, 15.1f)],
            places.Take(2).Select(p => new Vector3(MathF.Round(p.X, 3), 0, MathF.Round(p.Z, 3))));
        Assert.InRange(places.Length, 7, 12);
        Assert.All(building.packedArchetypeTypes, type => Assert.Equal(7, type));
        Assert.All(
            places.Zip(building.packedArchetypeDirections),
            p => Assert.False(PolygonExtensions.PointsContainPoint(ring, p.First + p.Second * 3.5f)));
    }

    [Fact]
    public void Nested_rings_are_a_lake_its_island_and_a_lake_on_the_island()
    {
        var lakes = Map(
            new LakeMapping(LakePolygon.Slot),
            "water",
            """ "class":"lake" """,
            "MultiPolygon",
            courtyard,
            pond,
            clockwise,
            farther);
        Assert.Equal([0, 1, 0], HoleCounts(lakes));
        var area = ((LakePolygon)lakes[1]).area;
        Assert.InRange(area, 1190, 1510);

        int[][] ruggedIsland = [[10, 10], [20, 8], [30, 10], [30, 30], [10, 30], [10, 10]];
        Assert.Equal(
            [1, 0],
            HoleCounts(Map(new LakeMapping(LakePolygon.Slot), "water", """ "class":"lake" """, "MultiPolygon", clockwise, ruggedIsland,
                pond)));
        Assert.Empty(Map(new RiverMapping(RiverPolygon.Slot), "water", """ "class":"lake" """, "Polygon", clockwise));
    }

    [Fact]
    public void A_bridge_can_have_an_opening_and_one_without_a_surface_is_only_a_line()
    {
        var bridge = (BridgePolygon)Map(
            new BridgeMapping(BridgePolygon.Slot),
            "transportation",
            """ "class":"bridge" """,
            "Polygon",
            clockwise,
            courtyard)[0];
        var mesh = bridge.polygonMeshInfo!;
        Assert.Equal((true, 8, false), (mesh.success, bridge.polygonWorldEdges.Length, bridge.IsLineFeature));
        Assert.Equal(16, mesh.triangles!.Length / 3 * 2);
        Assert.Empty(Map(new BridgeMapping(BridgePolygon.Slot), "transportation", """ "class":"primary" """, "Polygon", clockwise));
        var line = BridgePolygon.FromLine(new MapArea([new(0, 0, 0), new(0, 0, 50)], [], default));
        Assert.Equal((true, null, null), (line.IsLineFeature, line.GetFeatureEdges(), line.polygonMeshInfo));
    }

    [Fact]
    public void A_garden_has_whole_fences_in_the_middle_of_its_sides()
    {
        var garden = (GardenPolygon)Map(
            new GardenLandcoverMapping(GardenPolygon.Slot),
            "landcover",
            """ "class":"grass","subclass":"garden" """,
            "Polygon",
            clockwise)[0];
        Assert.All(garden.gardenFences.spawnPositions.Zip(garden.gardenFences.spawnToEdge), fence =>
        {
            var edge = garden.polygonWorldEdges[fence.Second];
            Assert.InRange(Vector3.Distance(edge.start, fence.First), 2, edge.magnitude - 1.99f);
        });
        Assert.Equal(garden.polygonWorldEdges.Sum(e => (int)(e.magnitude / 4)), garden.gardenFences.spawnPositions.Count);
        Assert.NotEmpty(garden.polygonSpawnPoints);
    }

    [Fact]
    public void Every_area_of_a_dense_tile_is_shown_and_appears_in_the_minimap()
    {
        using var host = new Host();
        using var city = CityTile.Densest.Open();
        IMapping[] mappings =
        [
            new BuildingsWithHolesMapping(BuildingPolygon.Slot), new GrassLandcoverMapping(GrassPolygon.Slot),
            new ResidentialLanduseMapping(ResidentialLandusePolygon.Slot),
        ];
        foreach (var mapping in mappings)
        {
            var areas = city.Map(mapping);
            Assert.NotEmpty(areas);
            Assert.All(areas.Cast<Polygon>(), a => Assert.True((a.polygonMeshInfo_LOD0 ?? a.polygonMeshInfo)!.success));
            mapping.AssignFeaturesToTile(city.Tile, mapping.GetFeatureSlot(), areas);
        }

        var step = new TileClustersProcessing<BuildingPolygon>([BuildingPolygon.Slot], MeshCluster.BuildingSlot, Color.White, 2);
        step.ProcessTile(city.Tile, new TileConfiguration());
        step.FinalizeProcessing(city.Tile);
        var buildings = city.Tile.GetFeatures<BuildingPolygon>(BuildingPolygon.Slot)!;
        var clusters = city.Tile.GetFeatures<MeshCluster>(MeshCluster.BuildingSlot)!;
        Assert.Equal(buildings.Sum(b => b.polygonMeshInfo_flat!.triangles!.Length), clusters.Sum(c => c.indexCount));
        Assert.All(clusters, c => Assert.True(c.indices.Max() == c.vertexCount - 1 && c.indexCount <= 65536));
    }

    [Fact]
    public void No_tree_of_a_park_stands_on_a_road_or_in_a_house()
    {
        using var host = new Host();
        var everywhere = new TileConfiguration { grassSpawnClasses = [SpawnClass.BirchTree], grassSpawnChances = [1] };
        using var city = new TileAtOnce(11445, 5477, CityTile.At(11445, 5477).Packed, everywhere);
        var tile = city.Build();
        var trees = tile.GetFeatures<SpawnPositionFeature>(SpawnPositionFeature.LandcoverSlot)!;
        Assert.InRange(trees.Count, 500, 5000);
        var roads = tile.GetFeatures<Road>(Road.Slot)!;
        Assert.DoesNotContain(trees, tree => roads.Exists(road => road.FootprintContainsPoint(tree.position)));
    }

    [Fact]
    public void No_object_beside_the_streets_stands_in_a_lane_even_where_streets_meet()
    {
        using var host = new Host();
        using var city = new TileAtOnce(11442, 5472, CityTile.At(11442, 5472).Packed, CityRecords.Tiles);
        var tile = city.Build();
        var things = tile.GetFeatures<PolygonalSpawnPositionFeature>(PolygonalSpawnPositionFeature.ResolvedRoadSideSlot)!;
        var streets = tile.GetFeatures<Road>(Road.Slot)!;
        Assert.InRange(things.Count, 500, 20000);
        foreach (var street in streets)
            for (var i = 1; i < street.featureWorldPoints.Length; i++)
            {
                var from = street.featureWorldPoints[i - 1];
                var to = street.featureWorldPoints[i];
                Assert.DoesNotContain(
                    things,
                    t => Vector3.Distance(LineMath.ProjectPointOnLineAndClamp(from, to, t.position), t.position) < 3.4f);
            }
    }

    /// <summary>
    /// At 304 m from the tile's middle, the lamp and the middle of the shelter lie in different cells of the neighbour grid.
    /// </summary>
    [Theory, InlineData(0), InlineData(304)]
    public void No_lamp_stands_inside_a_bus_shelter(float x)
    {
        using var host = new Host();
        var tile = new Tile(1, 1, Vector3.Zero);
        PolygonalSpawnPositionFeature Thing(SpawnClass kind, float x, float side) =>
            new(new(x, 0, 0), Quaternion.Identity, kind, SmallTown.Square(x - side / 2, -side / 2, side), Vector3.Zero, 0);
        var lamp = Thing(SpawnClass.Sidelamp, x + 2, 0.8f);
        var shelter = Thing(SpawnClass.BusStop, x + 20, 5);
        FeatureSlot[] beside = [PolygonalSpawnPositionFeature.UnresolvedRoadSideSlot];
        tile.AddFinalFeatures(beside[0], [Thing(SpawnClass.BusStop, x, 5), lamp, shelter]);
        tile.neighborSnapshot = tile.BuildNeighborSnapshot(beside, new());
        var step = new TileRoadExtendedSpawnResolution(beside);
        step.ProcessTile(tile, new());
        step.FinalizeProcessing(tile);
        Assert.Equal([lamp, shelter], tile.GetFeatures<PolygonalSpawnPositionFeature>(PolygonalSpawnPositionFeature.ResolvedRoadSideSlot)!);
    }

    [Fact]
    public void An_area_can_have_any_outline()
    {
        var random = new Random(3);
        var built = 0;
        for (var i = 0; i < 1500; i++)
        {
            // On a coarse grid, points repeat, and sides cross or run back along each other.
            var step = random.GetItems([0.6f, 5, 40], 1)[0];
            Vector3[] Ring() =>
                [.. Enumerable.Range(0, random.Next(1, 9)).Select(_ => new Vector3(random.Next(5), 0, random.Next(5)) * step)];

            MapArea Area() => new(Ring(), i % 3 == 0 ? [Ring()] : [], Vector3.Zero);
            Polygon[] areas =
            [
                new BuildingPolygon(Area(), 9, 0, ""), new GardenPolygon(Area(), 0, 20, SoftBorder.Default),
                new LakePolygon(Area(), 0, SoftBorder.Default), new ResidentialLandusePolygon(Area(), 0, SoftBorder.Default),
            ];
            foreach (var area in areas)
            {
                var mesh = (area.polygonMeshInfo_LOD0 ?? area.polygonMeshInfo)!;
                Assert.True(!mesh.success || mesh.vertices!.All(v => float.IsFinite(v.LengthSquared())));
                Assert.All(area.polygonWorldEdges, side => Assert.InRange(area.ProximityCheck(side.start), 0, 0.01f));
                if (mesh.success)
                    built++;
            }
        }
        Assert.True(built > 1500, $"Only {built} have a mesh.");
    }

    [Fact]
    public void A_house_that_cannot_be_read_does_not_affect_the_others()
    {
        static string House(string height) => $$$"""
            {"geometry":{"type":"Polygon","coordinates":[[[71,1],[71,1.0002],[71.0002,1.0002],[71,1]]]},
             "properties":{"render_height":"{{{height}}}"}}
            """;
        using var host = new Host();
        using var document = JsonDocument.Parse($"[{House("6")},{House("tall")},{House("9")}]");
        var houses = new BuildingsWithHolesMapping(BuildingPolygon.Slot)
            .CollectFeatures([.. document.RootElement.EnumerateArray()], TileBuild.CreateTile(11423, 8146));
        Assert.Equal([6, 9], houses.Select(house => ((Polygon)house).renderHeight));
    }

    [Fact]
    public void A_house_that_is_removed_for_a_street_of_the_next_tile_loses_its_door_and_balconies_too()
    {
        using var host = new Host();
        var tile = TileBuild.CreateTile(11442, 5472);
        var next = TileBuild.CreateTile(11443, 5472);
        var fittings = new TileBuildingEntranceAndBalconySpawnPoints(HousenumberPoint.Slot, BuildingPolygon.Slot);
        var border = MappingConstants.HalfTileSize;
        foreach (var (gap, z) in new[] { (1f, 0f), (10f, 100f) })
        {
            Vector3[] ring = [new(border - 40, 0, z), new(border - 40, 0, z + 30), new(border - gap, 0, z + 30), new(border - gap, 0, z)];
            var house = new BuildingPolygon(new MapArea(ring, [], Vector3.Zero), 12, 0, "");
            tile.AddFinalFeatures(BuildingPolygon.Slot, [house]);
            fittings.CalculateBuildingEntrancePosition(new(border - 39, 0, z + 15), house, out var door, out var wall);
            fittings.CalculateBuildingBalconies(house, door, wall);
        }
        fittings.FinalizeProcessing(tile);
        var all = tile.GetFeatures<PolygonalSpawnPositionFeature>(
            [PolygonalSpawnPositionFeature.UnresolvedRoadSideSlot, PolygonalSpawnPositionFeature.UnresolvedBuildingDecorationSlot]);
        tile.AddFinalFeatures(PolygonalSpawnPositionFeature.ResolvedRoadSideSlot, all[..2]);
        tile.AddFinalFeatures(PolygonalSpawnPositionFeature.ResolvedBuildingDecorationSlot, all[2..]);
        TileWork.Process(tile, new TileBorderClearance(), new TileConfiguration());
        next.Lanes = new Lanes(next.SceneTileCenter);
        next.Lanes.Add([new(border + 1, 0, -50), new(border + 1, 0, 200)]);

        tile.MarkFurnished();
        next.MarkFurnished();
        Assert.Equal([true, false], tile.GetFeatures<BuildingPolygon>(BuildingPolygon.Slot)!.Select(house => house.ExitMarked));
        Assert.Equal(14, all.Count);
        Assert.All(all, fitting => Assert.Equal(fitting.position.Z < 50, fitting.IsSkipped));
    }

    [Fact]
    public void A_house_whose_walls_cross_has_a_roof()
    {
        Vector3[] ring = [new(0, 0, 0), new(0, 0, 20), new(20, 0, 20), new(20, 0, -1), new(22, 0, -1), new(22, 0, 0)];
        var mesh = new BuildingPolygon(new MapArea(ring, [], default), 9, 0, "").polygonMeshInfo_LOD0;
        var corners = mesh.triangles!.Select(i => mesh.vertices![i]).Chunk(3);
        Assert.InRange(corners.Sum(c => Vector3.Cross(c[1] - c[0], c[2] - c[0]).Y / 2), 396, 404);
    }

    [Fact]
    public void A_hall_across_a_street_becomes_two_halls_beside_it()
    {
        var lanes = new Lanes(Vector3.Zero);
        lanes.Add([new(0, 0, -100), new(0, 0, 100)]);
        var hall = new BuildingPolygon(
            new MapArea([new(-30, 0, 0), new(-30, 0, 20), new(40, 0, 20), new(40, 0, 0)], [], Vector3.Zero), 12, 0, "");
        var halves = BuildingCutter.CutAwayLanes(hall, lanes);
        Assert.Equal([(-30, -5), (5, 40)], halves.Select(h => (MathF.Round(h.MeshBounds.Min.X), MathF.Round(h.MeshBounds.Max.X))).Order());
        Assert.All(
            halves,
            half => Assert.True(half.polygonMeshInfo_LOD0.success && half.polygonMeshInfo_flat.success && half.renderHeight == 12));
    }

    [Fact]
    public void A_house_that_spans_the_city_in_a_broken_map_is_left_out()
    {
        var lanes = new Lanes(Vector3.Zero);
        for (var x = -1000; x <= 1000; x += 100)
            lanes.Add([new(x, 0, -1000), new(x, 0, 1000)]);
        var house = new BuildingPolygon(
            new MapArea([new(-990, 0, -990), new(-990, 0, 990), new(990, 0, 990), new(990, 0, -990)], [], Vector3.Zero), 12, 0, "");
        Assert.Empty(BuildingCutter.CutAwayLanes(house, lanes));
    }

    [Theory]
    [InlineData(40, 80, 9, false, true)]
    [InlineData(14, 200, 9, false, false)]
    [InlineData(40, 80, 30, false, false)]
    [InlineData(40, 80, 9, true, false)]
    public void Only_a_low_deep_building_without_a_courtyard_is_a_hall(
        float depth,
        float length,
        float height,
        bool hasCourtyard,
        bool isHall)
    {
        Vector3[] ring = [new(0, 0, 0), new(0, 0, depth), new(length, 0, depth), new(length, 0, 0)];
        Vector3[][] holes = hasCourtyard ? [[new(10, 0, 10), new(70, 0, 10), new(70, 0, 30), new(10, 0, 30)]] : [];
        Assert.Equal(isHall, new BuildingPolygon(new MapArea(ring, holes, Vector3.Zero), height, 0, "").IsHall);
    }

    [Fact]
    public void Houses_that_reach_into_a_lane_are_left_out()
    {
        using var host = new Host();
        var tile = CityTile.At(5633, 9886).Build();
        var buildings = tile.GetFeatures<BuildingPolygon>(BuildingPolygon.Slot)!;
        var waypoints = tile.GetFeatures<Road>(Road.Slot)!.SelectMany(road => road.roadWaypointPoints!).ToList();
        Assert.InRange(buildings.Count(b => b.ExitMarked), 1, buildings.Count / 20);
        foreach (var shown in buildings.Where(b => !b.ExitMarked))
            Assert.DoesNotContain(
                waypoints,
                p => shown.MeshBounds.Contains(p) && PolygonExtensions.PointsContainPoint(shown.featureWorldPoints, p));
    }
}
